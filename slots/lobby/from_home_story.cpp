// From the tile at home to the machines, with all that has to be fetched.
#include "slots/slots_on_stage.h"

struct SlotsFromHome : slots::OnStage {};

TEST_F(SlotsFromHome, BeginAtAGuidedMachineAndAreListedFromThenOn) {
  Enter({}, "en");
  stage.Click(OthersTile());
  stage.Run(2.1_s);
  stage.Shot("home");
  stage.Click("CATEGORY_SLOTS");
  SitDown();
  EXPECT_EQ(game->property("guidedTo").toInt(), 1);
  stage.Shot("first visit");
  stage.Click("BTN_Home");
  stage.Run(1_s);
  stage.Shot("leaving");
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s));
  stage.Run(2.1_s);
  stage.Click("CATEGORY_SLOTS");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("TILE_0") != nullptr; }, 30_s));
  stage.Run(2_s);
  stage.Shot("second visit");
}
