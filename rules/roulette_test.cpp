/*
 * Checks the table of spots against the known counts, the returns against the odds and the wheel
 * against its named stretches. One test plays a million random rounds from a fixed seed, so its
 * result is the same on each run as long as the generator and the list of spots do not change.
 */
#include "rules/roulette.h"

#include <gmock/gmock.h>

#include <cmath>
#include <numeric>

#include "rules/chance.h"

namespace {

using namespace rules::roulette;
using testing::ElementsAre;

TEST(Roulette, HasAllPlacesOfTheBoard) {
  std::map<Kind, int> count;
  for (const auto& spot : Spots()) ++count[spot.Is];
  EXPECT_EQ(count, (std::map<Kind, int>{{Kind::Straight, 37},
                                        {Kind::Split, 60},
                                        {Kind::Street, 12},
                                        {Kind::Corner, 22},
                                        {Kind::Line, 11},
                                        {Kind::Column, 3},
                                        {Kind::Dozen, 3},
                                        {Kind::Half, 2},
                                        {Kind::Color, 2},
                                        {Kind::Parity, 2}}));
  // Looking up the numbers of a spot must lead back to its own index, which also shows that no two
  // spots are alike.
  for (size_t spot = 0; spot < Spots().size(); ++spot) EXPECT_EQ(SpotOn(Spots()[spot].Numbers), int(spot));
  EXPECT_GE(SpotOn({14, 11, 12, 15}), 0);
  // 3 and 4 lie in different streets, 0 touches only 1 to 3, 38 is not on the board, and a number
  // given twice is not a split.
  for (const auto& wrong : {std::vector{3, 4}, {0, 4}, {0, 1, 2}, {35, 38}, {17, 17}, {}}) EXPECT_EQ(SpotOn(wrong), -1);
}

TEST(Roulette, ReturnsThirtySixTimesDividedByWhatIsCovered) {
  // Spot 17 is the number 17 itself, so 5 come back 36 times.
  EXPECT_EQ(Returned(17, 5, 17), 180);
  EXPECT_EQ(Returned(17, 5, 18), 0);
  EXPECT_EQ(Returned(SpotOn({17, 18, 20, 21}), 100, 20), 900);
  // Beyond the single numbers, only the splits that contain zero may return anything on zero.
  for (size_t spot = 37; spot < Spots().size(); ++spot)
    EXPECT_EQ(Returned(int(spot), 1, 0) > 0, Spots()[spot].Numbers.front() == 0) << "zero loses all outside bets";
}

// Whatever is bet, 36 of 37 come back in the long run.
TEST(Roulette, AMillionRoundsGiveBackWhatIsPromised) {
  rules::Chance chance(26);
  constexpr int Rounds = 1'000'000;
  double staked = 0, returned = 0, squares = 0;
  for (int round = 0; round < Rounds; ++round) {
    const int number = chance.Below(Pockets);
    int64_t stake = 0, back = 0;
    for (int bets = 1 + chance.Below(4); bets > 0; --bets) {
      const int spot = chance.Below(int(Spots().size()));
      const int64_t chip = Chips[size_t(chance.Below(4))];
      stake += chip;
      back += Returned(spot, chip, number);
    }
    // A spot of n numbers wins n times in 37 and returns 36 / n stakes, so 36/37 of the stake is
    // expected whatever the spot. The difference is taken per round and not per bet, because bets
    // of one round depend on the same number.
    const double off = double(back) - double(stake) * 36 / 37;
    staked += double(stake);
    returned += double(back);
    squares += off * off;
  }
  // The root of the summed squares estimates the standard deviation of the total; four of them are
  // allowed.
  EXPECT_NEAR(returned, staked * 36 / 37, 4 * std::sqrt(squares));
}

TEST(Roulette, KnowsWhatLiesSideBySideOnTheWheel) {
  EXPECT_THAT(Neighbours(0), ElementsAre(3, 26, 0, 32, 15));
  EXPECT_THAT(Neighbours(5), ElementsAre(23, 10, 5, 24, 16));
  EXPECT_THAT(Tier(), ElementsAre(27, 13, 36, 11, 30, 8, 23, 10, 5, 24, 16, 33));
  EXPECT_EQ(Voisins().size(), 17u);
  EXPECT_EQ(Voisins().back(), 25);
}

TEST(Roulette, MakesUpAnAmountOfTheFewestChips) {
  EXPECT_THAT(FewestChips(1'280), ElementsAre(1'000, 100, 100, 50, 25, 5));
  EXPECT_THAT(FewestChips(7), ElementsAre(5));
  EXPECT_THAT(FewestChips(4), ElementsAre());
  // One of 100,000, three of 25,000, four of 5,000, four of 1,000, one of 500, four of 100, one
  // each of 50 and 25, and four of 5.
  EXPECT_EQ(FewestChips(199'995).size(), 23u);
}

}  // namespace
