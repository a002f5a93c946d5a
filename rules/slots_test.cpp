#include <gtest/gtest.h>

#include <algorithm>

#include "rules/slots_jackpots.h"
#include "rules/slots_picks.h"

namespace rules::slots {
namespace {

// Each reel shows the same three cells at every stop.
Machine Showing(Grid reels) {
  Machine machine;
  machine.Paid = {std::move(reels), {1, 1, 1}};
  machine.Free = machine.Paid;
  machine.Lines = {{0, 0, 0}};
  machine.LinePays = {{1, {0, 0, 5}}, {2, {0, 3, 9}}};
  machine.Wild = 10;
  return machine;
}
int64_t Pays(const Machine& machine, Series series = {}) {
  Chance chance;
  return machine.Spin(chance, series).Pays;
}

TEST(SlotRules, AWildIsWhatPaysMost) {
  EXPECT_EQ(Pays(Showing({{1}, {10}, {1}})), 5);
  EXPECT_EQ(Pays(Showing({{10}, {10}, {1}})), 5) << "three shells are more than two stars";
  EXPECT_EQ(Pays(Showing({{10}, {10}, {7}})), 3);
  EXPECT_EQ(Pays(Showing({{10}, {10}, {10}})), 9);
  EXPECT_EQ(Pays(Showing({{1}, {7}, {1}})), 0);
}

TEST(SlotRules, TallSymbolsCountInEachCell) {
  auto machine = Showing({{1}, {11}, {12}});
  EXPECT_EQ(Pays(machine), 0);
  machine.CountsAs = {{11, 1}, {12, 1}};
  EXPECT_EQ(Pays(machine), 5);
}

TEST(SlotRules, AWildSpreadsOverItsReel) {
  auto machine = Showing({{1, 1, 1}, {7, 10, 7}, {1, 1, 1}});
  machine.Paid.Rows = {3, 3, 3};
  machine.Lines = {{0, 0, 0}, {2, 2, 2}};
  machine.Spreads = true;
  Chance chance;
  const auto outcome = machine.Spin(chance);
  EXPECT_EQ(outcome.Pays, 10);
  EXPECT_EQ(outcome.Copies.size(), 2u);
  EXPECT_EQ(std::ranges::count(outcome.Shown[1], 7), 2) << "shown as they stopped";
}

TEST(SlotRules, FreeSpinsHaveTheirOwnWays) {
  auto machine = Showing({{1}, {5}, {2}});
  machine.Changing = 5;
  machine.ChangesTo = {1};
  machine.TurnsWild = 2;
  machine.Grows = true;
  Chance chance;
  EXPECT_EQ(Pays(machine), 0);
  auto series = machine.Begin(2, chance);
  const auto outcome = machine.Spin(chance, series);
  EXPECT_EQ(outcome.Pays, 5);
  EXPECT_EQ(outcome.Shown, (Grid{{1}, {1}, {2}}));
  ASSERT_EQ(outcome.Blocks.size(), 1u);
  EXPECT_EQ(outcome.Blocks[0].Width, 3);
  EXPECT_EQ(series.Left, 1);
}

TEST(SlotRules, PearlsStayAndPayAtTheEnd) {
  auto machine = Showing({{20, 1}, {3}, {4}});
  machine.Pearls = {{20, 10, 1}, {21, 50, 1}};
  Chance chance(3);
  auto series = machine.Begin(30, chance);
  int held = 0;
  for (Outcome outcome; series.Left;) {
    outcome = machine.Spin(chance, series);
    if (held) {
      EXPECT_EQ(outcome.Shown[0][0], held);
    }
    held = series.Held[0][0];
    EXPECT_EQ(series.IsFull(0), held != 0);
    EXPECT_EQ(outcome.PearlsPay, series.Left ? 0 : held == 20 ? 10 : 50);
  }
  EXPECT_NE(held, 0);
}

TEST(SlotRules, AStakeFeedsTheJackpotsThatItUnlocks) {
  Machine machine;
  machine.Jackpots = {{"Mini", 20, 3}, {"Minor", 200, 5}};
  auto jackpots = Jackpots::Of(machine);
  EXPECT_EQ(jackpots.Pots[0].Chips(), 200);
  EXPECT_EQ(jackpots.Play(machine, 100, 2), (std::vector<int64_t>{0, 0}));
  EXPECT_EQ(jackpots.Pots[0].Chips(), 203);
  EXPECT_EQ(jackpots.Pots[1].Collected, 0) << "it is locked";
  EXPECT_EQ(jackpots.Play(machine, 1'000, 1), (std::vector<int64_t>{196, 0}));
  EXPECT_EQ(jackpots.Pots[0].Chips(), 22);
  EXPECT_EQ(jackpots.Pots[0].Collected, 0);
  EXPECT_EQ(jackpots.Pots[1].Chips(), 2'015);
  EXPECT_EQ(jackpots.Pots[1].Collected, 1);
}

TEST(SlotRules, BoxesAreOpenedLevelByLevel) {
  Machine machine;
  machine.Picks = {{1, 2, 3}, {4, 5, 6}};
  machine.PicksEach = 2;
  Chance chance;
  auto game = PickingGame::Deal(machine, chance);
  EXPECT_FALSE(game.CanOpen({2, 1}));
  EXPECT_FALSE(game.CanOpen({1, 4}));
  for (const PickingGame::Pick pick : {PickingGame::Pick{1, 3}, {1, 1}, {2, 2}, {2, 3}}) {
    EXPECT_TRUE(game.CanOpen(pick));
    game.Opened.push_back(pick);
    EXPECT_FALSE(game.CanOpen(pick));
  }
  EXPECT_TRUE(game.IsOver());
}

}  // namespace
}  // namespace rules::slots
