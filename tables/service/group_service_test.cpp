#include "tables/service/group_service.h"

#include <gmock/gmock.h>

#include "core/configuration/remote_config_service.h"
#include "engine/doors/remote_values.h"
#include "net/session_service.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "stage/sign_in.h"
#include "tables/service/lobby_service.h"
#include "tables/service/raises.h"
#include "tables/service/ulid.h"

using namespace stage::literals;
using namespace tables;
using engine::Nothing;
using engine::Result;
using engine::Status;
using testing::ElementsAre;
using testing::IsEmpty;

namespace rummy = quillongames::api::game::rummy;

namespace {

struct OnTurnChanged : core::GrpcEvent<rummy::TurnChangedEvent> {};
const Raises<OnTurnChanged> events;

// Two tables of the portal, as far as the service can tell.
struct GroupServiceTest : stage::Story {
  GroupServiceTest() {
    stage::SignIn(stage);
    Me = stage.Get<net::SessionService>().UserId();
    auto& portal = stage.Portal();
    portal.OnWatch<rpc::Grouping::Watch>([this](const auto&, const group::WatchRequest& request, auto push) {
      Lines.insert_or_assign(request.group_id(), push);
      Push(request.group_id(), group::Beacon());
    });
    portal.On<rpc::Grouping::Join>([this](const auto&, const group::JoinRequest& request) {
      Sit(Tables[request.group_id()], request.player_id(), request.position());
      group::JoinResponse response;
      *response.mutable_group() = RecordOf(request.group_id());
      return response;
    });
    portal.On<rpc::Grouping::Leave>([](const auto&, const group::LeaveRequest&) { return group::LeaveResponse(); });
    portal.On<rpc::Grouping::Sync>([this](const auto&, const group::SyncRequest& request) {
      Asked.push_back(request.request_id());
      if (Answers) PushSnapshot(request);
      return group::SyncResponse();
    });
    Hear<OnJoinedEvent>("joined");
    Hear<OnLeftEvent>("left");
    Hear<OnReadiedEvent>("readied");
    Hear<OnGroupDataChangedEvent>("changed");
    Hear<OnTerminatedEvent>("terminated");
    Hear<OnGroupTerminatedEvent>("over");
    Hear<OnClientDisconnectedFromGroupEvent>("gone");
    Hear<OnConnectionLostEvent>("lost");
    Hear<OnReconnectedEvent>("reconnected");
    Hear<OnTurnChanged>("turn");
    Hear<OnChatMessageReceived>("said");
    stage.Get<core::F7nBus>().On<OnAttemptingSyncEvent>(
        &Listener, [this](const auto& event) { Heard.push_back("asking " + std::to_string(event.AttemptIndex)); });
  }
  template <class Event>
  void Hear(const char* name) {
    stage.Get<core::F7nBus>().On<Event>(&Listener, [this, name](const Event&) { Heard.push_back(name); });
  }
  std::vector<std::string> Take() { return std::exchange(Heard, {}); }

  static void Sit(group::Group& table, const std::string& player, uint32_t position) {
    auto& member = *table.add_members();
    member.set_position(position);
    member.mutable_player()->set_id(player);
    member.mutable_player()->set_position(position);
    *table.add_players() = member.player();
  }
  group::Group RecordOf(const std::string& id) {
    Tables[id].set_id(id);
    return Tables[id];
  }
  template <class Message>
  void Push(const std::string& table, const Message& message) {
    group::WatchResponse response;
    response.set_group_id(table);
    response.mutable_event()->PackFrom(message);
    Lines.at(table)(response);
  }
  template <class Message>
  void Say(const std::string& table, const Message& message) {
    Push(table, message);
    stage.Settle();
  }
  void PushSnapshot(const group::SyncRequest& request, const std::string& player = {}) {
    group::SyncEvent event;
    event.set_request_id(request.request_id());
    event.set_player_id(player.empty() ? request.player_id() : player);
    *event.mutable_group() = RecordOf(request.group_id());
    event.mutable_match()->PackFrom(rummy::Match());
    Push(request.group_id(), event);
  }

