#include "slots/machine/outcome.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

using namespace slots;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using BuildUp = SpinSlot::Answer::BuildUp;

Look LookOf(std::vector<int> rows, std::vector<std::pair<std::string, std::vector<SlotAnimation>>> animations = {}) {
  Look look;
  look.reelCount = int(rows.size());
  look.visibleSlots = std::move(rows);
  look.animations = std::move(animations);
  return look;
}

std::vector<std::string> Named(const std::vector<CellPlay>& plays) {
  std::vector<std::string> names;
  for (const auto& play : plays) {
    std::string name = std::to_string(play.Cell.Reel) + "." + std::to_string(play.Cell.Row);
    names.push_back(name + (play.IsHeard ? "!" : ""));
  }
  return names;
}

SpinSlot::Answer::Modification Change(std::string group, int column, int row, int wildColumn, int wildRow) {
  return {std::move(group), 10, column, row, 10, wildColumn, wildRow};
}

}  // namespace

TEST(SlotOutcome, ReadsTheMatrixRowByRowWithoutWhatShortReelsLack) {
  const auto even = ResultOf(LookOf({3, 3, 3, 3, 3}), false, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15});
  ASSERT_TRUE(even);
  EXPECT_THAT((*even)[0], ElementsAre(1, 6, 11));
  EXPECT_THAT((*even)[4], ElementsAre(5, 10, 15));
  const Look uneven = LookOf({3, 4, 4, 4, 3});
  std::vector<int32_t> cells(18);
  for (int i = 0; i < 18; ++i) cells[size_t(i)] = i + 1;
  const auto result = ResultOf(uneven, false, cells);
  ASSERT_TRUE(result);
  EXPECT_THAT((*result)[0], ElementsAre(1, 6, 11));
  EXPECT_THAT((*result)[3], ElementsAre(4, 9, 14, 18));
  EXPECT_FALSE(ResultOf(uneven, false, {1, 2, 3}));
}

TEST(SlotOutcome, ScattersPlayWhenTheyLandAndOnceMoreWhenThereAreEnough) {
  const Look look =
      LookOf({1, 1, 1}, {{"7", {{.playAfterReelStops = true, .scatter = true, .replayPreviousScatter = 3}}}});
  const Symbols result{{7}, {7}, {7}};
  const std::vector<BuildUp> told(3, {.ScatterSymbolCount = 1});
  EXPECT_THAT(Named(PlaysAtStop(look, result, told, 0)), ElementsAre("0.0!"));
  EXPECT_THAT(Named(PlaysAtStop(look, result, told, 2)), ElementsAre("0.0", "1.0", "2.0!"));
  EXPECT_THAT(PlaysAtStop(look, result, {}, 0), IsEmpty()) << "only where the platform allows it";

  const Look teaser = LookOf({1, 1, 1, 1, 1}, {{"1", {{.playAfterReelStops = true, .playOnlyIfChanceOf = 3}}}});
  const Symbols late{{2}, {2}, {2}, {1}, {1}};
  EXPECT_THAT(PlaysAtStop(teaser, late, {}, 3), IsEmpty()) << "there can't be three any more";
  EXPECT_EQ(PlaysAtStop(teaser, {{1}, {2}, {1}, {2}, {2}}, {}, 2).size(), 1u);
}

TEST(SlotOutcome, OneSymbolAtATimeFillsTheScreen) {
  const Look look = LookOf({1, 1, 1}, {{"6", {{.playAfterFullStop = true, .requires_ = 3, .fullscreen = true}}}});
  EXPECT_EQ(PlaysAtFullStop(look, {{6}, {6}, {6}}).size(), 1u);
  EXPECT_THAT(PlaysAtFullStop(look, {{6}, {1}, {6}}), IsEmpty());
}

TEST(SlotOutcome, ReelsAreAwaitedAsToldOrByTheMachinesOwnRule) {
  Look look = LookOf({1, 1, 1});
  EXPECT_THAT(AwaitedReels(look, {{7}, {7}, {7}}, {{}, {}, {.DoWinChanceAnimation = true}}), ElementsAre(2));
  look.buildUpClientSymbol = "7";
  look.buildUpClientRequired = 2;
  look.buildUpClientBeforeReel = 2;
  EXPECT_THAT(AwaitedReels(look, {{7}, {7}, {1}}, {}), ElementsAre(2));
  EXPECT_THAT(AwaitedReels(look, {{7}, {1}, {7}}, {}), IsEmpty());
}

