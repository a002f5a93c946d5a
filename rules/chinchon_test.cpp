#include "rules/chinchon.h"

#include <gmock/gmock.h>

#include "rules/chance.h"

namespace {

using namespace rules;
using testing::UnorderedElementsAre;

// "1G 2G JC": ranks and the suits clubs, golds, cups (U) and swords.
Cards SpanishCards(const std::string& text) {
  static const std::string ranks = " 123456789JHK", suits = " CGUS";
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
  // Some portals play with eights and nines.
  for (const char* meld : {"7S 8S 9S JS", "7S 1G 9S"})
    EXPECT_TRUE(chinchon::IsMeld(SpanishCards(meld), chinchon::Pack::Full)) << meld;
  for (const char* other : {"5S 8S 7S", "6S 7S JS"})
    EXPECT_FALSE(chinchon::IsMeld(SpanishCards(other), chinchon::Pack::Full)) << other;
}

TEST(ChinchonRules, LayTheWildCardWhereItStands) {
  EXPECT_EQ(chinchon::Laid(SpanishCards("1G 7C 5C")), SpanishCards("5C 1G 7C"));
  EXPECT_EQ(chinchon::Laid(SpanishCards("HS 1G KS")), SpanishCards("1G HS KS"));
  EXPECT_EQ(chinchon::Laid(SpanishCards("3G 1G 2G")), SpanishCards("1G 2G 3G"));
  EXPECT_EQ(chinchon::Laid(SpanishCards("4C 1G 4U")), SpanishCards("4C 4U 1G"));
}

TEST(ChinchonRules, HoldAHandWithItsMeldsFirst) {
  struct {
    const char *Hand, *BySuit, *ByRank;
  } hands[] = {
      {"3U 5U 4U 7U KS 9C 2G", "3U 4U 5U 9C 2G 7U KS", "3U 4U 5U 2G 7U 9C KS"},
      {"HS KS 1G 7U 9G 4C", "1G HS KS 4C 9G 7U", "1G HS KS 4C 7U 9G"},
      {"6G 7G JG 3C 8S 2U KU", "6G 7G JG 3C 2U KU 8S", "6G 7G JG 2U 3C 8S KU"},
      {"6U JU 1G 2C 4S 9S KG", "6U 1G JU 2C KG 4S 9S", "6U 1G JU 2C 4S 9S KG"},
      {"1G 4C 9S KU 6G 2S HC", "4C HC 6G KU 2S 9S 1G", "2S 4C 6G 9S HC KU 1G"},
      {"2C 5C 9C 1C KS 6S 3U", "1C 2C 5C 9C 3U 6S KS", "1C 2C 3U 5C 6S 9C KS"},
      // The run counts more than the set of fives, however the hand is sorted; with a six less both are as good.
      {"5C 6C 7C 5G 5S KU 2G", "5C 6C 7C 2G 5G KU 5S", "5C 6C 7C 2G 5G 5S KU"},
      {"4C 5C 6C 5G 5S KU", "4C 5C 6C 5G KU 5S", "5C 5G 5S 4C 6C KU"},
      // The wild card joins the dearer pair.
      {"4C 6C 1G KS JS 2U 5G", "JS 1G KS 4C 6C 5G 2U", "JS 1G KS 2U 4C 5G 6C"},
      {"2C 3C HS KS 1G 7U 9G", "1G HS KS 2C 3C 9G 7U", "1G HS KS 2C 3C 7U 9G"},
  };
  for (const auto& [hand, bySuit, byRank] : hands)
    for (const bool isBySuit : {true, false}) {
      const auto arranged = chinchon::Arrange(SpanishCards(hand), isBySuit);
      Cards held;
      for (const auto& meld : arranged.Melds) held.insert(held.end(), meld.begin(), meld.end());
      held.insert(held.end(), arranged.Rest.begin(), arranged.Rest.end());
      EXPECT_EQ(held, SpanishCards(isBySuit ? bySuit : byRank)) << hand;
    }
  // A joker and a card that nobody knows
  const auto strange = chinchon::Arrange({{13, 1}, {2, 1}, {0, 0}, {1, 4}}, true).Rest;
  EXPECT_EQ(strange, (Cards{{2, 1}, {1, 4}, {0, 0}, {13, 1}}));
}

TEST(ChinchonRules, CloseWithOneCheapCardLeft) {
  const Cards hand = SpanishCards("3S 4S 5S 7C 7U 7G 2C KU");
  EXPECT_TRUE(chinchon::MayCloseWith({12, 3}, hand));
  EXPECT_FALSE(chinchon::MayCloseWith({2, 1}, hand));
  EXPECT_EQ(chinchon::BestToClose(hand), (Card{12, 3}));
  EXPECT_EQ(chinchon::BestToClose(SpanishCards("2S 3S 4S 5S 6S 7S JS 7C")), (Card{7, 1}));
  EXPECT_FALSE(chinchon::BestToClose(SpanishCards("3S 4S 5S 7C 7U 7G 9C KU")));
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