  GroupService& Service() { return stage.Get<GroupService>(); }
  void SitDown(const std::string& table) {
    Service().Watch(table, {&Listener, [this](const Result<Nothing>& answer) { IsWatched = answer.Ok; }});
    stage.Run(0.1_s);
    group::JoinRequest request;
    request.set_group_id(table);
    Service().Join(request, {});
    stage.Run(0.1_s);
  }
  void Sync() {
    Service().Sync({&Listener, [this](const Result<SyncData>& answer) { Synced.push_back(answer); }});
    stage.Run(0.1_s);
  }
  static group::JoinedEvent Joined(const std::string& player, uint32_t position) {
    group::JoinedEvent event;
    event.mutable_player()->set_id(player);
    event.mutable_player()->set_position(position);
    return event;
  }
  std::vector<std::string> Players() {
    std::vector<std::string> ids;
    for (const auto& member : Service().currentGroup.members())
      ids.push_back(member.player().id() + "@" + std::to_string(member.position()));
    return ids;
  }

  struct : engine::Owner {
  } Listener;
  std::string Me;
  std::map<std::string, group::Group> Tables;
  std::map<std::string, localportal::PushTo<group::WatchResponse>> Lines;
  std::vector<std::string> Asked, Heard;
  std::vector<Result<SyncData>> Synced;
  bool Answers = true, IsWatched = false;
};

}  // namespace

TEST_F(GroupServiceTest, HearsNothingBeforeTheSnapshotAndEverythingAfterIt) {
  SitDown("t1");
  EXPECT_TRUE(IsWatched);
  Take();
  Say("t1", Joined("2", 1));
  EXPECT_THAT(Take(), IsEmpty());
  Say("t1", group::chat::Message());
  EXPECT_THAT(Take(), ElementsAre("said"));  // no snapshot holds it

  Sync();
  ASSERT_EQ(Synced.size(), 1u);
  EXPECT_TRUE(Synced[0].Data.Match.Is<rummy::Match>());
  EXPECT_THAT(Take(), ElementsAre("asking 0"));
  EXPECT_TRUE(Service().IsInStep());
  Say("t1", Joined("2", 1));
  Say("t1", rummy::TurnChangedEvent());
  EXPECT_THAT(Take(), ElementsAre("changed", "joined", "turn"));
}

TEST_F(GroupServiceTest, KeepsTheListOfPlayers) {
  SitDown("t1");
  Sync();
  Say("t1", Joined("2", 1));
  Say("t1", Joined("3", 2));
  Say("t1", Joined("2", 3));  // changes seats
  EXPECT_THAT(Players(), ElementsAre(Me + "@0", "3@2", "2@3"));
  Say("t1", Joined("4", 2));
  EXPECT_THAT(Players(), ElementsAre(Me + "@0", "2@3", "4@2"));

  group::ReadiedEvent ready;
  ready.set_player_id("4");
  ready.set_ready(true);
  Say("t1", ready);
  EXPECT_TRUE(Service().currentGroup.members(2).ready());

  Take();
  std::string nameThen;
  stage.Get<core::F7nBus>().On<OnLeftEvent>(&Listener, [&](const auto&) { nameThen = Players().back(); });
  group::LeftEvent left;
  left.set_player_id("4");
  Say("t1", left);
  EXPECT_EQ(nameThen, "4@2");  // the chat still asks who it was
  EXPECT_THAT(Players(), ElementsAre(Me + "@0", "2@3"));
  EXPECT_EQ(Service().currentGroup.players_size(), 2);
  EXPECT_THAT(Take(), ElementsAre("left", "changed"));
}

TEST_F(GroupServiceTest, ReadsSeatsFromTheMembersAndNotFromThePlayersInThem) {
  for (const uint32_t seat : {1, 2}) {
    Sit(Tables["t1"], "at " + std::to_string(seat), seat);
    Tables["t1"].mutable_members()->rbegin()->mutable_player()->clear_position();
    Tables["t1"].mutable_players()->rbegin()->clear_position();
  }
  SitDown("t1");
  Sync();
  Say("t1", Joined("new", 0));
  EXPECT_THAT(Players(), ElementsAre("at 1@1", "at 2@2", "new@0"));
  EXPECT_EQ(Service().currentGroup.players_size(), 3);
}