TEST(SlotOutcome, WildsSpreadGroupByGroupOrByColumnsFirst) {
  Look look = LookOf({3, 3, 3});
  const Modifications told{Change("b", 0, 0, 0, 1), Change("a", 2, 1, 1, 1), Change("a", 1, 0, 1, 1)};
  EXPECT_EQ(StepsOf(look, told).size(), 1u);
  look.expandByGroups = true;
  const auto groups = StepsOf(look, told);
  ASSERT_EQ(groups.size(), 2u);
  EXPECT_EQ(groups[0].size(), 2u);
  EXPECT_EQ(groups[0][0].GroupId, "a");
  look.expandVerticalThenHorizontal = true;
  const auto phases = StepsOf(look, told);
  ASSERT_EQ(phases.size(), 2u);
  EXPECT_EQ(phases[0].size(), 2u) << "within a column";
  EXPECT_THAT(StepsOf(look, {}), IsEmpty());
}

TEST(SlotOutcome, BlocksAreOfOneSymbolAndWilds) {
  const Symbols shown{{1, 1, 1}, {1, 10, 1}, {1, 1, 1}, {1, 2, 1}};
  EXPECT_EQ(BlockWidth(shown, 1, 0), 3);
  EXPECT_EQ(BlockWidth(shown, 2, 0), 0);
  EXPECT_FALSE(MayGrow(shown, {.row = 0, .column = 0, .height = 3, .symbol = 1, .width = 2}));
  EXPECT_TRUE(MayGrow(shown, {.row = 0, .column = 0, .height = 3, .symbol = 1, .width = 3}));
  EXPECT_FALSE(MayGrow(shown, {.row = 0, .column = 7, .height = 3, .symbol = 1, .width = 3}));
}

TEST(SlotOutcome, TallSymbolsWinAsAWhole) {
  Look look = LookOf({3, 3});
  look.compositeSymbols = {{"11", "12"}, {"12", "13"}};
  const Symbols shown{{11, 12, 13}, {12, 13, 1}};
  EXPECT_THAT(WithOtherHalves(look, shown, {{0, 1}}), ElementsAre(CellPlace{0, 1}));
  look.animateCompositeSymbols = true;
  EXPECT_EQ(WithOtherHalves(look, shown, {{0, 1}}).size(), 3u);
  EXPECT_EQ(WithOtherHalves(look, shown, {{1, 0}, {1, 2}}).size(), 3u) << "its top lies behind the frame";
}

TEST(SlotOutcome, AWheelShowsWhatIsPaid) {
  using Wheel = SpinSlot::Answer::Wheel;
  EXPECT_THAT(PrizesOn({.AvailableValues = {1, 2, 5}, .SelectedIndex = 1, .BetMultiplier = 100, .WheelPrize = 200}, 0),
              ElementsAre(100, 200, 500));
  EXPECT_THAT(PrizesOn({.AvailableValues = {1, 2, 5}, .SelectedIndex = 2, .BetMultiplier = 100, .WheelPrize = 1500}, 0),
              ElementsAre(300, 600, 1500))
      << "times something else, too";
  EXPECT_THAT(PrizesOn({.AvailableValues = {1, 2, 5}, .SelectedIndex = 1, .BetMultiplier = 10, .WheelPrize = 25}, 0),
              ElementsAre(10, 25, 50));
  EXPECT_THAT(PrizesOn({.AvailableValues = {3, 5, 8}, .SelectedIndex = 2, .BetMultiplier = 100}, 8),
              ElementsAre(3, 5, 8))
      << "free spins";
  EXPECT_THAT(PrizesOn(Wheel{.AvailableValues = {1, 2}, .SelectedIndex = 0, .BetMultiplier = 50}, 0),
              ElementsAre(50, 100));
}

TEST(SlotOutcome, CellsAndWholeReelsAreHeld) {
  Look look = LookOf({2, 2}, {{"11", {{.slotLock = true}}}});
  const Symbols result{{11, 1}, {11, 11}};
  EXPECT_THAT(CellsToHold(look, result), IsEmpty());
  const std::vector<SpinSlot::Answer::BuildUp> told{{.ReelSymbolTypes = {{2, 1}}}, {.ReelSymbolTypes = {{2, 2}}}, {}};
  EXPECT_THAT(HeldReels(look, told), IsEmpty());
  look.showSlotLocks = look.showReelLocks = true;
  EXPECT_EQ(CellsToHold(look, result).size(), 3u);
  EXPECT_THAT(HeldReels(look, told), ElementsAre(1));
}
