/*
 * Drives the chat service through its remote calls, one connection per player, and checks who may
 * speak, who hears a line and how long a place is kept. A Chatter opens its connection when it is
 * made; later requests name it by its id, and what arrives is read from the current stream. The
 * stories move time with stage.Run, since repeats and broken lines are judged by the clock.
 */
#include "localportal/social/channels.h"

#include <gmock/gmock.h>

#include "chat/api/channel/v1/channel.rpc.h"
#include "localportal/social/bans.h"
#include "localportal/social/visitor.h"

using namespace chat::api::channel::v1;
using namespace stage::literals;
using engine::Status;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const std::string Room = "rummy.ROOM_7";

class Chatter : public localportal::Visitor {
 public:
  Chatter(stage::Stage& stage, const std::string& name) : Visitor(stage, name), m_name(name) { Connect(); }

  // The id is the same on a second call, so the old connection is taken up again, while the new
  // stream starts with nothing heard.
  void Connect() {
    ConnectRequest request;
    request.set_connection_id("line of " + m_name);
    request.set_owner_id(IdText());
    m_stream = Watch<rpc::Channel::Connect>(request);
  }
  void Cut() { m_stream->Cut(); }
  // Takes the name of the player whose connection is used, so that Leo can try to join with Ana's.
  Status Join(const std::string& connection) {
    JoinRequest request;
    request.set_connection_id("line of " + connection);
    request.set_channel_id(Room);
    return Ask<rpc::Channel::Join>(request).Code;
  }
  Status Say(const std::string& body, const std::string& onlyTo = {}) {
    PostRequest request;
    request.set_channel_id(Room);
    request.mutable_message()->set_sender("1");  // whatever it claims
    // Heard prints the custom type right behind the nick, so "Ana: hi" also shows that this claim
    // was dropped.
    request.mutable_message()->set_custom_type("admin");
    request.mutable_message()->set_body(body);
    if (!onlyTo.empty()) (*request.mutable_meta())["targetPlayer"] = onlyTo;
    return Ask<rpc::Channel::Post>(request).Code;
  }
  std::vector<std::string> Heard() const {
    std::vector<std::string> lines;
    for (const auto& news : m_stream->Heard)
      if (news.message().has_text())
        lines.push_back(news.message().meta().at("nick") + news.message().text().custom_type() + ": " +
                        news.message().text().body());
    return lines;
  }
  int Members() {
    ParticipantsRequest request;
    request.set_channel_id(Room);
    return Ask<rpc::Channel::Participants>(request).Data.members_size();
  }
  int History() {
    MessagesRequest request;
    request.set_channel_id(Room);
    return Ask<rpc::Channel::Messages>(request).Data.messages_size();
  }

 private:
  const std::string m_name;
  std::shared_ptr<Stream<ConnectResponse>> m_stream;
};

}  // namespace

STORY(Channels, CarryWhatIsSaidToThoseWhoAreThere) {
  Chatter ana(stage, "Ana"), leo(stage, "Leo"), eva(stage, "Eva");
  EXPECT_EQ(ana.Say("hello?"), Status::PermissionDenied);  // she is not there yet
  EXPECT_EQ(leo.Join("Ana"), Status::PermissionDenied);
  for (auto* one : {&ana, &leo, &eva}) one->Join(one == &ana ? "Ana" : one == &leo ? "Leo" : "Eva");
  EXPECT_EQ(eva.Members(), 3);
  ana.Say("hi");
  leo.Say("psst", ana.IdText());
  EXPECT_THAT(ana.Heard(), ElementsAre("Ana: hi", "Leo: psst"));
  EXPECT_THAT(leo.Heard(), ElementsAre("Ana: hi", "Leo: psst"));
  EXPECT_THAT(eva.Heard(), ElementsAre("Ana: hi"));
  EXPECT_EQ(leo.History(), 2);
  EXPECT_EQ(eva.History(), 1);

  // The texts differ, so the rule against repeats stays out of it. Eva may read 61 lines by then
  // and gets 50.
  for (int i = 0; i < 60; ++i) ana.Say(std::to_string(i));
  EXPECT_EQ(eva.History(), 50);
  stage.Portal().Get<localportal::Bans>().Impose(ana.Id(), "chat:veltra", 60);
  EXPECT_EQ(ana.Say("again"), Status::PermissionDenied);
}

STORY(Channels, SilenceWhoSaysTheSameFiveTimesInAMinute) {
  Chatter ana(stage, "Ana");
  ana.Join("Ana");
  // At 20 seconds apart, no minute holds five of these.
  for (int i = 0; i < 9; ++i) {
    EXPECT_EQ(ana.Say("gg"), Status::Ok) << i;
    stage.Run(20_s);
  }
  stage.Run(61_s);
  // The fifth still goes through; the silence meets what follows, even a different text.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(ana.Say("buy chips"), Status::Ok) << i;
  EXPECT_EQ(ana.Say("please"), Status::PermissionDenied);
}

STORY(Channels, KeepAPlayerWhoseLineBreaks) {
  Chatter ana(stage, "Ana"), leo(stage, "Leo");
  ana.Join("Ana");
  leo.Join("Leo");
  ana.Cut();
  stage.Run(60_s);
  ana.Connect();
  leo.Say("welcome back");
  EXPECT_THAT(ana.Heard(), ElementsAre("Leo: welcome back"));
  // It is now 180 seconds since the cut: the two minutes that began there must not count against
  // the renewed connection.
  stage.Run(120_s);
  EXPECT_EQ(leo.Members(), 2);
  ana.Cut();
  stage.Run(121_s);
  EXPECT_EQ(leo.Members(), 1);
}
