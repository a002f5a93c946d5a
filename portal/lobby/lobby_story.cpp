#include <gmock/gmock.h>

#include <QtGui/QMouseEvent>
#include <filesystem>
#include <fstream>

#include "content/assets_content_manager.h"
#include "content/remote_service.h"
#include "engine/system.h"
#include "localportal/accounts/accounts.h"
#include "localportal/content/bundle_store.h"
#include "login/director/mobile_director.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/fixed_lobby.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "shell/scene_management.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using testing::ElementsAre;
using testing::SizeIs;

namespace {

struct Lobby : portal::LobbyStory {
  void AtRestart() override {
    for (const auto& game : Built) Build(game);
  }
  size_t Others() { return size_t(stage.Get<portal::FixedLobby>().Others().set_size()); }
  // A finger that comes down on a tile, moves to the right and goes up again.
  void Touch(const std::string& control, double seconds, double distance) {
    auto* tile = stage.Find(control);
    const QPointF from = tile->mapToScene(QPointF(tile->width() / 2, tile->height() / 2));
    const QPointF step = tile->mapToScene(QPointF(tile->width() / 2 + distance, tile->height() / 2)) - from;
    const auto send = [&](QEvent::Type type, QPointF at, Qt::MouseButtons buttons) {
      QMouseEvent event(type, at, stage.Scenes().Window().mapToGlobal(at), Qt::LeftButton, buttons, Qt::NoModifier);
      QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
    };
    send(QEvent::MouseButtonPress, from, Qt::LeftButton);
    for (int i = 1; i <= 4; ++i) {
      stage.Run({seconds / 4});
      send(QEvent::MouseMove, from + step * i / 4, Qt::LeftButton);
    }
    send(QEvent::MouseButtonRelease, from + step, Qt::NoButton);
    stage.Run(0.1_s);
  }
  // What was downloaded is there, but is no bundle any more.
  void SpoilContent() {
    for (const auto& file : std::filesystem::recursive_directory_iterator(stage.App().Options().DataFolder))
      if (file.is_regular_file() && file.path().string().find("lucky_fair") != std::string::npos)
        std::ofstream(file.path(), std::ios::trunc) << "spoilt";
  }
  std::vector<std::string> Built;  // by their internal ids
};

}  // namespace

TEST_F(Lobby, OpensOnTwoLargeTilesThatTakeTaps) {
  Enter();
  stage.Shot("lobby");
  EXPECT_THAT(Tiles(), SizeIs(2));
  stage.Click(BingoTile());
  stage.Run(0.5_s);
  stage.Shot("not built");
  EXPECT_TRUE(stage.Shows("Todavía estamos montando las mesas."));
  stage.Click("BTN_Success");
  stage.Run(2_s);
  stage.Click(OthersTile());
  stage.Run(1_s);
  stage.Shot("others");
  EXPECT_THAT(Tiles(), SizeIs(Others()));
}

TEST_F(Lobby, HasItsTilesWhateverLiveOpsOffers) {
  Offer({});
  Enter();
  EXPECT_THAT(Tiles(), SizeIs(2));
}

TEST_F(Lobby, OpensTheOtherGamesAtOnceUnlessAnOperatorHasClosedThem) {
  Built = {"rummy", "tute"};
  Enter();
  stage.Get<content::RemoteService>().SaveConfig(
      R"({"disabled_games": [{"game_type": "Tute", "internal_id": "tute"}], "enabled_games": [], "whitelist": []})");
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  stage.Shot("tute is closed");
  stage.Click(Tile("/Tute.png"));
  stage.Run(2.1_s);
  EXPECT_FALSE(TheLobby().CurrentGame());
  TheLobby().OpenGameType(portal::liveops_api::GAME_TYPE_TUTE, "tute");  // as a link does
  stage.Run(1_s);
  EXPECT_FALSE(TheLobby().CurrentGame());
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Click(Tile("/Rummy.png"));
  stage.RunUntil([&] { return IsGameOpen(); });
}

// A newcomer is led through the first spins on one machine; from then on the tile shows them all.
TEST_F(Lobby, LetsThePlayerChooseASlotMachineFromTheSecondVisitOn) {
  Built = {"13", "-1"};
  Enter();
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  for (const char* machine : {"13", "-1"}) {
    stage.Click("CATEGORY_SLOTS");
    ASSERT_TRUE(stage.RunUntil([&] { return IsGameOpen(); }));
    EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), machine);
    stage.Run(2_s);
    TheLobby().CloseCurrentGame();
    stage.Run(2_s);
  }
}

