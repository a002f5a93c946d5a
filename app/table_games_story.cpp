// Every table game with matches, in the whole app: from a link to its lobby, its rules, a table with company, and home.
// A new game is covered by being there.
#include <algorithm>
#include <set>

#include "content/remote_service.h"
#include "core/navigation.h"
#include "localportal/people/residents.h"
#include "localportal/tables/hosts.h"
#include "localportal/tables/tables.h"
#include "net/session_service.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/lobby_on_stage.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/api/game/lobby.rpc.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/shared_data.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"
#include "tables/service/plays.h"

using namespace stage::literals;

namespace {

constexpr double SecondsToCompany = 10;

struct TableGames : portal::LobbyStory, testing::WithParamInterface<std::string> {
  TableGames() { stage.Device().Settings["remote-values"] = Web.Address() + "/remote_values.json"; }
  void SetUp() override {
    const auto& game = GetParam();
    ASSERT_TRUE(localportal::GameKind::Named(game))
        << "No file in localportal/tables says Hosts<…> tables(\"" << game << "\", …)";
    ASSERT_TRUE(tables::States::All().contains(game)) << "Its record lacks Plays<State> plays(\"" << game << "\")";
    ASSERT_NE(portal::LinkToGame(game), game) << "content/packed/games/" << game << ".json is missing or unreadable";
  }
  const tables::GameRecord& Game() { return *tables::GameRecord::Find(GetParam()); }
  bool CanTouch(const std::string& control) { return std::ranges::count(stage.Touchable(), control) > 0; }
  void ReadRules() {
    stage.Click("BTN_Tutorial");
    stage.RunUntil([&] { return stage.IsOpen(Game().TutorialScene); });
    stage.Run(0.8_s);
    for (int page = 1; page < 12; ++page) {
      stage.Shot("rules " + std::to_string(page));
      if (!CanTouch("BTN_Next")) break;  // the lobby below has buttons of that name
      stage.Click("BTN_Next");
      stage.Run(0.6_s);
    }
    stage.Click("BTN_Rules");
    stage.Run(0.6_s);
    stage.Shot("rules");
    stage.Click("BTN_Close");
    stage.RunUntil([&] { return !stage.IsOpen(Game().TutorialScene); });
    stage.Run(0.5_s);
  }
};

struct MoreGames : portal::LobbyStory {
  bool IsAtRummy() {
    return stage.IsOpen(tables::GameRecord::Find("rummy")->Scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene);
  }
  void SitDownAtRummy() {
    stage.Portal().Get<localportal::Residents>().Wake();
    EnterLobbyOf("rummy");
    stage.Click("BTN_Play");
    stage.RunUntil([&] { return IsAtRummy(); });
    stage.Run(1_s);
  }
  bool CanTouch(const std::string& control) { return std::ranges::count(stage.Touchable(), control) > 0; }
};

}  // namespace

TEST_P(TableGames, AreReachedPlayedAndLeft) {
  stage.Portal().Get<localportal::Residents>().Wake();
  EnterLobbyOf(Game().Id, "de");  // whose words are the longest
  stage.Shot("lobby");
  if (CanTouch("BTN_Turn")) {
    stage.Click("BTN_Turn");
    stage.Run(0.5_s);
    stage.Shot("turned");
  }
  if (!Game().TutorialScene.empty()) ReadRules();

  const double asked = stage.Loop().RealTime();
  stage.Click("BTN_Play");
  stage.RunUntil(
      [&] { return stage.IsOpen(Game().Scene) && stage.Get<tables::GroupService>().currentGroup.members_size() > 1; });
  EXPECT_LT(stage.Loop().RealTime() - asked, SecondsToCompany);
  stage.Run(5_s);
  stage.Shot("table");
  if (CanTouch("BTN_Chat")) {
    stage.Click("BTN_Chat");
    stage.Run(1_s);
    stage.Shot("beside the chat");
    stage.Click("BTN_HideChat");
    stage.Run(0.5_s);
  }

  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(Game().Scene); });
  stage.Run(1_s);
  stage.Click("BTN_HOME");
  stage.RunUntil([&] { return !stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::LobbyScene));
}

