#include "rules/blackjack.h"

#include <gmock/gmock.h>

#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <set>

namespace rules::blackjack {
namespace {

// The first round in which it is so.
template <class Condition>
Round First(Condition isSo, std::string_view moves = {}) {
  for (uint64_t seed = 0;; ++seed)
    if (const Round round(seed, moves); isSo(round)) return round;
}
int Total(const Round& round, size_t hand = 0) { return TotalsOf(round.Mine()[hand].Cards).Best; }
int Shown(const Round& round) { return round.House()[0].Rank; }

// What pays best, whatever has been dealt before.
Move BestMove(const Round& round) {
  const auto& cards = round.Mine()[round.InPlay()].Cards;
  const auto totals = TotalsOf(cards);
  const int total = totals.Best, up = std::min(Shown(round), 10);
  const bool isAce = up == 1;
  const auto between = [up](int least, int most) { return up >= least && up <= most; };
  if (round.May(Move::Refuse)) return Move::Refuse;
  if (round.May(Move::Split)) {
    const bool splits[] = {false, true,          between(2, 7), between(2, 7), between(5, 6),
                           false, between(2, 6), between(2, 7), true,          between(2, 9) && up != 7,
                           false};
    if (splits[std::min(cards[0].Rank, 10)]) return Move::Split;
  }
  if (!totals.IsSoft() && round.May(Move::Surrender) &&
      ((total == 16 && (isAce || up >= 9)) || (total == 15 && up == 10)))
    return Move::Surrender;
  if (totals.IsSoft()) {
    const int doublesFrom = total >= 17 ? 3 : total >= 15 ? 4 : 5;
    if (total <= 18 && between(doublesFrom, 6) && round.May(Move::Double)) return Move::Double;
    return total >= 19 || (total == 18 && between(2, 8)) ? Move::Stand : Move::Hit;
  }
  const bool doubles = total == 11 ? !isAce : total == 10 ? between(2, 9) : total == 9 && between(3, 6);
  if (doubles && round.May(Move::Double)) return Move::Double;
  return total >= 17 || (total >= 13 && between(2, 6)) || (total == 12 && between(4, 6)) ? Move::Stand : Move::Hit;
}

}  // namespace

TEST(Blackjack, CountsAnAceOnceAsEleven) {
  const struct {
    std::vector<Card> Cards;
    int Least, Best;
  } cases[] = {{{{1}, {6}}, 7, 17}, {{{1}, {13}}, 11, 21},     {{{10}, {2}}, 12, 12},
               {{{1}, {1}}, 2, 12}, {{{1}, {6}, {9}}, 16, 16}, {{{12}, {11}, {2}}, 22, 22}};
  for (const auto& one : cases) {
    const auto totals = TotalsOf(one.Cards);
    EXPECT_EQ(std::pair(totals.Least, totals.Best), std::pair(one.Least, one.Best));
  }
}

TEST(Blackjack, PaysWhatItPromises) {
  const auto blackjack = First([](const Round& round) { return round.IsOver() && round.Pays(0, 100) > 200; });
  EXPECT_EQ(blackjack.Pays(0, 100), 250);
  const auto both = First([](const Round& round) {
    return round.IsOver() && Total(round) == 21 && Shown(round) >= 10 && TotalsOf(round.House()).Best == 21;
  });
  EXPECT_EQ(both.Pays(0, 100), 100);
  const auto surrendered = First(
      [](const Round& round) {
        return round.IsOver() && Shown(round) == 10 && round.Mine()[0].Ends == Result::Surrendered;
      },
      "R");
  EXPECT_EQ(surrendered.Pays(0, 100), 50);
  EXPECT_EQ(surrendered.House().size(), 2u) << "nobody is left to play against";
  const auto doubled = First(
      [](const Round& round) {
        return round.IsOver() && round.Mine()[0].IsDoubled && round.Mine()[0].Ends == Result::Win;
      },
      "D");
  EXPECT_EQ(std::pair(doubled.Staked(100), doubled.Pays(0, 100)), std::pair(int64_t(200), int64_t(400)));
}

TEST(Blackjack, AnInsuranceIsAnsweredBeforeAnythingElse) {
  const auto offered = First([](const Round& round) { return round.May(Move::Insure); });
  EXPECT_EQ(Shown(offered), 1);
  EXPECT_FALSE(offered.May(Move::Hit) || offered.May(Move::Surrender));
  const auto isBlackjack = [](const Round& round) { return TotalsOf(round.House()).Best == 21; };
  const auto paid =
      First([&](const Round& round) { return Shown(round) == 1 && isBlackjack(round) && Total(round) < 21; }, "I");
  EXPECT_TRUE(paid.IsOver());
  EXPECT_EQ(std::pair(paid.Staked(50), paid.Pays(0, 50)), std::pair(int64_t(75), int64_t(75))) << "the stake is back";
  const auto lost =
      First([&](const Round& round) { return Shown(round) == 1 && !isBlackjack(round) && Total(round) < 21; }, "I");
  EXPECT_FALSE(lost.IsOver() || lost.May(Move::Insure));
  EXPECT_EQ(lost.Staked(25), 37);
}

TEST(Blackjack, AcesGetOneCardEachAndNobodyHasFiveHands) {
  const auto aces =
      First([](const Round& round) { return round.Mine().size() == 2 && round.Mine()[0].Cards[0].Rank == 1; }, "P");
  EXPECT_TRUE(aces.IsOver());
  const auto four = First(
      [](const Round& round) {
        return round.Mine().size() == 4 && !round.IsOver() && round.Mine()[round.InPlay()].Cards.size() == 2;
      },
      "PPP");
  EXPECT_FALSE(four.May(Move::Split) || four.May(Move::Surrender));
  EXPECT_TRUE(four.May(Move::Double));
  EXPECT_EQ(four.Staked(100), 400);
}

// Whatever anybody does, it ends; what was kept of it tells the same again.
TEST(Blackjack, EveryRoundEnds) {
  Chance whims(34);
  std::set<size_t> hands;
  for (uint64_t seed = 0; seed < 20'000; ++seed) {
    Round round(seed);
    std::string moves;
    while (!round.IsOver()) {
      const Move move = Moves[size_t(whims.Below(int(std::size(Moves))))];
      if (!round.May(move)) continue;
      round.Do(move);
      moves += char(move);
      ASSERT_LT(moves.size(), 60u);
    }
    hands.insert(round.Mine().size());
    const Round again(seed, moves);
    ASSERT_TRUE(again.IsOver());
    for (size_t hand = 0; hand < round.Mine().size(); ++hand) {
      ASSERT_NE(round.Mine()[hand].Ends, Result::Open);
      ASSERT_EQ(again.Pays(hand, 100), round.Pays(hand, 100));
    }
  }
  EXPECT_EQ(hands, (std::set<size_t>{1, 2, 3, 4}));
}

// Best play gets back 99.7 % of the first stake. `./test --times 10000000 BlackjackOdds` counts it to a tenth.
TEST(BlackjackOdds, GiveBackWhatIsPromised) {
  const char* times = std::getenv("VELTRA_TIMES");
  const int rounds = times ? std::atoi(times) : 100'000;
  Chance seeds(21);
  double won = 0, squares = 0;
  for (int i = 0; i < rounds; ++i) {
    Round round(seeds.Next());
    while (!round.IsOver()) round.Do(BestMove(round));
    double wins = -double(round.Staked(2));
    for (size_t hand = 0; hand < round.Mine().size(); ++hand) wins += double(round.Pays(hand, 2));
    won += wins / 2;
    squares += wins * wins / 4;
  }
  const double back = 1 + won / rounds, spread = std::sqrt(squares / rounds / rounds);
  std::printf("%d rounds gave back %.3f %% ± %.3f\n", rounds, 100 * back, 100 * spread);
  EXPECT_NEAR(back, 0.997, std::max(0.001, 4 * spread));
}

// Whoever only ever presses the gold button.
TEST(BlackjackOdds, LeaveMostToWhoTakesHarmlessCardsOnly) {
  constexpr int Rounds = 100'000;
  Chance seeds(17);
  double won = 0;
  for (int i = 0; i < Rounds; ++i) {
    Round round(seeds.Next());
    while (!round.IsOver()) {
      const bool draws = IsCardHarmless(TotalsOf(round.Mine()[round.InPlay()].Cards)) && round.May(Move::Hit);
      round.Do(round.May(Move::Refuse) ? Move::Refuse : draws ? Move::Hit : Move::Stand);
    }
    won -= double(round.Staked(2)) / 2;
    for (size_t hand = 0; hand < round.Mine().size(); ++hand) won += double(round.Pays(hand, 2)) / 2;
  }
  EXPECT_NEAR(1 + won / Rounds, 0.94, 0.01);
}

}  // namespace rules::blackjack