TEST_F(GroupServiceTest, AsksThriceForASnapshotThenGivesUp) {
  SitDown("t1");
  Answers = false;
  Take();
  Sync();
  stage.Run(20_s);
  EXPECT_THAT(Synced, IsEmpty());
  stage.Run(12_s);
  ASSERT_EQ(Synced.size(), 1u);
  EXPECT_EQ(Synced[0].Code, Status::DeadlineExceeded);
  EXPECT_THAT(Take(), ElementsAre("asking 0", "asking 1", "asking 2"));
  EXPECT_THAT(Asked, ElementsAre("1", "2", "3"));
  Say("t1", Joined("2", 1));
  EXPECT_THAT(Take(), IsEmpty());  // what is old must not be built upon
}

TEST_F(GroupServiceTest, TakesOnlyTheSnapshotThatItWaitsFor) {
  SitDown("t1");
  Answers = false;
  Sync();
  Sync();  // the first ends
  ASSERT_EQ(Synced.size(), 1u);
  EXPECT_EQ(Synced[0].Code, Status::Cancelled);

  group::SyncRequest request;
  request.set_group_id("t1");
  request.set_player_id(Me);
  for (const char* late : {"1", "", "two"}) {
    request.set_request_id(late);
    PushSnapshot(request);
  }
  request.set_request_id("2");
  PushSnapshot(request, "another player");
  stage.Run(0.1_s);
  EXPECT_EQ(Synced.size(), 1u);
  PushSnapshot(request);
  stage.Run(0.1_s);
  ASSERT_EQ(Synced.size(), 2u);
  EXPECT_TRUE(Synced[1].Ok);
}

TEST_F(GroupServiceTest, TriesASyncAgainWhoseCallGotLost) {
  SitDown("t1");
  stage.Portal().Switches().Fail(rpc::Grouping::Sync::Path, Status::Unavailable, 2);
  Sync();
  stage.Run(1.2_s);
  ASSERT_EQ(Synced.size(), 1u);
  EXPECT_TRUE(Synced[0].Ok);
  stage.Portal().Switches().Fail(rpc::Grouping::Sync::Path, Status::NotFound, 1);
  Sync();
  ASSERT_EQ(Synced.size(), 2u);
  EXPECT_EQ(Synced[1].Code, Status::NotFound);
}

TEST_F(GroupServiceTest, ComesBackAfterAnOutageWithoutClosingTheTable) {
  SitDown("t1");
  Sync();
  Take();
  stage.Portal().CutStreams(rpc::Grouping::Watch::Path);
  stage.Run(0.5_s);
  EXPECT_FALSE(Service().IsInStep());
  stage.RunUntil([&] { return std::count(Heard.begin(), Heard.end(), "reconnected") > 0; }, 5_s);
  EXPECT_THAT(Take(), ElementsAre("lost", "reconnected"));
  Say("t1", Joined("2", 1));
  EXPECT_THAT(Take(), IsEmpty());
  Sync();
  Say("t1", Joined("2", 1));
  EXPECT_THAT(Take(), ElementsAre("asking 0", "changed", "joined"));
}

TEST_F(GroupServiceTest, SaysOnceThatTheTableIsOver) {
  SitDown("t1");
  Take();
  Say("t1", group::TerminatedEvent());  // before any snapshot
  EXPECT_TRUE(Service().IsGroupTerminated);
  EXPECT_THAT(Take(), ElementsAre("terminated", "gone"));
  Lines.at("t1").End(Status::Aborted);
  stage.Run(0.1_s);
  EXPECT_THAT(Take(), ElementsAre("over"));

  SitDown("t2");
  EXPECT_FALSE(Service().IsGroupTerminated);
  Take();
  Service().StopStreams();
  Lines.at("t2").End(Status::Aborted);
  stage.Run(0.1_s);
  EXPECT_THAT(Take(), IsEmpty());
}

TEST_F(GroupServiceTest, LearnsAtOnceThatATableIsPrivate) {
  stage.Portal().OnWatch<rpc::Grouping::Watch>(
      [](const auto&, const auto&, auto push) { push.End(Status::PermissionDenied, "this table is private"); });
  std::optional<Result<Nothing>> watched;
  Service().Watch("t1", {&Listener, [&](const auto& answer) { watched = answer; }});
  stage.Run(1_s);
  ASSERT_TRUE(watched);
  EXPECT_EQ(watched->Code, Status::PermissionDenied);
  EXPECT_THAT(watched->Error, testing::HasSubstr("this table is private"));
}