// In German and on a tablet.
TEST_F(Lobby, FitsLongerWordsAndOtherScreens) {
  Enter(portal::LinkToGame("games"), "de");
  stage.Run(1_s);
  stage.Shot("all games");
  Enter({}, "de");
  stage.Shot("lobby");
  stage.Click(OthersTile());
  stage.Run(1_s);
  stage.Shot("others");
  stage.Scenes().Window().resize(1600, 1200);
  stage.Run(0.5_s);
  stage.Shot("others on a tablet");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.Shot("tablet");
  stage.Scenes().Window().resize(2340, 1080);
  stage.Run(0.5_s);
  stage.Shot("long phone");
  EXPECT_TRUE(stage.Shows("Mehr Spiele"));
}

TEST_F(Lobby, OpensAGameOnceItsContentHasCome) {
  Enter();
  Build("Ballomar", {"lucky_fair"});
  Web.Slow(stage.Portal().Get<localportal::BundleStore>().AddressOf("lucky_fair"), 200'000);
  stage.Click(BingoTile());
  stage.Run(0.2_s);
  EXPECT_FALSE(TheLobby().IsLoading());  // it is still on its way
  stage.Run(0.8_s);
  stage.Shot("download");
  stage.RunUntil([&] { return TheLobby().IsLoading(); });
  stage.Run(0.7_s);
  stage.Shot("curtain");
  stage.RunUntil([&] { return IsGameOpen(); });
  Send(portal::OnGameReady{portal::GameIds::Bingo});
  stage.Run(1_s);
  stage.Shot("game");
  EXPECT_EQ(stage.Find(BingoTile()), nullptr);
  EXPECT_TRUE(stage.Get<engine::Bundles>().IsOpen("lucky_fair"));

  bool isClosed = false;
  TheLobby().CloseCurrentGame([&] { isClosed = true; });
  Send(portal::OnGameExited{portal::GameIds::Bingo});
  stage.Run(1.5_s);
  stage.Shot("back");
  EXPECT_TRUE(isClosed);
  EXPECT_FALSE(IsGameOpen());
  EXPECT_NE(stage.Find(BingoTile()), nullptr);
  EXPECT_FALSE(stage.Get<engine::Bundles>().IsOpen("lucky_fair"));
}

TEST_F(Lobby, ShowsWhatAnotherWindowHasWonMeanwhile) {
  Enter();
  const auto user = std::stoll(stage.Get<net::SessionService>().UserId());
  const auto chips = stage.Portal().Get<localportal::Accounts>().Pay(user, 500);
  stage.Get<engine::System>().TellFocus(false);
  stage.Get<engine::System>().TellFocus(true);
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, chips);
  EXPECT_TRUE(stage.Shows("10.500"));
}

TEST_F(Lobby, ShowsThePlayerOnTheMarketplacesTile) {
  Enter();
  const auto operation = std::make_shared<portal::liveops_api::Operation>();
  google::protobuf::TextFormat::ParseFromString(R"(show_lobby { custom_lobby { game_type: GAME_TYPE_OTHERS
      set { small_asset_url: "/art/dress.png" op { open_game { game { game_type: GAME_TYPE_BAZAAR } } } }
      set { small_asset_url: "/art/rummy.png" op { open_game { game { game_type: GAME_TYPE_RUMMY } } } } } })",
                                                operation.get());
  TheLobby().GoToCustomLobby(operation);
  stage.RunUntil([&] { return TheLobby().CurrentLobby() != nullptr; });
  stage.Run(2_s);
  stage.Shot("marketplace");
  const auto hasAvatar = [](auto* tile) { return !tile->property("avatar").toString().isEmpty(); };
  EXPECT_EQ(std::ranges::count_if(Tiles(), hasAvatar), 1);
}

TEST_F(Lobby, OpensOneGameAtATime) {
  Enter();
  Build("Ballomar");
  Build("rummy");
  stage.Click(BingoTile());
  stage.Click(OthersTile());
  TheLobby().OpenGame(portal::OperationToOpen(portal::liveops_api::GAME_TYPE_RUMMY, "rummy")->open_game());
  stage.Run(3_s);
  EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), "Ballomar");
  EXPECT_EQ(TheLobby().CurrentLobby(), nullptr);
}

