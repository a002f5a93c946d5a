// The small services beside the live-ops content, and the texts that the content names.
#include <gmock/gmock.h>

#include <QtCore/QDirIterator>
#include <nlohmann/json.hpp>

#include "engine/packed.h"
#include "liveops/jackpot_service.h"
#include "liveops/live_ops_service.h"
#include "liveops/ops_service.h"
#include "liveops/tutorial_service.h"
#include "localportal/http.h"
#include "localportal/liveops/content.h"
#include "localportal/liveops/tutorials.h"
#include "quillongames/api/game/tutorial/tutorial.rpc.h"
#include "quillongames/api/jackpot/jackpot.rpc.h"
#include "quillongames/api/ops/ops.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace liveops;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Signs a player in before each test and keeps the id as text in Me, the form in which requests
// and headers carry it. Since the fixture is an engine::Owner, the tests can hand `this` to each
// reply they pass along.
struct SmallServices : stage::Story, engine::Owner {
  SmallServices() { Me = stage::SignIn(stage).UserId; }
  std::string Me;
};

// Every text in a message and below it, with its field's name.
void EachText(const google::protobuf::Message& message,
              const std::function<void(const std::string& field, const std::string& text)>& take) {
  // ListFields gives only the fields that are set, so what the content leaves unset is never
  // visited.
  const auto* reflection = message.GetReflection();
  std::vector<const google::protobuf::FieldDescriptor*> fields;
  reflection->ListFields(message, &fields);
  for (const auto* field : fields) {
    // A repeated text is passed over, since GetString may only be asked for a single value.
    if (field->cpp_type() == field->CPPTYPE_STRING && !field->is_repeated())
      take(field->name(), reflection->GetString(message, field));
    // A text or number field has no message type, so the walk goes down into messages only.
    if (!field->message_type()) continue;
    if (!field->is_repeated()) EachText(reflection->GetMessage(message, field), take);
    // The test for is_repeated stands in the loop's condition because FieldSize may not be asked
    // of a single field. A map counts as repeated too, with each entry a message of its own.
    for (int i = 0; field->is_repeated() && i < reflection->FieldSize(message, field); ++i)
      EachText(reflection->GetRepeatedMessage(message, field, i), take);
  }
}

}  // namespace

TEST_F(SmallServices, EveryTextAndPictureOfTheContentIsThere) {
  const auto known = engine::Packed::ReadJson("texts/liveops.json").Data;
  // The fields whose value is a key into the known texts rather than words to show.
  const std::set<std::string> texts = {"title", "subtitle", "content", "text", "title_key"};
  const std::string web = stage.Portal().Get<localportal::Http>().Address();
  std::set<std::string> missing;
  int pictures = 0;
  const auto account = *stage.Portal().Get<localportal::Accounts>().Find(std::atoll(Me.c_str()));
  for (const auto& record : stage.Portal().Get<localportal::LiveOpsContent>().For(account))
    EachText(record, [&](const std::string& field, const std::string& text) {
      // A translation that is absent and one that is empty both come out as "" and count as
      // missing. A key without any entry is noted six times, once for each language. Here contains
      // has to come first, because a const json must not be indexed with a key it lacks.
      for (const char* language : {"en", "es", "it", "fr", "pt", "de"})
        if (texts.contains(field) && (!known.contains(text) || known[text].value(language, "").empty()))
          missing.insert(text + " " + language);
      // What begins with the portal's own address is taken for a picture, whatever its field is
      // called.
      if (!text.starts_with(web)) return;
      // The text is copied into the reply, which may come when the walk over the records is long
      // over. The set and the counter can be held by reference, as they outlive the run below.
      stage.Get<LiveOpsService>().DownloadTexture(text, {this, [&, text](const engine::Result<QImage>& picture) {
                                                           picture ? void(++pictures) : void(missing.insert(text));
                                                         }});
    });
  // The downloads get this second to answer. One that stays silent is in neither result, which is
  // why the pictures are counted as well: with no content at all, nothing would be missing either.
  stage.Run(1_s);
  EXPECT_THAT(missing, IsEmpty());
  EXPECT_GE(pictures, 20);
}

// The request names only the jackpot, so the player's id has to travel in the sharding header. The
// second read checks that the portal's own words for a failure reach the caller.
TEST_F(SmallServices, AJackpotIsReadWhereItsPlayerIs) {
  // This is not cleared between reads, so an unanswered read gives back the former text. Both
  // expectations would notice: the first would see nothing, the second "mini".
  std::string heard;
  const auto read = [&] {
    quillongames::api::jackpot::ReadRequest request;
    request.set_jackpot_id("mini");
    stage.Get<JackpotService>().Read(request, {this, [&](const OnReadResponse& answer) {
                                                 heard = answer ? answer.Data.jackpot().id() : answer.Error;
                                               }});
    stage.Run(0.1_s);
    return heard;
  };
  EXPECT_EQ(read(), "mini");
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::JackpotService::Read>().at(0).Who.Entry("x-sharding-key"), Me);
  stage.Portal().Switches().Fail(rpc::JackpotService::Read::Path, engine::Status::NotFound, 1, "no such jackpot");
  EXPECT_THAT(read(), testing::HasSubstr("no such jackpot"));
}

