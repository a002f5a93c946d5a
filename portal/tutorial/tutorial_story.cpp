#include <gmock/gmock.h>

#include "content/remote_service.h"
#include "content/tutorial_controller.h"
#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_on_stage.h"
#include "portal/tutorial/ftue_events.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using core::SceneUtils;

namespace {

struct Tutorial : portal::LobbyStory {
  // A newcomer whom the welcome bonus leads on.
  void Welcome() {
    struct Due : content::TutorialController {
      bool HasToShowTutorial() const override { return true; }
    };
    stage.App().Put<content::TutorialController>(std::make_unique<Due>());
    Send(portal::OnDailyBonusCollected{.WelcomeBonus = true});
    stage.Run(1_s);
  }
  void Open(const std::string& scene) {
    stage.Get<core::INavigationService>().LoadScene(scene);
    stage.Run(1_s);
  }
  int Remembered(const std::string& key) { return stage.Get<core::PlayerPrefService>().GetInt(key, -1); }
  void ShotInBothLanguages(const std::string& name) {
    stage.Shot(name);
    stage.Get<shell::MobileLocalization>().SetLanguage("de");
    stage.Run(0.1_s);
    stage.Shot(name + " German");
    stage.Get<shell::MobileLocalization>().SetLanguage("es");
    stage.Run(1_s);  // the tiles come in anew
  }
};

}  // namespace

TEST_F(Tutorial, LeadsToTheFirstGameAndNeverReturns) {
  Enter();
  stage.Get<content::RemoteService>().SaveABTestData("{}");
  Build("Ballomar");
  Welcome();
  ASSERT_TRUE(stage.IsOpen(SceneUtils::FTUESelectFirstGameScene));
  EXPECT_TRUE(stage.Shows("¡Elige tu primer juego!"));
  EXPECT_EQ(Remembered("FTUE_SELECT_FIRST_GAME"), 0);
  ShotInBothLanguages("first game");

  // In another lobby there is nothing to point at.
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  EXPECT_FALSE(stage.Shows("¡Elige tu primer juego!"));
  stage.Shot("another lobby");
  stage.Click("BTN_HOME");
  stage.Run(2.1_s);
  EXPECT_TRUE(stage.Shows("¡Elige tu primer juego!"));

  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::FTUESelectFirstGameScene));
  EXPECT_EQ(Remembered("FTUE_SELECT_FIRST_GAME"), 1);
  TheLobby().CloseCurrentGame();
  stage.Run(2_s);
  Welcome();
  EXPECT_FALSE(stage.IsOpen(SceneUtils::FTUESelectFirstGameScene));

  Enter();
  Welcome();
  EXPECT_FALSE(stage.IsOpen(SceneUtils::FTUESelectFirstGameScene)) << "after a restart";
}

TEST_F(Tutorial, ShowsTheOneGameOfATest) {
  Enter();
  stage.Get<content::RemoteService>().SaveABTestData(
      R"({"enabled_tests": [{"id": "SELECT_FIRST_GAME", "config": {"gameToShow": "1", "text": "FTUE_SELECT_FIRST_GAME"}},
                            {"id": "SELECT_FIRST_GAME", "config": {"gameToShow": "0", "text": "LOBBY_BINGO_NOTE"}}]})");
  Welcome();
  EXPECT_TRUE(stage.Shows("90 bolas y siempre en compañía"));
  stage.Shot("one game");
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  EXPECT_FALSE(TheLobby().CurrentLobby()) << "it lies in the dark";
  stage.Click("BTN_SkipTutorial");
  stage.Run(1_s);
  EXPECT_EQ(Remembered("FTUE_SELECT_FIRST_GAME"), 1);
  stage.Click(OthersTile());
  EXPECT_TRUE(TheLobby().CurrentLobby());
}

TEST_F(Tutorial, GoesOnWhenThePlayerDoesWhatItShows) {
  Enter();
  Send(portal::OnPresenceEnableEvent{true});
  Open(SceneUtils::FTUEFriendsScene);
  ShotInBothLanguages("friends");
  Send(portal::OnRecentlyPlayedWithOpened{});  // that is for later
  EXPECT_TRUE(stage.Shows("Juntos es más divertido. Aquí están tus amigos."));
  Send(portal::OnFriendsActivityOpened{});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Añade amigos y únete a sus mesas."));
  stage.Run(4.1_s);
  Send(portal::OnRecentlyPlayedWithOpened{});
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::FTUEFriendsScene));
  EXPECT_EQ(Remembered("FTUE_FRIENDS"), 1);

  Open(SceneUtils::FTUEHourlyBonusScene);
  ShotInBothLanguages("hourly bonus");
  Send(portal::OnHUDButtonTouched{"SETTINGS"});
  EXPECT_TRUE(stage.Shows("En la tienda te esperan fichas gratis."));
  Send(portal::OnHUDButtonTouched{"BUY"});
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("En la tienda te esperan fichas gratis."));
  stage.Get<core::INavigationService>().UnloadScene(SceneUtils::FTUEHourlyBonusScene);

  for (const char* scene : {SceneUtils::FTUEAvatarScene, SceneUtils::FTUELeaderboardsScene}) {
    Open(scene);
    ShotInBothLanguages(scene);
    stage.Click("BTN_SkipTutorial");
    stage.Run(1_s);
    EXPECT_FALSE(stage.IsOpen(scene));
  }
}
