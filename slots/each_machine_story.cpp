// What each machine has of its own, from its reels to its bonus games.
#include "slots/slots_on_stage.h"
#include "slots/wins/slots_wheel_controller.h"

using namespace slots;

namespace {
struct EachMachine : OnStage {};
}  // namespace

TEST_F(EachMachine, LuckyFairShowsAllThatItHas) {
  Open();
  // More and less, turbo, a line alone, the paytable
  stage.Click("BetButtonUp");
  stage.Click("BetButtonUp");
  EXPECT_EQ(machine->Stake(), 400);
  stage.Click("BTN_Paytable");
  stage.Run(0.6_s);
  ShotInAnyWindow("paytable");
  stage.Click("BTN_Next");
  stage.Run(0.3_s);
  stage.Shot("lines");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.6_s);
  ASSERT_TRUE(stage.IsOpen("SlotsMobile")) << "only the paytable closes";
  EXPECT_FALSE(stage.Find("BTN_ClosePaytable"));

  Fate(LuckyFair, [](const Outcome& spin) { return spin.Slice >= 0; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return stage.IsOpen("SlotsWheelScene"); });
  stage.Run(1_s);
  ShotInAnyWindow("wheel");
  stage.Click("BTN_Spin");
  stage.Run(6_s);
  stage.Shot("what it brings");
  EXPECT_TRUE(IsPlaying());
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());

  Fate(LuckyFair, [](const Outcome& spin) { return CountOf(spin, 6) >= 5 && spin.Pays > 0 && !spin.FreeSpins; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool() && IsPlaying(); });
  stage.Run(1.2_s);
  stage.Shot("crowns");
  Rest();
  stage.Run(0.3_s);
  stage.Shot("line by line");

  Fate(LuckyFair, [](const Outcome& spin) { return spin.FreeSpins > 0 && CountIn(spin, 7, 3) == 2; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return std::ranges::any_of(Reels(), &slots::ReelView::IsAwaited); });
  stage.Run(0.5_s);
  stage.Shot("awaited");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(1_s);
  ShotInAnyWindow("free spins");
  stage.Click("BTN_Start");
  stage.Run(1.5_s);
  stage.Shot("in the series");
  stage.RunUntil([&] { return stage.Find("BTN_Continue"); }, 200_s);
  stage.Run(1.5_s);
  stage.Shot("the sum");
  stage.Click("BTN_Continue");
  Rest();
  stage.Run(1_s);
  stage.Shot("back");
  EXPECT_EQ(Shown(), AtThePortal());
  Enter(portal::LinkToGame("slots"));
  SitDown();
  EXPECT_EQ(machine->Stake(), 400) << "as it was left";
}

TEST_F(EachMachine, AWheelMayBringFreeSpins) {
  Open();
  stage.Scenes().Open<slots::SlotsWheelController>(
      {.Prizes = {3, 5, 8, 3, 5, 10}, .Winner = 2, .Note = "SLOTS_WHEEL_SPINS", .AreSpins = true});
  stage.RunUntil([&] { return stage.IsOpen("SlotsWheelScene"); });
  stage.Run(1_s);
  stage.Click("BTN_Spin");
  stage.Run(6_s);
  EXPECT_TRUE(stage.Shows("8 tiradas gratis"));
  stage.Shot("free spins from a wheel");
}

TEST_F(EachMachine, NightMarketShowsAllThatItHas) {
  OpenMachine(21);
  stage.Shot("night market");
  stage.Click("BTN_Paytable");
  stage.Run(0.6_s);
  stage.Shot("what the market pays");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.6_s);
  Fate(NightMarket, [](const Outcome& spin) { return spin.Copies.size() >= 2 && spin.Pays > 0 && !spin.FreeSpins; });
  stage.Click("SpinButton");
  stage.Run(0.3_s);
  stage.Shot("falling out");
  stage.Run(0.9_s);
  stage.Shot("falling in");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
  stage.Run(0.25_s);
  stage.Shot("the cat spreads");
  stage.Run(0.9_s);
  stage.Shot("and waves");
  Rest();
  Fate(NightMarket, [](const Outcome& spin) { return CountOf(spin, 12) > 0 && !spin.FreeSpins; });
  stage.Click("SpinButton");
  Rest();
  stage.Run(0.3_s);
  stage.Shot("tower");

  Fate(NightMarket, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return stage.Find("BTN_Cell5"); });
  stage.Run(0.6_s);
  ShotInAnyWindow("nine cells");
  stage.Click("BTN_Cell5");
  stage.Run(1_s);
  stage.Shot("what was found");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(1_s);
  stage.Shot("free spins of the market");
  GrowsSoon();
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return stage.Find("Block"); }, 60_s);
  stage.Run(0.5_s);
  stage.Shot("nine alike are one");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(EachMachine, SeaLanternShowsAllThatItHas) {
  OpenMachine(34);
  stage.Shot("sea lantern");
  Fate(SeaLantern, [](const Outcome& spin) { return spin.Collected >= 2 && !spin.FreeSpins && !spin.IsBonusWon; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
  stage.Run(0.75_s);
  stage.Shot("lanterns are collected");
  Rest();
  for (int i = 0; i < 4; ++i) stage.Click("BetButtonUp");
  stage.Run(0.6_s);
  stage.Shot("jackpots unlocked");

  Fate(SeaLantern, [](const Outcome& spin) { return spin.IsBonusWon; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(0.8_s);
  ShotInAnyWindow("treasure found");
  stage.Click("BTN_Start");
  PickAll();

  Fate(SeaLantern, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("SpinButton");
  stage.RunUntil([&] { return stage.Find("BTN_Bottle3"); });
  stage.Run(1.2_s);
  ShotInAnyWindow("five bottles");
  stage.Click("BTN_Bottle3");
  stage.Run(1_s);
  stage.Shot("and what one tells");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return machine->property("held").toList().size() >= 2; }, 60_s);
  stage.Run(2_s);
  stage.Shot("pearls hold their cells");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
}
