#include "rules/chinchon.h"

#include <gmock/gmock.h>

#include "rules/chance.h"

namespace {

using namespace rules;
using testing::UnorderedElementsAre;

// "1G 2G JC": ranks and the suits clubs, golds, cups (U) and swords.
Cards SpanishCards(const std::string& text) {
  static const std::string ranks = " 1234567..JHK", suits = " CGUS";
  Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

TEST(ChinchonRules, KnowMelds) {
  for (const char* meld :
       {"7C 7U 7S", "6S 7S JS", "5C 1G 7C", "5C 6C 1G", "1G 2G 3G", "KS HS 1G", "4C 4U 1G", "1G 1C 1S"})
    EXPECT_TRUE(chinchon::IsMeld(SpanishCards(meld))) << meld;
  for (const char* other : {"7C 7U", "7S JS KS", "5C 1G JC", "KS 1S 2S", "4C 5U 1G"})
    EXPECT_FALSE(chinchon::IsMeld(SpanishCards(other))) << other;
  EXPECT_TRUE(chinchon::IsChinchon(SpanishCards("3S 4S 5S 6S 7S JS HS")));
}

TEST(ChinchonRules, LayTheWildCardWhereItStands) {
  EXPECT_EQ(chinchon::Laid(SpanishCards("1G 7C 5C")), SpanishCards("5C 1G 7C"));
  EXPECT_EQ(chinchon::Laid(SpanishCards("HS 1G KS")), SpanishCards("1G HS KS"));
  EXPECT_EQ(chinchon::Laid(SpanishCards("3G 1G 2G")), SpanishCards("1G 2G 3G"));
}

TEST(ChinchonRules, CloseWithOneCheapCardLeft) {
  const Cards hand = SpanishCards("3S 4S 5S 7C 7U 7G 2C KU");
  EXPECT_TRUE(chinchon::MayCloseWith({12, 3}, hand));
  EXPECT_FALSE(chinchon::MayCloseWith({2, 1}, hand));
}

// The quick search leaves no more than the slow one, which tries every way to take melds out one after the other.
int Least(const Cards& hand) {
  int least = chinchon::Worth(hand);
  for (unsigned some = 7; some < 1u << hand.size(); ++some) {
    Cards meld, rest;
    for (size_t i = 0; i < hand.size(); ++i) (some >> i & 1 ? meld : rest).push_back(hand[i]);
    if (chinchon::IsMeld(meld)) least = std::min(least, Least(rest));
  }
  return least;
}
TEST(ChinchonRules, MissNoBetterSplit) {
  Chance chance(31);
  for (int round = 0; round < 1000; ++round) {
    auto deck = chinchon::Deck();
    chance.Shuffle(deck);
    const Cards hand(deck.begin(), deck.begin() + 8);
    ASSERT_EQ(chinchon::Worth(chinchon::Loose(hand)), Least(hand));
  }
}

}  // namespace
