/*
 * Pins down behaviour the games share: the order a seeded shuffle gives, the choices an offer
 * allows and the removal of cards from a hand.
 */
#include <gtest/gtest.h>

#include "rules/cards.h"
#include "rules/chance.h"
#include "rules/offer.h"

namespace rules {
namespace {

TEST(Rules, DealTheSameForEver) {
  Chance chance(7);
  std::vector<int> list{1, 2, 3, 4, 5, 6};
  chance.Shuffle(list);
  EXPECT_EQ(list, (std::vector<int>{2, 6, 1, 3, 5, 4})) << "kept matches would be dealt anew";
}

TEST(Rules, OfferEachCombination) {
  const Offer offer{{{"players", {"2", "4"}}, {"mode", {"OPEN", "CLOSED"}}}, {100, 5'000}, UsualRanges()};
  const auto all = offer.All();
  // Two numbers of players, two modes and two bets. The bet changes fastest, so the second choice
  // differs from the first only in its bet.
  ASSERT_EQ(all.size(), 8u);
  EXPECT_EQ(all[1]["players"], "2");
  EXPECT_EQ(all[1]["mode"], "OPEN");
  EXPECT_EQ(all[1].Bet, 5'000u);
  // The upper limit still belongs to the range.
  EXPECT_EQ(offer.RangeOf(1'000), "BET_LOW");
  EXPECT_EQ(offer.RangeOf(1'001), "BET_MEDIUM");
}

TEST(Rules, LeaveOutWhatDoesNotCount) {
  const Offer offer{{{"mode", {"CLASSIC", "EXPRESS"}}, {"points", {"50", "60"}, {"mode", "CLASSIC"}}}, {}, {}};
  // Points count only in the classic mode: two choices there and a single one for express.
  EXPECT_EQ(offer.All().size(), 3u);
  for (const auto& choice : offer.All()) EXPECT_EQ(offer.Meant(choice), choice);
  const Choice express{{{"mode", "EXPRESS"}}};
  EXPECT_EQ(offer.Meant({{{"mode", "EXPRESS"}, {"points", "60"}}}), express);
}

TEST(Rules, TakeOutAllCardsOrNone) {
  Cards hand{{2, 1}, {3, 1}, {3, 1}};
  // The two is there and the four is not, so the two must stay as well.
  EXPECT_FALSE(TakeOut(hand, {{2, 1}, {4, 1}}));
  EXPECT_EQ(hand.size(), 3u);
  // Of two equal cards only one goes, and the order asked for does not matter.
  EXPECT_TRUE(TakeOut(hand, {{3, 1}, {2, 1}}));
  EXPECT_EQ(hand, (Cards{{3, 1}}));
}

}  // namespace
}  // namespace rules
