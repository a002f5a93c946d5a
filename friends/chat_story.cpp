#include <gmock/gmock.h>

#include "friends/chat_service.h"
#include "friends/on_stage.h"
#include "friends/social_bans_service.h"
#include "localportal/social/bans.h"
#include "localportal/social/channels.h"
#include "profile/user_session_data.h"

using namespace stage::literals;
using localportal::Channels;
using testing::Contains;
using testing::ElementsAre;

namespace {

constexpr const char* Room = "rummy.ROOM_7";

struct ChannelStory : friends::FriendsStory {
  ChannelStory() {
    auto& bus = stage.Get<core::F7nBus>();
    bus.On<friends::OnMessage>(&m_listener, [this](const auto& event) {
      if (event.Data.has_text()) m_lines.push_back(event.Data.text().body());
    });
    bus.On<friends::OnConnectionState>(&m_listener, [this](const auto& event) {
      const auto& linked = event.Data.beacon().linked_channels();
      m_isLinked |= event.Data.channel_link().channel_id() == Room || std::ranges::count(linked, Room) > 0;
    });
    const auto phase = [this](const char* name) {
      return [this, name](const auto& event) { m_lines.push_back(event.streamServiceId + " " + name); };
    };
    bus.On<net::OnStreamConnectionLostEvent>(&m_listener, phase("lost"));
    bus.On<net::OnStreamReconnectedEvent>(&m_listener, phase("back"));
  }
  bool IsLinked() const { return m_isLinked; }
  std::vector<std::string> Heard() { return std::exchange(m_lines, {}); }
  friends::ChatService& Chat() { return stage.Get<friends::ChatService>(); }
  void Say(const std::string& resident, const std::string& text) {
    localportal::Channels::Text line;
    line.set_body(text);
    stage.Portal().Get<Channels>().Post(*stage.Portal().Get<localportal::Accounts>().Find(Id(resident)), Room, line,
                                        {});
    stage.Run(0.5_s);
  }

 private:
  struct : engine::Owner {
  } m_listener;
  std::vector<std::string> m_lines;
  bool m_isLinked = false;
};

}  // namespace

TEST_F(ChannelStory, JoinsReadsWritesAndLeaves) {
  stage::SignIn(stage);
  Say("pili", "Buenas");
  Chat().Join(Room);
  stage.Run(1_s);
  EXPECT_TRUE(IsLinked());
  const auto said =
      Ask<friends::channel::MessagesResponse>([&](auto reply) { Chat().Messages(Room, reply); }).Data.messages();
  EXPECT_EQ(said.at(0).text().body(), "Buenas");
  const auto there = Ask<friends::channel::ParticipantsResponse>([&](auto reply) { Chat().Participants(Room, reply); });
  EXPECT_THAT(there.Data.members(), Contains(testing::ResultOf([](const auto& one) { return one.id(); },
                                                               stage.Get<net::SessionService>().UserId())));

  Chat().Send(Room, {.Body = "¡Hola!"});
  stage.Run(1_s);
  EXPECT_THAT(Heard(), ElementsAre("¡Hola!"));
  Chat().Leave(Room);
  stage.Run(1_s);
  stage.Portal().Stop();
  stage.Run(20_s);
  stage.Portal().Start();
  stage.Run(5_s);
  Heard();
  Say("pili", "¿Se ha ido?");
  EXPECT_THAT(Heard(), ElementsAre()) << "nobody comes back by themselves to where they have left";
}

TEST_F(ChannelStory, NewLinesArriveAgainAfterABrokenLine) {
  stage::SignIn(stage);
  Chat().Join(Room);
  stage.Run(1_s);
  Heard();
  for (const double seconds : {20, 150}) {  // the platform forgets who is away for longer than two minutes
    stage.Portal().Stop();
    stage.Run({seconds});
    stage.Portal().Start();
    stage.Run(5_s);
    EXPECT_THAT(Heard(), ElementsAre("Chat lost", "Chat back"));
    Say("pili", "¿Seguís ahí?");
    EXPECT_THAT(Heard(), ElementsAre("¿Seguís ahí?")) << "after " << seconds;
  }
}

TEST_F(ChannelStory, WhoeverLeavesDuringAnOutageIsGone) {
  stage::SignIn(stage);
  Chat().Join(Room);
  stage.Run(1_s);
  const auto isThere = [&] {
    return stage.Portal().Get<Channels>().IsIn(std::stoll(stage.Get<net::SessionService>().UserId()), Room);
  };
  EXPECT_TRUE(isThere());
  stage.Portal().Stop();
  Chat().Leave(Room);
  stage.Run(60_s);
  stage.Portal().Start();
  stage.Run(5_s);
  EXPECT_FALSE(isThere());
}

TEST_F(ChannelStory, ABanFromBeforeTheStartIsFound) {
  stage::SignIn(stage);
  stage.Portal().Get<localportal::Bans>().Impose(Me(), "game:parchis", 60);
  EXPECT_FALSE(stage.Get<profile::UserSessionData>().GetMbaaSKicked("parcheesi"));
  Ask<engine::Nothing>(
      [&](auto reply) { stage.Get<friends::SocialBansService>().CheckAllMbaaSBans("parcheesi", reply); });
  EXPECT_TRUE(stage.Get<profile::UserSessionData>().GetMbaaSKicked("parcheesi"));
  stage.Run(61_s);
  EXPECT_FALSE(stage.Get<profile::UserSessionData>().GetMbaaSKicked("parcheesi"));
}
