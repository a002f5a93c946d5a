// The chat of a room and of its tables, over the chat platform's channels.
#include <gmock/gmock.h>

#include "core/table_lobby.h"
#include "friends/on_stage.h"
#include "localportal/social/bans.h"
#include "localportal/social/channels.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/neighbours.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "social/chat/social_panel_members_service.h"
#include "social/chat/social_panel_players_controller.h"
#include "stage/endurance.h"
#include "tables/chat/chat_controller.h"
#include "tables/lobby/lobby_events.h"
#include "tables/lobby/rummy_on_stage.h"
#include "tables/lobby/shared_data.h"
#include "tables/service/events.h"
#include "tables/service/group_service.h"

using namespace stage::literals;
using localportal::Channels;
using testing::ElementsAre;

namespace {

const std::string LisboaRoom = "rummy.ROOM_rummy:lisboa";

struct RoomChatStory : friends::FriendsStory {
  void SetUp() override {
    static const bool isKnown = (tables::GameRecord::Add(tables::RecordOfRummy()), true);
    ASSERT_TRUE(isKnown);
    Enter();
    stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(tables::liveops_api::GAME_TYPE_RUMMY);
    stage.Get<tables::ChatPlace>();
  }
  void EnterRoom() {
    stage.Get<core::UiBus>().Send(tables::OnRoomOpened{"rummy:lisboa", "Lisboa"});
    stage.RunUntil([&] { return stage.IsOpen("ChatScene"); });
    stage.Run(1_s);
  }
  void Say(const std::string& resident, const std::string& text, const std::string& channel = LisboaRoom,
           std::map<std::string, std::string> meta = {}) {
    Channels::Text line;
    line.set_body(text);
    stage.Portal().Get<Channels>().Post(*stage.Portal().Get<localportal::Accounts>().Find(Id(resident)), channel, line,
                                        std::move(meta));
  }
  void Write(const std::string& text) {
    stage.Type("INP_Writer", text);
    stage.Press(::Qt::Key_Return);
    stage.Run(0.5_s);
  }
  void ChooseTab(int tab) {
    stage.Scenes().Named("ChatScene")->Tell({engine::Gesture::Kind::Select, QStringLiteral("TAB_Chat"), tab});
    stage.Run(0.5_s);
  }
  tables::ChatController& Drawer() { return *stage.Scenes().FindComponent<tables::ChatController>(); }
  std::vector<std::string> Lines() {
    std::vector<std::string> lines;
    for (const auto& line : Drawer().property("lines").toList())
      if (const auto text = line.toMap()["plain"].toString(); !text.isEmpty()) lines.push_back(text.toStdString());
    return lines;
  }
  std::vector<std::string> Tabs() {
    std::vector<std::string> tabs;
    for (const auto& tab : Drawer().property("tabs").toList())
      tabs.push_back(tab.toMap()["id"].toString().toStdString());
    return tabs;
  }
};

}  // namespace

TEST_F(RoomChatStory, ShowsWhatWasSaidAndWhoIsThere) {
  Say("pili", "¿Quién juega?");
  Say("marco", "¡Yo!", LisboaRoom, {{"targetPlayer", IdText("pili")}});
  Befriend("lola");
  EnterRoom();
  Say("lola", "¡Buenas!");
  stage.Run(0.5_s);
  stage.Shot("room");
  stage.Click("BTN_ShowChat");
  stage.Run(0.6_s);
  EXPECT_THAT(Lines(), ElementsAre("¿Quién juega?", "¡Buenas!")) << "a whisper of others stays theirs";
  Write("¡Hola a todos!");
  EXPECT_THAT(Lines(), ElementsAre("¿Quién juega?", "¡Buenas!", "¡Hola a todos!"));
  stage.Shot("room chat");

  People().Go(Id("lola"), {.Game = "rummy", .Table = {}, .Room = {}});
  People().Go(Id("marco"), {.Game = "rummy", .Table = {}, .Room = {}});
  stage.Get<core::UiBus>().Send(core::OnRoomClosed());
  stage.RunUntil([&] { return !stage.IsOpen("ChatScene"); });
  EnterRoom();
  stage.Click("BTN_ShowChat");
  stage.Run(0.6_s);
  ChooseTab(1);
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Tía Lola"));
  chat::api::channel::v1::Event event;
  event.mutable_member_joined()->mutable_member()->set_id(IdText("pili"));
  stage.Portal().Get<Channels>().Announce(LisboaRoom, event);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows(stage.Portal().Get<localportal::Accounts>().Find(Id("pili"))->Username));
  stage.Shot("players");
  stage.Type("FLD_ChatPlayers", "Tia ");
  EXPECT_TRUE(stage.Shows("Marco_77")) << "nobody is looked for yet";
  stage.Click("BTN_FindChatPlayer");
  stage.Run(0.3_s);
  EXPECT_TRUE(stage.Shows("Tía Lola"));
  EXPECT_FALSE(stage.Shows("Marco_77"));
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.3_s);
  stage.Shot("players-de");
}

