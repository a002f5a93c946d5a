// Many people click twice on everything.
#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

using DoubleClick = portal::LobbyStory;

TEST_F(DoubleClick, OpensAndClosesEachPanelOnce) {
  Enter();
  constexpr std::pair<const char*, const char*> panels[] = {{"BTN_SETTINGS", core::SceneUtils::SettingsScene},
                                                            {"BTN_VIDEOADS", core::SceneUtils::RewardedVideoScene},
                                                            {"BTN_LOGIN", core::SceneUtils::RewardAdScene},
                                                            {"BTN_TournamentsScene", "TournamentsScene"}};
  for (const auto& [button, scene] : panels) {
    SCOPED_TRACE(button);
    stage.DoubleClick(button);
    stage.Run(1_s);
    EXPECT_TRUE(stage.IsOpen(scene));
    stage.Shot(scene);
    const size_t before = stage.Scenes().Loaded().size();
    stage.DoubleClick(stage.Find("BTN_Close") ? "BTN_Close" : "BTN_BackButton");
    stage.Run(1_s);
    EXPECT_FALSE(stage.IsOpen(scene));
    EXPECT_EQ(stage.Scenes().Loaded().size(), before - 1) << "the second click has opened something";
  }
}