// A game that is left before it was ready keeps no other closed.
TEST_F(Lobby, OpensAnotherGameAfterOneThatWasLeftAtOnce) {
  Enter();
  Build("Ballomar");
  Build("rummy");
  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(0.2_s);
  TheLobby().CloseCurrentGame();
  const auto rummy = portal::OperationToOpen(portal::liveops_api::GAME_TYPE_RUMMY, "rummy");
  TheLobby().OpenGame(rummy->open_game());  // asked for while the first one goes
  stage.Run(3_s);
  ASSERT_TRUE(TheLobby().CurrentGame());
  EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), "rummy");
  EXPECT_TRUE(IsGameOpen());
  EXPECT_FALSE(TheLobby().IsLoading());
}

// A popup or a link leads from one game to another.
TEST_F(Lobby, ClosesAGameBeforeTheNext) {
  Enter();
  Build("Ballomar");
  Build("rummy");
  OpenBingo();
  stage.Run(2_s);
  TheLobby().OpenGameType(portal::liveops_api::GAME_TYPE_RUMMY, "rummy");
  stage.Run(4_s);
  ASSERT_TRUE(TheLobby().CurrentGame());
  EXPECT_EQ(TheLobby().CurrentGame()->game().internal_id(), "rummy");
  const auto scenes = stage.Scenes().Loaded();
  EXPECT_EQ(std::count_if(scenes.begin(), scenes.end(), [](auto* one) { return one->Name() == "ProbeScene"; }), 1);
}

// The way back to the two large tiles is not over yet when the player has chosen already.
TEST_F(Lobby, GoesOnAfterAGameThatWasChosenWhileTheTilesCameIn) {
  Enter();
  Build("Ballomar");
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  TheLobby().GoBack();
  stage.RunUntil([&] { return Tiles().size() == 2; });
  TheLobby().OpenGameType(portal::liveops_api::GAME_TYPE_BINGO, "Ballomar");
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(1_s);
  TheLobby().CloseCurrentGame();
  stage.Run(2_s);
  stage.Click(OthersTile());
  stage.Run(1_s);
  EXPECT_THAT(Tiles(), SizeIs(Others()));
}

// Behind its curtain, and once its screen has come.
TEST_F(Lobby, HasItsTopBarAgainAfterAGameThatWasLeftBeforeItWasReady) {
  Enter();
  Build("Ballomar");
  for (const bool hasCome : {false, true}) {
    stage.Click(BingoTile());
    stage.RunUntil([&] { return hasCome ? IsGameOpen() : TheLobby().IsLoading(); });
    stage.Run(0.3_s);
    TheLobby().CloseCurrentGame();
    stage.Run(2_s);
    EXPECT_TRUE(stage.Find("BTN_SETTINGS")) << hasCome;
    EXPECT_FALSE(IsGameOpen());
  }
}

TEST_F(Lobby, TellsATapFromAScrollAndFromAHandThatRests) {
  Enter();
  Build("Ballomar");
  struct Case {
    double Seconds, Distance;
    bool IsTap;
  };
  for (const auto& touch : {Case{0.6, 0, false}, Case{0.2, 70, false}, Case{0.2, 500, false}, Case{0.4, 40, true}}) {
    Touch(BingoTile(), touch.Seconds, touch.Distance);
    EXPECT_EQ(TheLobby().IsLoading(), touch.IsTap) << touch.Seconds << " s, " << touch.Distance;
  }
}

TEST_F(Lobby, LeadsBackAndAsksBeforeItQuits) {
  Enter();
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  EXPECT_THAT(Tiles(), SizeIs(Others()));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_THAT(Tiles(), SizeIs(2));
  EXPECT_FALSE(stage.Shows("¿Ya te vas?"));

  stage.Press(Qt::Key_Escape);
  stage.Run(0.4_s);
  EXPECT_TRUE(stage.Shows("¿Ya te vas?"));
  stage.Press(Qt::Key_Escape);  // a second time: no, they stay
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_EQ(stage.Get<engine::System>().QuitCode(), std::nullopt);

  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<engine::System>().QuitCode(), 0);
}

TEST_F(Lobby, LeavesTheBackKeyToWhatIsOpenAboveIt) {
  Enter();
  stage.Click("BTN_PROFILE");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¡Abrimos pronto!"));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_FALSE(stage.Shows("¿Ya te vas?"));
}

TEST_F(Lobby, ComesBackWhenAGamesContentCannotBeOpened) {
  Enter();
  Build("Ballomar", {"lucky_fair"});
  auto& games = stage.Get<content::AssetsContentManager>();
  games.GetAsync({"lucky_fair"}, {});
  stage.RunUntil([&] { return games.IsFileAvailable("lucky_fair"); });
  SpoilContent();

  stage.Click(BingoTile());
  stage.Run(2_s);
  stage.Shot("spoilt");
  EXPECT_TRUE(stage.Shows("El juego no ha querido abrirse."));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_NE(stage.Find(BingoTile()), nullptr);
  EXPECT_FALSE(TheLobby().CurrentGame());
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.Run(2_s);
  EXPECT_TRUE(IsGameOpen());
}