TEST_F(RoomChatStory, SilencesWhoSaysTheSameAgainAndAgain) {
  EnterRoom();
  stage.Click("BTN_ShowChat");
  stage.Run(0.6_s);
  for (int i = 0; i < 5; ++i) Write("¡Comprad fichas!");
  stage.Run(1_s);
  EXPECT_TRUE(Drawer().property("isBanned").toBool());
  stage.Shot("silenced");
  stage.Run(62_s);
  EXPECT_FALSE(Drawer().property("isBanned").toBool());
  Write("Perdón");
  EXPECT_EQ(Lines().back(), "Perdón");
}

TEST_F(RoomChatStory, IsShutOnlyInTheChatThatABanNames) {
  EnterRoom();
  stage.Get<core::F7nBus>().Send(tables::OnClientConnectedWithGroupEvent{"t1"});
  stage.Run(1_s);
  ASSERT_THAT(Tabs(), ElementsAre("TABLE_CHAT", "PRIVATE_CHAT", "ROOM_CHAT"));
  chat::api::channel::v1::Event event;
  event.mutable_member_banned()->set_channel_id(LisboaRoom);
  event.mutable_member_banned()->set_member_id(std::to_string(Me()));
  event.mutable_member_banned()->mutable_duration()->set_seconds(600);
  stage.Portal().Get<Channels>().Announce(LisboaRoom, event);
  stage.Run(0.5_s);
  const auto isShut = [this](int tab) {
    ChooseTab(tab);
    return Drawer().property("isBanned").toBool();
  };
  EXPECT_TRUE(isShut(2));
  EXPECT_FALSE(isShut(0));
  EXPECT_TRUE(isShut(2));
  core::OnBanExpiredEvent ended;
  ended.Data.mutable_ban()->set_resource_id("chat:veltra");
  stage.Get<core::F7nBus>().Send(ended);
  EXPECT_FALSE(Drawer().property("isBanned").toBool());
}

TEST_F(RoomChatStory, AModeratorIsOneInAllChannels) {
  EnterRoom();
  stage.Get<core::F7nBus>().Send(tables::OnClientConnectedWithGroupEvent{"t1"});
  stage.Run(1_s);
  chat::api::channel::v1::Event event;
  event.mutable_member_flags_changed()->set_member_id(std::to_string(Me()));
  event.mutable_member_flags_changed()->add_current(chat::api::channel::v1::Member::FLAG_ADMIN);
  stage.Portal().Get<Channels>().Announce(LisboaRoom, event);
  stage.Get<core::UiBus>().Send(portal::OnChatStateNeedsChange());
  stage.Run(0.6_s);
  ChooseTab(0);
  Write("Buenas");
  const auto said = [&] {
    return stage.Portal().ArrivalsOf<rpc::Channel::Post>().back().As<rpc::Channel::Post::Request>();
  };
  EXPECT_EQ(said().channel_id() + " " + said().message().custom_type(), "rummy:t1 admin");
  stage.Get<tables::SharedData>().IsSpectator = true;
  stage.Get<core::F7nBus>().Send(tables::OnClientDisconnectedFromGroupEvent());
  stage.Get<core::F7nBus>().Send(tables::OnWatchStartedEvent{"t2"});
  stage.Run(1_s);
  EXPECT_EQ(said().message().body(), "(MOD) " + stage.Get<net::SessionService>().Username());
}

TEST_F(RoomChatStory, MissesNothingInAnOutageAndHearsNothingTwice) {
  EnterRoom();
  std::vector<std::string> said;
  const auto say = [&] {
    said.push_back("línea " + std::to_string(said.size()));
    Say(said.size() % 2 ? "pili" : "marco", said.back());
  };
  say();
  stage.Run(0.5_s);
  for (const double seconds : {5, 150}) {
    stage.Portal().Stop();
    stage.Run({seconds});
    say();
    say();
    stage.Portal().Start();
    stage.Run(8_s);
    say();
    stage.Run(0.5_s);
  }
  stage.Click("BTN_ShowChat");
  stage.Run(0.6_s);
  EXPECT_EQ(Lines(), said);
}

// The device's clock may run ahead.
TEST_F(RoomChatStory, MissesNothingWhateverTheAppItselfSays) {
  EnterRoom();
  stage.Get<core::F7nBus>().Send(tables::OnClientConnectedWithGroupEvent{"t1"});
  stage.Run(1_s);
  struct : engine::Owner {
  } seats;
  std::vector<std::string> bubbles;
  stage.Get<tables::ChatPlace>().OnSaid.Add(&seats, [&](const auto& line) { bubbles.push_back(line.messageText); });
  auto& chat = *stage.Scenes().FindComponent<tables::ChatController>();
  std::set<std::string> popped;
  QObject::connect(&chat, &tables::ChatController::bubbleChanged, &chat, [&] {
    popped.insert(chat.property("bubble").toMap()[QStringLiteral("plain")].toString().toStdString());
  });
  stage.Portal().Stop();
  stage.Run(5_s);
  Say("pili", "¿Empezamos?", "rummy:t1");
  Say("pili", "¿Tienes el as?", "rummy:t1", {{"targetPlayer", std::to_string(Me())}});
  Say("marco", "¡Hola, sala!");
  stage.Run(5_s);
  tables::OnJoinedEvent joined;
  joined.Data.mutable_player()->set_id(IdText("marco"));
  joined.Data.mutable_player()->set_name("Marco_77");
  stage.Get<core::F7nBus>().Send(joined);
  stage.Portal().Start();
  stage.Run(8_s);
  stage.Get<core::UiBus>().Send(portal::OnChatStateNeedsChange());
  stage.Run(0.6_s);
  ChooseTab(0);
  EXPECT_THAT(Lines(), ElementsAre("¿Empezamos?"));
  ChooseTab(1);
  EXPECT_TRUE(stage.Shows("¿Tienes el as?")) << "also of somebody who has gone";
  Say("pili", "¡Vamos!", "rummy:t1");
  stage.Run(0.5_s);
  EXPECT_THAT(bubbles, ElementsAre("¡Vamos!")) << "nobody says the old ones now";
  EXPECT_THAT(popped, testing::ElementsAre("")) << "nor do they pop up beside the chat";
}

