/*
 * Checks animals and prizes on draws chosen by hand, then compares a million random rounds with
 * the return that PromisedTo calculates. Both go through HundredthsOf for animals, so that
 * comparison tests the odds rather than the table of prizes; the cases by hand test the table.
 */
#include "rules/jogodobicho.h"

#include <gmock/gmock.h>

#include <cmath>

#include "rules/chance.h"

namespace {

using namespace rules::jogodobicho;
using testing::ElementsAre;

TEST(Bicho, GivesEachAnimalFourEndings) {
  EXPECT_EQ(AnimalOf(1), 1);
  EXPECT_EQ(AnimalOf(2504), 1);
  EXPECT_EQ(AnimalOf(96), 24);
  // 00 belongs to the last animal, whatever stands before it.
  for (const int number : {97, 4599, 0, 9900}) EXPECT_EQ(AnimalOf(number), 25);
  EXPECT_THAT(EndingsOf(25), ElementsAre(97, 98, 99, 0));
}

TEST(Bicho, PaysWhatTheListPromises) {
  const Draws draws = {1217, 3320, 0, 5555, 1};  // dog, dog, cow, cat, ostrich
  const auto pays = [&](std::vector<int> animals) { return HundredthsOf({std::move(animals)}, draws); };
  EXPECT_EQ(pays({5}), 1200) << "drawn twice is as good as once";
  EXPECT_EQ(pays({25}), 300);
  EXPECT_EQ(pays({2}), 0);
  EXPECT_EQ(pays({5, 5}), 9500);
  // Both are drawn, but not in the first two places, so this pays for two hits without the order.
  EXPECT_EQ(pays({25, 5}), 1200);
  EXPECT_EQ(pays({25, 25}), 100) << "one draw serves one animal";
  EXPECT_EQ(pays({5, 5, 25, 14, 1}), 1700000);
  // Only the ostrich is drawn: one of four pays 20 hundredths, and 10 * 20 / 100 = 2.
  EXPECT_EQ(PrizeOf({{2, 3, 4, 1}}, 10, draws), 2);

  const auto number = [](int digits, int value, Draws drawn) {
    return HundredthsOf({.Digits = digits, .Number = value}, drawn) / 100;
  };
  EXPECT_EQ(number(2, 42, {4342, 42, 1243, 1244, 9999}), 50 + 7 + 1 + 1);
  EXPECT_EQ(number(3, 342, {1342, 2342, 41}), 500 + 60 + 1);
  // The second place pays 600 although the first is missing. 107 differs from 0007 in four digits,
  // but has the same animal.
  EXPECT_EQ(number(4, 7, {std::nullopt, 7, 107}), 600 + 1);
  EXPECT_EQ(number(4, 7, {}), 0);
}

// What comes back in the long run, for bets on different animals: all that can be drawn, each as likely as it is.
double PromisedTo(const Bet& bet) {
  if (bet.Digits) {
    // An animal has 4 of 100 endings; what isn't an exact hit pays one stake. Two digits give 0.5
    // + 0.28 + 0.15 = 0.93.
    const double hit = std::pow(0.1, bet.Digits), kin = 0.04 - hit;
    const double first = bet.Digits == 2 ? 50 : bet.Digits == 3 ? 500 : 5000;
    return hit * first + 4 * hit * (bet.Digits == 2 ? 7 : bet.Digits == 3 ? 60 : 600) + 5 * kin;
  }
  const int kinds = int(bet.Animals.size()) + 1;  // the last stands for all others
  double sum = 0;
  // The digits of code in base kinds say what each place shows, so every combination comes once:
  // 6^5 = 7'776 for five animals.
  for (int code = 0; code < std::pow(kinds, Places); ++code) {
    Draws draws;
    double chance = 1;
    for (int place = 0, rest = code; place < Places; ++place, rest /= kinds) {
      const bool isOther = rest % kinds == kinds - 1;
      // 26 - kinds is the number of animals that aren't in the bet.
      chance *= isOther ? (26.0 - kinds) / Animals : 1.0 / Animals;
      // 4 * animal is its last ending. 0 is animal 25, so a bet passed in here must not name that
      // one.
      draws[size_t(place)] = isOther ? 0 : 4 * bet.Animals[size_t(rest % kinds)];
    }
    sum += chance * double(HundredthsOf(bet, draws)) / 100;
  }
  return sum;
}

TEST(Bicho, AMillionRoundsGiveBackWhatIsPromised) {
  const std::vector<Bet> bets = {{{3}},       {{3, 4}},     {{3, 4, 5}},  {{3, 4, 5, 6}}, {{3, 4, 5, 6, 7}},
                                 {{}, 2, 42}, {{}, 3, 342}, {{}, 4, 4342}};
  rules::Chance chance(33);
  std::vector<double> won(bets.size()), squares(bets.size());
  constexpr int Rounds = 1'000'000;
  for (int round = 0; round < Rounds; ++round) {
    Draws draws;
    for (auto& draw : draws) draw = chance.Below(10'000);
    for (size_t i = 0; i < bets.size(); ++i) {
      const double times = double(HundredthsOf(bets[i], draws)) / 100;
      won[i] += times;
      squares[i] += times * times;
    }
  }
  // The least value for the squares allows a difference of 5 * 0.01 = 0.05 at any rate.
  for (size_t i = 0; i < bets.size(); ++i) {
    const double promised = PromisedTo(bets[i]);
    EXPECT_GT(promised, 0.65) << i;
    EXPECT_LT(promised, 0.95) << i;
    // Five in a million win the largest prizes: too few to count them closely.
    EXPECT_NEAR(won[i] / Rounds, promised, 5 * std::sqrt(std::max(squares[i], 1e8) / Rounds / Rounds)) << i;
  }
}

}  // namespace
