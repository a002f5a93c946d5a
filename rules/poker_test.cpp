#include "rules/poker.h"

#include <gtest/gtest.h>

#include <array>

#include "rules/chance.h"

namespace rules::poker {
namespace {

TEST(Poker, RanksEveryHandOfFive) {
  const Cards deck = DeckOf(Ranks(2, 14));
  std::array<int, 11> counts{};
  Cards hand(5);
  for (size_t a = 0; a < 52; ++a)
    for (size_t b = a + 1; b < 52; ++b)
      for (size_t c = b + 1; c < 52; ++c)
        for (size_t d = c + 1; d < 52; ++d)
          for (size_t e = d + 1; e < 52; ++e) {
            hand[0] = deck[a], hand[1] = deck[b], hand[2] = deck[c], hand[3] = deck[d], hand[4] = deck[e];
            ++counts[size_t(StrengthOf(hand).Is)];
          }
  EXPECT_EQ(counts, (std::array<int, 11>{0, 4, 36, 624, 3744, 5108, 10200, 54912, 123552, 1098240, 1302540}));
}

TEST(Poker, ComparesHandsOfOneRank) {
  const auto value = [](const Cards& cards) { return StrengthOf(cards).Value; };
  const Cards wheel = {{14, 1}, {2, 2}, {3, 1}, {4, 1}, {5, 1}}, six = {{6, 1}, {2, 2}, {3, 1}, {4, 1}, {5, 1}};
  EXPECT_LT(value(wheel), value(six));
  EXPECT_LT(value({{13, 1}, {13, 2}, {9, 1}, {5, 1}, {3, 1}}), value({{13, 3}, {13, 4}, {9, 2}, {6, 1}, {2, 1}}));
  EXPECT_LT(value({{9, 1}, {9, 2}, {9, 3}, {14, 1}, {14, 2}}), value({{10, 1}, {10, 2}, {10, 3}, {2, 1}, {2, 2}}));
  EXPECT_EQ(value({{9, 1}, {9, 2}, {4, 3}, {4, 1}, {14, 2}}), value({{9, 3}, {9, 4}, {4, 4}, {4, 2}, {14, 1}}));
}

TEST(Poker, TakesTheBestFiveOfSeven) {
  // Two threes of a kind are a full house; of three pairs the lowest does not count.
  EXPECT_EQ(StrengthOf(Best({{9, 1}, {9, 2}, {9, 3}, {4, 1}, {4, 2}, {4, 3}, {14, 1}})).Is, Rank::FullHouse);
  const Cards pairs = Best({{9, 1}, {9, 2}, {7, 3}, {7, 1}, {4, 2}, {4, 3}, {5, 1}});
  EXPECT_EQ(StrengthOf(pairs).Value, StrengthOf(Cards{{9, 1}, {9, 2}, {7, 3}, {7, 1}, {5, 1}}).Value);
  Chance chance(1);
  Cards deck = DeckOf(Ranks(2, 14), 2);  // two suits: many flushes, some of them straight
  for (int i = 0; i < 20'000; ++i) {
    if (i == 10'000) deck = DeckOf(Ranks(8, 14));  // few ranks: threes and fours of a kind
    chance.Shuffle(deck);
    const Cards seven(deck.begin(), deck.begin() + 7);
    ASSERT_EQ(StrengthOf(seven).Value, StrengthOf(Best(seven)).Value);
  }
}

TEST(Poker, SplitsTheChipsIntoPots) {
  // Somebody is all in with 50, another with 100; the last has put in more than anybody could call.
  EXPECT_EQ(PotsOf({50, 100, 250, 30}, {true, true, true, false}),
            (std::vector<Pot>{{180, {0, 1, 2}}, {100, {1, 2}}, {150, {2}}}));
  EXPECT_EQ(PotsOf({100, 200, 200}, {false, true, true}), (std::vector<Pot>{{500, {1, 2}}}));
  // What those who folded had put in beyond the others is still won.
  EXPECT_EQ(PotsOf({100, 200}, {true, false}), (std::vector<Pot>{{300, {0}}}));
  // All fold to an all in.
  EXPECT_EQ(PotsOf({100, 200, 20'000}, {false, false, true}), (std::vector<Pot>{{500, {2}}, {19'800, {2}}}));
}

}  // namespace
}  // namespace rules::poker