TEST_P(TableGames, CanBeWatched) {
  stage.Portal().Get<localportal::Residents>().Wake();
  EnterLobbyOf(Game().Id);
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Click("BTN_Room");  // the last is for dear stakes
  stage.Run(1_s);
  if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
  stage.RunUntil([&] { return stage.Find("BTN_Watch"); });
  stage.Run(0.5_s);
  stage.Shot("room");
  stage.Click("BTN_Watch");
  stage.RunUntil([&] { return stage.IsOpen(Game().Scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene); });
  for (int seconds = 0; seconds < 15 && stage.IsOpen(Game().Scene); ++seconds) stage.Run(1_s);
  stage.Shot("watching");
  if (!stage.IsOpen(Game().Scene)) return;  // a short match is over, and there is nothing left to watch
  // Nobody asks: it leaves nobody in the lurch. The scores cover the way home and have one of their own.
  stage.Click(CanTouch("BTN_LeaveMatch") ? "BTN_LeaveMatch" : "BTN_Home");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(Game().Scene); });
}

// From the home lobby, for whoever knows no link.
TEST_F(MoreGames, LeadToEveryTableThatIsBuilt) {
  Enter();
  stage.Scenes().Window().resize(3600, 1080);  // so that all tiles are seen at once
  const auto showOthers = [&] {
    stage.Run(2.2_s);  // so long the lobby takes no second tap
    stage.Click(OthersTile());
    stage.Run(2.2_s);
  };
  showOthers();
  std::set<std::string> reached;
  std::vector<std::string> names;
  for (const auto* tile : Tiles()) names.push_back(tile->Data().Name.toStdString());
  for (const auto& name : names) {
    const auto tiles = Tiles();
    const auto tile = std::ranges::find(tiles, name, [](auto* one) { return one->Data().Name.toStdString(); });
    ASSERT_NE(tile, tiles.end()) << name;
    const auto* game = tables::GameRecord::Find((*tile)->Data().GameType);
    if (!game) continue;
    const std::string scene = game->HasLobby ? core::SceneUtils::LobbiesScene : game->Scene;
    stage.Click(name);
    stage.RunUntil([&] { return stage.IsOpen(scene); });
    stage.Run(2_s);
    EXPECT_EQ(stage.Get<tables::SharedData>().Game(), game);
    reached.insert(game->Id);
    stage.Click(game->HasLobby ? "BTN_HOME" : "BTN_Home");
    stage.RunUntil([&] { return !stage.IsOpen(scene); });
    stage.Run(1_s);
    if (Tiles().size() < names.size()) showOthers();
  }
  for (const auto& game : tables::GameRecord::All()) EXPECT_TRUE(reached.contains(game.Id)) << game.Id;
}

// Some games have rooms that are but one table each.
TEST_F(MoreGames, ARoomWithoutAListOfTablesTakesThePlayerToASeat) {
  stage.Portal().Get<localportal::Residents>().Wake();
  EnterLobbyOf("jogodobicho");
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Click("BTN_Room");
  stage.RunUntil([&] { return stage.IsOpen("BichoScene") && !stage.IsOpen(core::SceneUtils::LobbiesScene); });
  const auto& meta = stage.Get<tables::GroupService>().currentGroup.meta();
  EXPECT_EQ(meta.at("@room_id") + " " + meta.at("game_metakey_selected_bet"), "jogodobicho:millionaires 5000");
  stage.Get<tables::ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.Find("BTN_CloseRooms") != nullptr; });
}

// Joker poker has no lobby: the player sits alone, and what lies there waits for them.
TEST_F(MoreGames, ATableOfOnesOwnWaitsUntilThePlayerComesAgain) {
  const std::string scene = tables::GameRecord::Find("jokerpoker")->Scene;
  const auto open = [&] {
    Enter(portal::LinkToGame("jokerpoker"));
    stage.RunUntil([&] { return stage.IsOpen(scene) && CanTouch("BTN_Act"); });
    stage.Run(1_s);
    return stage.Get<tables::GroupService>().currentGroupId;
  };
  const auto table = open();
  stage.Click("BTN_Act");
  stage.Run(2_s);
  stage.Shot("dealt");
  EXPECT_TRUE(CanTouch("CARD_0"));
  stage.Click("BTN_Home");  // without a question: nothing is lost
  stage.RunUntil([&] { return !stage.IsOpen(scene); });
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::LobbyScene));
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::LobbiesScene));
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroupId, "");
  EXPECT_EQ(open(), table);
  EXPECT_TRUE(CanTouch("CARD_0"));
}

