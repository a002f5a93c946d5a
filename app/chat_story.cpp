// The chat in the whole app, beside real tables.
#include <gmock/gmock.h>

#include "core/scene_utils.h"
#include "jogodobicho/bicho_controller.h"
#include "localportal/tables/tables.h"
#include "portal/hud/neighbours.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "social/people/among_people.h"
#include "tables/chat/chat_controller.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/lobby_events.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct ChatBeside : social::AmongPeople {
  void OpenLobby(const std::string& game) {
    People().Wake();
    EnterLobbyOf(game);
  }
  void Play(const char* button, const std::string& scene) {
    stage.Click(button);
    stage.RunUntil([&] { return stage.IsOpen(scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 20_s);
    stage.RunUntil([&] { return stage.Find("BTN_Chat") && Tables().currentGroup.members_size() > 1; }, 30_s);
    stage.Run(2_s);
    stage.Get<core::UiBus>().Send(portal::OnFriendsForceClose());  // somebody asks for friendship
    stage.Run(1_s);
  }
  // People sit at a table of rummy and play.
  std::string Match() {
    auto& tables = stage.Portal().Get<localportal::Tables>();
    const auto* preset = localportal::GameKind::Named("rummy")->Presets().data();
    auto meta = preset->Meta;
    meta["@room_id"] = "rummy:casuals";
    auto* table = tables.Open("a match to watch", "rummy", meta, {});
    for (const char* one : {"carmen", "heike", "pili", "marco"})
      if (table->FreeSeats() > 0) tables.SitDown(Id(one), table->Id());
    stage.Run(5_s);
    People().Rest();  // nobody asks for friendship
    return table->Id();
  }
  tables::GroupService& Tables() { return stage.Get<tables::GroupService>(); }
  tables::ChatController& Drawer() { return *stage.Scenes().FindComponent<tables::ChatController>(); }
  std::vector<std::string> Texts() {
    std::vector<std::string> texts;
    for (const auto& line : Drawer().property("lines").toList())
      if (line.toMap()["type"].toInt() != int(tables::ChatMessageType::Info))
        texts.push_back(line.toMap()["plain"].toString().toStdString());
    return texts;
  }
  void ChooseTab(int tab) {
    stage.Scenes().Named("ChatScene")->Tell({engine::Gesture::Kind::Select, QStringLiteral("TAB_Chat"), tab});
    stage.Run(0.5_s);
  }
  void Write(const std::string& text) {
    stage.Type("INP_Writer", text);
    stage.Press(::Qt::Key_Return);
    stage.Run(1_s);
  }
};

struct Sat {
  const char *Game, *Button, *Scene;
};
struct ChatAtTable : ChatBeside, testing::WithParamInterface<Sat> {};

}  // namespace

TEST_P(ChatAtTable, OpensWritesWhispersAndGoes) {
  OpenLobby(GetParam().Game);
  Play(GetParam().Button, GetParam().Scene);
  stage.Shot("table");
  GoTo("BTN_Chat");
  Write("¡Hola a todos! :D");
  EXPECT_THAT(Texts(), testing::Contains("¡Hola a todos! 😂"));
  stage.Shot("chat");

  ChooseTab(1);
  stage.Shot("whom to talk to");
  const auto members = Tables().currentGroup.members();
  const auto other =
      std::ranges::find_if(members, [&](const auto& one) { return one.player().id() != std::to_string(Me()); });
  ASSERT_NE(other, members.end());
  Choose("BTN_ChatPerson", 0);
  Write("¿Jugamos otra después?");
  EXPECT_EQ(Texts().size(), 1u);
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(20_s);
  stage.Shot("whispers-de");

  stage.Press(::Qt::Key_Escape);
  stage.Run(0.6_s);
  EXPECT_FALSE(Drawer().property("isOut").toBool());
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "the back key meant the chat, not the table";
  stage.Shot("closed-de");
  GoTo("BTN_Home");
  if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(GetParam().Scene); });
  stage.Run(1_s);
  stage.Shot("back");
}

INSTANTIATE_TEST_SUITE_P(App, ChatAtTable,
                         testing::Values(Sat{"rummy", "BTN_Play", "RummyScene"},
                                         Sat{"parcheesi", "BTN_Play", "ParcheesiScene"},
                                         Sat{"roulette", "BTN_Autoplay", "RouletteTableScene"}),
                         [](const auto& sat) { return sat.param.Game; });

TEST_F(ChatBeside, TheBackKeyMeansItBeforeAPrizeAndThatBeforeTheTable) {
  OpenLobby("jogodobicho");
  stage.Get<core::UiBus>().Send(tables::OnRoomOpened{"jogodobicho:casuals", "Casuals"});  // only rooms talk there
  Play("BTN_Play", "BichoScene");
  GoTo("BTN_Chat");
  auto& table = *stage.Scenes().FindComponent<jogodobicho::BichoController>();
  table.setProperty("prize", 500);
  stage.Run(0.5_s);
  stage.Shot("both");
  stage.Press(::Qt::Key_Escape);
  stage.Run(0.6_s);
  EXPECT_FALSE(Drawer().property("isOut").toBool());
  EXPECT_EQ(table.property("prize").toInt(), 500);
  stage.Press(::Qt::Key_Escape);
  stage.Run(0.6_s);
  EXPECT_EQ(table.property("prize").toInt(), 0);
  EXPECT_TRUE(stage.IsOpen("BichoScene"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

TEST_F(ChatBeside, WhoeverLooksOnTalksToTheTableToo) {
  OpenLobby("rummy");
  const auto table = Match();
  stage.Get<tables::Entrance>().Watch(table, {});
  stage.RunUntil([&] { return stage.IsOpen("RummyScene") && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 20_s);
  stage.Run(2_s);
  stage.Shot("watching");
  GoTo("BTN_Chat");
  Write("¡Buena jugada!");
  EXPECT_THAT(Texts(), testing::Contains("¡Buena jugada!"));
  stage.Shot("a spectator's chat");
  stage.Press(::Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(Drawer().ShowState(), tables::ChatShowState::Hidden);
  EXPECT_TRUE(stage.IsOpen("RummyScene"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "the chat goes, and the player stays";
}

// In a browser's window the panel stands beside the game.
TEST_F(ChatBeside, ThePanelStandsBesideTheGame) {
  OpenLobby("rummy");
  Befriend("lola");
  stage.Scenes().Load("ExtendedCanvasScene");
  stage.Run(2_s);
  stage.Shot("lobby");
  stage.Get<core::UiBus>().Send(
      shell::OnOpenUserProfileRequest{.id = std::to_string(Id("lola")), .name = "Tía Lola", .origin = "FRIENDS"});
  stage.Run(2_s);
  stage.Shot("a friend");
  EXPECT_TRUE(stage.IsOpen("SocialPanelProfileScene"));
  EXPECT_FALSE(stage.IsOpen("UserSheetScene")) << "one sheet is enough";
  GoTo("BTN_Close");
  Play("BTN_Play", "RummyScene");
  EXPECT_FALSE(stage.IsOpen("ChatScene")) << "one chat is enough";
  Write("¡Hola!");
  EXPECT_THAT(Texts(), testing::Contains("¡Hola!"));
  stage.Shot("table");
  stage.Click("BTN_FoldPanel");
  stage.Run(1_s);
  stage.Shot("folded");
}