TEST_F(RoomChatStory, NamesWhoeverIsAskedForWhileOthersAre) {
  EnterRoom();
  auto& members = stage.Get<social::SocialPanelMembersService>();
  stage.Portal().Switches().Delay(rpc::Profile::Get::Path, 1);
  struct : engine::Owner {
  } chat;
  std::vector<std::string> named;
  const auto heard = [&](const auto& who) { named.push_back(who.Data.id()); };
  members.GetUserMember(IdText("pili"), LisboaRoom,
                        {&chat, [&](const auto& who) {
                           heard(who);
                           members.GetUserMember(IdText("marco"), LisboaRoom, {&chat, heard});
                         }});
  stage.Run(6_s);
  EXPECT_THAT(named, ElementsAre(IdText("pili"), IdText("marco")));
}

TEST_F(RoomChatStory, ChatEnduranceOfBrokenLines) {
  EnterRoom();
  std::mt19937 dice(stage::Endurance::Seed());
  std::vector<std::string> said;
  for (int i = 0; i < stage::Endurance::Times(6); ++i) {
    if (dice() % 2) stage.Portal().Stop();
    stage.Run({double(dice() % 40) / 10});
    for (unsigned lines = dice() % 3; lines > 0; --lines) {
      said.push_back("línea " + std::to_string(said.size()));
      Say("pili", said.back());
      stage.Run({double(dice() % 10) / 10});
    }
    if (!stage.Portal().IsUp()) stage.Portal().Start();
    stage.Run({double(dice() % 90) / 10});
  }
  stage.Run(15_s);
  stage.Click("BTN_ShowChat");
  stage.Run(0.6_s);
  if (said.size() > 50) said.erase(said.begin(), said.end() - 50);
  EXPECT_EQ(Lines(), said);
}

TEST_F(RoomChatStory, FollowsThePlayerFromRoomToTableAndBack) {
  EnterRoom();
  EXPECT_THAT(Tabs(), ElementsAre("ROOM_CHAT", "PLAYERS"));
  auto& bus = stage.Get<core::F7nBus>();
  bus.Send(tables::OnClientConnectedWithGroupEvent{"t1"});
  stage.Run(1_s);
  EXPECT_THAT(Tabs(), ElementsAre("TABLE_CHAT", "PRIVATE_CHAT", "ROOM_CHAT"));
  Say("pili", "¡Suerte!", "rummy:t1");
  Say("pili", "solo para ti", "rummy:t1", {{"targetPlayer", std::to_string(Me())}});
  Say("pili", "solo para Marco", "rummy:t1", {{"targetPlayer", IdText("marco")}});
  stage.Run(0.5_s);
  stage.Get<core::UiBus>().Send(portal::OnChatStateNeedsChange());
  stage.Run(0.6_s);
  ChooseTab(0);
  EXPECT_THAT(Lines(), ElementsAre("¡Suerte!"));
  stage.Shot("table chat with three tabs");

  stage.Get<tables::SharedData>().IsSpectator = true;
  bus.Send(tables::OnClientDisconnectedFromGroupEvent());
  EXPECT_THAT(Tabs(), ElementsAre("ROOM_CHAT", "PLAYERS"));
  bus.Send(tables::OnWatchStartedEvent{"t2"});
  stage.Run(1_s);
  EXPECT_THAT(Tabs(), ElementsAre("TABLE_CHAT", "ROOM_CHAT"));
  stage.Get<core::UiBus>().Send(core::OnRoomClosed());
  stage.RunUntil([&] { return !stage.IsOpen("ChatScene"); });
}

TEST(SocialPanelPlayers, PutFriendsFirstAndTheNamelessLast) {
  std::vector<social::SocialPanelPlayer> players = {
      {"u1", "alpha"}, {"u9", ""}, {"u2", "Gamma", "", true}, {"u3", ""}, {"u4", "Beta", "", true}};
  std::ranges::sort(players, social::SocialPanelPlayersController::SortByFriends);
  std::vector<std::string> ids;
  for (const auto& player : players) ids.push_back(player.Id);
  EXPECT_THAT(ids, ElementsAre("u4", "u2", "u1", "u3", "u9"));
}
