// Many people click twice on everything.
#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

using DoubleClick = portal::LobbyStory;

TEST_F(DoubleClick, OpensAndClosesEachPanelOnce) {
  Enter();
  struct Panel {
    const char *Scene, *Opens, *Closes;
  };
  for (const auto& [scene, opens, closes] : {Panel{"SettingsScene", "BTN_SETTINGS", "BTN_Close"},
                                             {"RewardedVideoScene", "BTN_VIDEOADS", "BTN_Close"},
                                             {"RewardAdScene", "BTN_LOGIN", "BTN_ClosePopup"},
                                             {"TournamentsScene", "BTN_TournamentsScene", "BTN_BackButton"}}) {
    SCOPED_TRACE(scene);
    stage.DoubleClick(opens);
    stage.Run(1_s);
    EXPECT_TRUE(stage.IsOpen(scene));
    stage.Shot(scene);
    const size_t before = stage.Scenes().Loaded().size();
    stage.DoubleClick(closes);
    stage.Run(1_s);
    EXPECT_FALSE(stage.IsOpen(scene));
    EXPECT_EQ(stage.Scenes().Loaded().size(), before - 1) << "the second click has opened something";
  }
}

TEST_F(DoubleClick, OpensNoGameBelowAPopup) {
  Enter();
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.DoubleClick("BTN_Success");  // stay; the tile of the other games lies below
  stage.Run(1_s);
  EXPECT_FALSE(TheLobby().CurrentLobby());
}