// Walks through the states that TutorialService keeps for a player and a game: a start during a
// start, a finish during a start, a start during a finish, and a finish that fails for a while.
TEST_F(SmallServices, ATutorialCallDuringAnotherIsAnsweredAtOnce) {
  auto& tutorials = stage.Get<TutorialService>();
  std::vector<std::string> heard;
  // Neither request sets a game, so the start and the finish share one entry in the service and
  // get in each other's way.
  tutorial::StartRequest mine;
  mine.set_player_id(Me);
  tutorial::FinishRequest over;
  over.set_player_id(Me);
  const auto start = [&](const std::string& name) {
    tutorials.Start(
        mine, {this, [&, name](const auto& answer) { heard.push_back(name + (answer ? " started" : " refused")); }});
  };
  const auto finish = [&](const std::string& name) {
    tutorials.Finish(over,
                     {this, [&, name](const auto& answer) { heard.push_back(name + (answer ? " over" : " failed")); }},
                     net::Retry::GrowingLong());
  };
  start("first");
  start("second");
  // The stage has not run yet, so the refusal must have come from within Start itself, without a
  // call to the portal.
  EXPECT_THAT(heard, ElementsAre("second refused"));
  // A finish is let through although the first start is still unanswered. From then on the entry
  // says Finishing, which is why the third start is refused as well.
  finish("first");
  start("third");
  stage.Run(0.1_s);
  // Two calls on their way at once arrive in any order.
  EXPECT_THAT(heard, testing::UnorderedElementsAre("second refused", "third refused", "first started", "first over"));

  heard.clear();
  stage.Portal().Switches().Fail(rpc::GameTutorialService::Finish::Path, engine::Status::Unavailable, 12);
  finish("failing");
  // After these five seconds the finish is still being tried again, so its entry is still taken.
  stage.Run(5_s);
  tutorial::StartRequest other = mine;
  // Another game has an entry of its own, so this start goes through while the first game's finish
  // is pending.
  other.set_game_id("other");
  tutorials.Start(other, {this, [&](const auto& answer) { heard.push_back(answer ? "other started" : "refused"); }});
  // This must outlast the growing pauses between tries. Only when the last one has failed is the
  // entry free again, and "next" would be refused before that.
  stage.Run(60_s);
  start("next");
  stage.Run(0.1_s);
  EXPECT_THAT(heard, ElementsAre("other started", "failing failed", "next started"));
}

TEST_F(SmallServices, ATutorialIsTheOneOfItsGame) {
  using quillongames::api::ops::ServerInfoResponse;  // any message can be a step
  bool isOver = false;
  // Only "slots" is taught anything: its Begin hands out one step, and its End leaves a mark that
  // the test can see.
  stage.Portal().Get<localportal::Tutorials>().Teach("slots", {.Begin =
                                                                   [](const localportal::Account&) {
                                                                     tutorial::Tutorial spins;
                                                                     spins.add_steps()->PackFrom(ServerInfoResponse());
                                                                     return spins;
                                                                   },
                                                               .End = [&](const auto&) { isOver = true; }});
  const auto stepsOf = [&](const std::string& game) {
    tutorial::StartRequest request;
    request.set_player_id(Me);
    request.set_game_id(game);
    // With -1 a start that was never answered differs from one that was answered with no steps.
    int steps = -1;
    stage.Get<TutorialService>().Start(
        request, {this, [&](const auto& answer) { steps = answer.Data.tutorial().steps_size(); }});
    stage.Run(0.1_s);
    return steps;
  };
  EXPECT_EQ(stepsOf("slots"), 1);
  EXPECT_EQ(stepsOf("rummy"), 0);
  tutorial::FinishRequest request;
  request.set_player_id(Me);
  request.set_game_id("slots");
  stage.Get<TutorialService>().Finish(request);
  stage.Run(0.1_s);
  EXPECT_TRUE(isOver);
}

// Each call of ServerInfo has to reach the portal as a stream of its own, with the interval in its
// request.
TEST_F(SmallServices, TheServerTellsOfItselfUntilNobodyListens) {
  auto& ops = stage.Get<OPSService>();
  ops.ServerInfo();
  stage.Run(1_s);
  ops.ServerInfo();
  stage.Run(1_s);
  const auto asked = stage.Portal().ArrivalsOf<rpc::Ops::ServerInfo>();
  // An ASSERT, because the next line reads the first element.
  ASSERT_EQ(asked.size(), 2u);
  EXPECT_EQ(asked[0].As<quillongames::api::ops::ServerInfoRequest>().interval().seconds(), 2);
  ops.StopStreams();
  // Stopping when nothing is open any more must do no harm.
  ops.StopStreams();
  // Longer than the interval of 2 seconds, so that anything left of the streams would have time to
  // show.
  stage.Run(3_s);
}