TEST_F(MoreGames, OfferASeatBackAtHomeAfterARestart) {
  SitDownAtRummy();
  const auto table = stage.Get<tables::GroupService>().currentGroup.id();

  // Before anything else, also if the portal takes its time to tell whether it is still there.
  Offer({"1-lobby", "2-popups", "3-bonuses"});
  stage.Portal().Switches().Delay(rpc::Grouping::Locate::Path, 6);
  Enter({}, "de");
  stage.RunUntil([&] { return stage.Get<shell::SceneManagement>().OpenModulesCount() > 0; });
  stage.Run(0.6_s);
  stage.Shot("your seat");
  ASSERT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Portal().Switches().Clear();
  // Nobody begins a match there any more; those that run are played to their end.
  stage.Get<content::RemoteService>().SaveConfig(
      R"({"disabled_games": [{"game_type": "Rummy", "internal_id": "rummy"}]})");
  stage.Click("BTN_Success");
  stage.RunUntil([&] { return IsAtRummy(); });
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroup.id(), table);
  stage.Run(1_s);
  stage.Click("BTN_Home");
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(3_s);
  stage.Shot("left");
  EXPECT_FALSE(stage.IsOpen(tables::GameRecord::Find("rummy")->Scene));
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::LobbiesScene)) << "its lobby is closed";
}

TEST_F(MoreGames, TellAtHomeHowTheMatchEndedThatOneWasTornFrom) {
  SitDownAtRummy();
  auto& tables = stage.Portal().Get<localportal::Tables>();
  const auto id = stage.Get<tables::GroupService>().currentGroup.id();
  stage.RunUntil([&] { return tables.Find(id)->At() == localportal::Table::Stage::Playing; });
  stage.Run(2_s);
  stage.Restart();
  tables.Find(id)->Close("it was played to its end");
  for (const bool isFirst : {true, false}) {
    Enter({}, "de");
    stage.Shot(isFirst ? "over meanwhile" : "known already");
    EXPECT_EQ(bool(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY"))), isFirst);
    stage.Run(2_s);  // until that is kept
  }
}

// A link or a tile may lead past its lobby, which would have asked.
TEST_F(MoreGames, BichoWithoutItsLobbyAsksAboutAnOldSeat) {
  SitDownAtRummy();
  const auto me = stage.Get<net::SessionService>().UserId();
  const auto old = stage.Get<tables::GroupService>().currentGroup.id();
  const auto hasSeat = [&] {
    const auto* table = stage.Portal().Get<localportal::Tables>().Of(me);
    return table && table->Id() == old;
  };
  const auto answer = [&](const char* button) {
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 20_s));
    stage.Run(0.6_s);
    stage.Shot("the old seat");
    stage.Click(button);
    stage.Run(3_s);
  };
  Enter();
  answer("BTN_Decline");  // not now
  const std::string scene = tables::GameRecord::Find("jogodobicho")->Scene;
  Build("jogodobicho").scene_name = scene;
  for (const bool goes : {false, true}) {
    ASSERT_TRUE(hasSeat());
    stage.Get<portal::OperationsConsumer>().ConsumeOperation(
        portal::OperationToOpen(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO, "jogodobicho"));
    answer(goes ? "BTN_Success" : "BTN_Decline");
    stage.Shot(goes ? "at the new table" : "back");
    EXPECT_EQ(stage.IsOpen(scene), goes);
    if (goes) break;
    stage.Click("BTN_HOME");
    ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen(core::SceneUtils::LobbiesScene); }));
    stage.Run(3_s);
  }
  EXPECT_FALSE(hasSeat());
}