TEST_F(Lobby, FollowsALinkToAllGamesAndToOne) {
  Enter(portal::LinkToGame("games"));
  stage.Run(1_s);
  stage.Shot("all games");
  EXPECT_THAT(Tiles(), SizeIs(16));  // roulette stands beside the others as well

  Enter(portal::LinkToGame("rummy"));
  stage.Run(1_s);
  stage.Shot("rummy");
  EXPECT_TRUE(stage.Shows("Rummy"));
  EXPECT_TRUE(stage.Shows("Todavía estamos montando las mesas."));
  EXPECT_FALSE(stage.IsOpen("LoadingScene"));
}

TEST_F(Lobby, FollowsALinkToTheMarketplace) {
  Enter("x://?deep_link_value=veltrajuegos://link?open=bazar");
  stage.RunUntil([&] { return stage.Get<shell::SceneManagement>().OpenModulesCount() == 1; });
  stage.Run(1_s);
  stage.Shot("marketplace");
}

TEST_F(Lobby, StandsOpenAfterALinkToAGameThatThereIsNot) {
  Enter("x://?deep_link_value=veltrajuegos://link?play=Solitaire&subGame=klondike");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("LoadingScene"));
  EXPECT_TRUE(stage.Shows("No hemos encontrado ese juego."));
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  stage.Click(OthersTile());
  stage.Run(1_s);
  EXPECT_THAT(Tiles(), SizeIs(Others()));
}

TEST_F(Lobby, StandsOpenAfterADownloadThatFailed) {
  Enter();
  Build("rummy", {"lucky_fair"});
  Web.Fail(stage.Portal().Get<localportal::BundleStore>().AddressOf("lucky_fair"), 404, 99);
  Send(telemetry::DeepLinkEvents::OnInternalDeepLink{"veltrajuegos://link?play=Rummy&subGame=rummy"});
  stage.RunUntil([&] { return stage.IsOpen("LoadingScene"); });
  stage.RunUntil([&] { return !stage.IsOpen("LoadingScene"); });
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("El juego no ha llegado entero."));
  EXPECT_FALSE(TheLobby().CurrentGame());
}

TEST_F(Lobby, ShowsItsPopupsOneAfterTheOther) {
  Offer({"1-lobby", "2-popups"}, "show_popup { title: 'The next one' buttons { text: 'OK' } }");
  Enter();
  EXPECT_FALSE(stage.IsOpen("RewardScene"));  // the player sees first where they are
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });
  stage.Run(0.5_s);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Shot("rummy");
  EXPECT_FALSE(stage.Shows("The next one"));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Todavía estamos montando las mesas."));  // before the next one
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));
  stage.Click("BTN_Success");
  stage.Run(0.8_s);
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));  // a finger may still be on its way
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("The next one"));
  stage.Click("BTN_Success");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));
}

TEST_F(Lobby, ShowsItsPopupsWhenThePlayerHasReadWhatIsOpen) {
  Offer({"1-lobby", "2-popups", "3-bonuses"});
  for (const char* link : {"", "rummy"}) {
    Enter(*link ? portal::LinkToGame(link) : "");
    if (!*link) stage.Click("BTN_PROFILE");
    stage.Run(5_s);
    EXPECT_FALSE(stage.IsOpen("RewardScene")) << link;
    stage.Click("BTN_Success");
    stage.Run(4_s);
    EXPECT_TRUE(stage.IsOpen("RewardScene")) << link;
    EXPECT_FALSE(stage.IsOpen("DailyBonusScene")) << link;
  }
}

TEST_F(Lobby, HoldsItsPopupsWhileTheyPlay) {
  Offer({"1-lobby", "2-popups", "3-bonuses"});
  Enter();
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  Send(portal::OnGameReady{portal::GameIds::Bingo});
  TheLobby().CloseCurrentGame();
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  stage.RunUntil([&] { return stage.IsOpen("RewardScene"); });
}

TEST_F(Lobby, LeadsToTheSignInAfterSigningOut) {
  Enter();
  TheLobby().Logout(false);
  auto& signIn = stage.Get<login::MobileDirector>();
  stage.RunUntil([&] { return signIn.IsShown(); });
  stage.Run(1_s);
  stage.Shot("sign-in");
  EXPECT_FALSE(stage.IsOpen("LobbyScene"));
}
