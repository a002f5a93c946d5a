#include "portal/hud/purse.h"

#include "portal/rewards/test_purse.h"

STORY(Purse, KeepsWhatAGameOwesWhileAScreenAddsAPrize) {
  portal::TestPurse purse(stage);
  portal::Purse::Share game;
  game.Owe(500);
  stage.Get<portal::Purse>().Add(100);
  EXPECT_EQ(purse.ShownGain(), 100);
  game.PayOut();
  EXPECT_EQ(purse.ShownGain(), 600);
}
