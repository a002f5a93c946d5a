#include <gtest/gtest.h>

#include <numeric>

#include "localportal/videobingo/round.h"
#include "stage/endurance.h"

namespace localportal::videobingo {
namespace {

constexpr int64_t Bet = 1000;

int64_t Pays(const Round& round, std::span<const Filled> filled) {
  int64_t bets = 0;
  for (const auto& [card, pattern] : filled) {
    bets += Patterns()[pattern].Pays;
    if (!Patterns()[pattern].IsBonus) continue;
    const auto records = round.RecordsOf(card);
    bets += std::accumulate(records.Prizes.begin(), records.Prizes.begin() + records.Picks, 0);
  }
  return bets * Bet;
}

}  // namespace

// Of the stakes, 95 % come back; of what extra balls cost, 91 %.
TEST(VideoBingoOdds, AreWhatTheMachineShouldGive) {
  const int matches = stage::Endurance::Times(20'000);
  rules::Chance seeds(matches == 20'000 ? 11 : stage::Endurance::Seed());
  BonusBar bar;
  int64_t won = 0, cost = 0, boughtBack = 0;
  int offers = 0;
  for (int match = 0; match < matches; ++match) {
    Round round(seeds.Next(), seeds.Next());
    bar.Take(Cards * Bet);
    const auto draw = [&](int number = 0) {
      const int64_t pays = Pays(round, round.Draw(number));
      if (round.HitsBar() && bar.Hit()) {
        won += bar.Wins(round.WheelStop());
        bar = {};
      }
      return pays;
    };
    for (int ball = 0; ball < Balls; ++ball) won += draw();
    const auto offer = round.Offers();
    if (offer == Round::Offer::None) continue;
    offers += offer != Round::Offer::FirstLucky;
    if (offer == Round::Offer::FirstLucky) won += draw(round.Best());
    if (offer == Round::Offer::FirstFree) won += draw();
    for (int ball = offer != Round::Offer::Paid; ball < ExtraBalls; ++ball) {
      cost += round.Price(Bet);
      boughtBack += draw();
    }
  }
  const double stakes = double(matches) * Cards * Bet;
  const double back = double(won) / stakes, backOfBalls = double(boughtBack) / double(cost);
  std::printf("%d matches: %.2f %% of the stakes, %.2f %% of extra balls, offers in %.2f %%\n", matches, 100 * back,
              100 * backOfBalls, 100. * offers / matches);
  const double close = matches < 5'000'000 ? 0.06 : 0.01;
  EXPECT_NEAR(back, 0.95, close);
  EXPECT_NEAR(backOfBalls, 0.91, close);
  EXPECT_NEAR(double(offers) / matches, 1 / 7., 0.02);
}

}  // namespace localportal::videobingo