// Signing up starts the app anew, and the match goes on.
TEST_F(MoreGames, AGuestWhoSignsUpAtATableComesBackToTheSeat) {
  SitDownAtRummy();
  const auto me = stage.Get<net::SessionService>().UserId();
  const auto table = stage.Get<tables::GroupService>().currentGroup.id();
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::GuestToUserScene);
  stage.Run(1_s);
  stage.Click("TGL_Terms");
  stage.Click("BTN_Register");
  stage.Run(1_s);
  for (const auto& [field, text] : {std::pair("Username", "ana2024"), {"Password", "Secreto1"}, {"Email", "ana@x.com"}})
    stage.Type(std::string("INP_") + field, text);
  stage.Click("BTN_Register");
  ASSERT_TRUE(stage.RunUntil([&] { return !IsAtRummy(); }, 20_s));
  EXPECT_EQ(stage.Portal().Get<localportal::Tables>().Of(me)->Id(), table);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 30_s));
  stage.Run(0.6_s);
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return IsAtRummy(); }, 30_s));
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroup.id(), table);
  stage.Run(3_s);
  stage.Shot("back at the table");
  EXPECT_FALSE(stage.IsOpen("RewardScene")) << "the gift for signing up would lie over the turn";
}

// The portal takes the call and never answers.
TEST_F(MoreGames, AreLeftWhileATableIsLookedForInVain) {
  EnterLobbyOf("rummy");
  stage.Portal().Switches().Silence(rpc::Lobby::ListGroups::Path);
  stage.Click("BTN_Play");
  stage.Run(20_s);
  stage.Shot("no answer");
  stage.Click("BTN_HOME");
  stage.RunUntil([&] { return !stage.IsOpen(core::SceneUtils::LobbiesScene); });
}

TEST_F(MoreGames, AreLeftWhileASeatIsTaken) {
  EnterLobbyOf("jogodobicho");
  stage.Portal().Switches().Delay(rpc::Grouping::Join::Path, 0.1);
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return !stage.Portal().ArrivalsOf<rpc::Grouping::Join>().empty(); });
  stage.Click("BTN_HOME");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(tables::GameRecord::Find("jogodobicho")->Scene)) << "it would lie over the home lobby";
}

TEST_F(MoreGames, ARoomIsLeftWhileATableIsLookedFor) {
  EnterLobbyOf("roulette");
  stage.Portal().Switches().Delay(rpc::Lobby::Matchmaking::Path, 0.1);
  stage.Click("BTN_Autoplay");
  stage.Click("BTN_HOME");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen(tables::GameRecord::Find("roulette")->Scene));
}

TEST_F(MoreGames, ATableOfOnesOwnIsLeftWhileItIsLookedFor) {
  stage.Portal().Switches().Delay(rpc::Grouping::Presets::Path, 3);
  Enter(portal::LinkToGame("jokerpoker"));
  const auto& calls = stage.Portal();
  stage.RunUntil([&] { return !calls.ArrivalsOf<rpc::Grouping::Presets>().empty(); });
  stage.Run(2.4_s);
  stage.Click("BTN_Home");  // the answer comes while it closes
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen(tables::GameRecord::Find("jokerpoker")->Scene));
  EXPECT_TRUE(calls.ArrivalsOf<rpc::Grouping::Join>().empty());
}

// They are still seen until the home lobby has come.
TEST_F(MoreGames, TakeNoTouchOnceTheyClose) {
  EnterLobbyOf("rummy");
  stage.Find("BTN_Play")->forceActiveFocus();
  for (const auto key : {Qt::Key_Escape, Qt::Key_Return, Qt::Key_Escape}) stage.Press(key);
  bool couldPlay = false;
  stage.RunUntil([&] {
    couldPlay |= CanTouch("BTN_Play");
    return !stage.IsOpen(core::SceneUtils::LobbiesScene);
  });
  EXPECT_FALSE(couldPlay);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Lobby::ListGroups>().empty());
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "nobody wishes to quit";
}

static std::vector<std::string> GamesWithMatches() {
  std::vector<std::string> games;
  for (const auto& game : tables::GameRecord::All())
    if (!game.Seatings.empty() && game.ClosesTables) games.push_back(game.Id);
  return games;
}
INSTANTIATE_TEST_SUITE_P(App, TableGames, testing::ValuesIn(GamesWithMatches()),
                         [](const auto& game) { return game.param; });