TEST_F(GroupServiceTest, LateAnswersLeaveTheNextTableAlone) {
  SitDown("t1");
  stage.Portal().Switches().Delay(rpc::Grouping::Leave::Path, 1);
  Service().Leave({}, {});
  SitDown("t2");
  Take();
  stage.Run(1.5_s);
  EXPECT_EQ(Service().currentGroupId, "t2");
  EXPECT_THAT(Take(), IsEmpty());

  // Whoever has gone is not brought back by a seat that comes late.
  stage.Portal().Switches().Delay(rpc::Grouping::Leave::Path, 0);
  stage.Portal().Switches().Delay(rpc::Grouping::Join::Path, 1);
  group::JoinRequest request;
  request.set_group_id("t3");
  Service().Join(request, {});
  group::LeaveRequest leave;
  leave.set_group_id("t3");
  Service().Leave(leave, {});
  stage.Run(1.5_s);
  EXPECT_EQ(Service().currentGroupId, "t2");
}

TEST_F(GroupServiceTest, DropsWhatCannotBeRead) {
  SitDown("t1");
  Sync();
  Take();
  group::WatchResponse response;
  response.mutable_event()->set_type_url("x/" + group::JoinedEvent::descriptor()->full_name());
  response.mutable_event()->set_value("\xff\xff");
  Lines.at("t1")(response);
  stage.Settle();
  EXPECT_THAT(Take(), IsEmpty());
  EXPECT_THAT(Players(), ElementsAre(Me + "@0"));
}

TEST_F(GroupServiceTest, MatchmakingWithoutATableIsAFailure) {
  stage.Portal().On<rpc::Lobby::Matchmaking>([](const auto&, const auto&) { return game_api::MatchmakingResponse(); });
  Result<game_api::MatchmakingResponse> result;
  stage.Get<LobbyService>().Matchmaking({}, {&Listener, [&](const auto& answer) { result = answer; }});
  stage.Run(0.1_s);
  EXPECT_EQ(result.Code, Status::NotFound);
  EXPECT_EQ(Service().currentGroupId, "");
}

TEST(Ulid, SortsByTimeAndNeverRepeats) {
  engine::Loop loop(engine::Loop::Pace::Stepped);
  std::set<std::string> ids;
  loop.SetUtc(engine::Loop::Wall(std::chrono::hours(500'000)));
  const auto first = NewUlid();
  for (int i = 0; i < 1000; ++i) ids.insert(NewUlid());
  EXPECT_EQ(ids.size(), 1000u);
  EXPECT_THAT(first, testing::MatchesRegex("[0-9A-HJKMNP-TV-Z]{26}"));
  loop.SetUtc(engine::Loop::Wall(std::chrono::hours(500'001)));
  EXPECT_LT(*ids.rbegin(), NewUlid());
}

TEST_F(GroupServiceTest, WaitsAsLongAsTheOperatorsSay) {
  auto& values = static_cast<engine::PlayRemoteValues&>(stage.Get<engine::RemoteValues>());
  const auto say = [&](const char* waits) {
    values.Given = Result<engine::RemoteValues::Answer>::Success(
        {.Json = std::string("{\"sync_timeout_intervals\": ") + waits + "}", .Origin = "Remote"});
    stage.Get<core::RemoteConfigService>().FetchRemoteConfigs();
    stage.Run(0.1_s);
    return Service().GetTimeoutIntervals();
  };
  Service();
  EXPECT_THAT(say(R"({"enabled": false, "intervals": [1]})"), ElementsAre(5, 8, 13));
  EXPECT_THAT(say(R"({"enabled": true, "intervals": []})"), ElementsAre(5, 8, 13));
  EXPECT_THAT(say(R"({"enabled": true, "intervals": [0, 3, -1, 6]})"), ElementsAre(3, 6));
  EXPECT_THAT(say(R"("soon")"), ElementsAre(3, 6));
}
