#include "rules/rummy.h"

#include <gmock/gmock.h>

#include "rules/chance.h"

namespace {

using namespace rules;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

// "AS 2S KH": ranks and suits as people write them.
Cards RummyCards(const std::string& text) {
  static const std::string ranks = "  23456789TJQKA", suits = " CDSH";
  Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

TEST(RummyRules, KnowMelds) {
  for (const char* meld : {"7H 7C 7D", "7H 7C 7D 7S", "AS 2S 3S", "QH KH AH", "4D 2D 3D 5D"})
    EXPECT_TRUE(rummy::IsMeld(RummyCards(meld))) << meld;
  for (const char* other : {"7H 7C", "7H 7H 7D", "KS AS 2S", "2S 3S 4H", "2S 3S 5S", "7H 7C 8D", ""})
    EXPECT_FALSE(rummy::IsMeld(RummyCards(other))) << other;
}

TEST(RummyRules, LayMeldsInOrder) {
  EXPECT_EQ(rummy::Laid(RummyCards("2S 3S AS")), RummyCards("AS 2S 3S"));
  EXPECT_EQ(rummy::Laid(RummyCards("QH AH KH")), RummyCards("QH KH AH"));
  EXPECT_EQ(rummy::Laid(RummyCards("7H 7C 7D")), RummyCards("7C 7D 7H"));
}

TEST(RummyRules, FindTheMeldsOfAHand) {
  EXPECT_THAT(rummy::MeldsIn(RummyCards("AS 2S 3S 4S 9H")),
              UnorderedElementsAre(RummyCards("AS 2S 3S"), RummyCards("AS 2S 3S 4S"), RummyCards("2S 3S 4S")));
  EXPECT_THAT(rummy::MeldsIn(RummyCards("KS AS 2S 9H 9D")), IsEmpty());
  // The seven is wanted twice: the run with it is worth more.
  EXPECT_THAT(rummy::BestSplit(RummyCards("7S 8S 9S 7H 7D 2C")), UnorderedElementsAre(RummyCards("7S 8S 9S")));
  EXPECT_THAT(rummy::BestSplit(RummyCards("6S 7S 8S 9S 9H 9D 2C")),
              UnorderedElementsAre(RummyCards("6S 7S 8S"), RummyCards("9D 9S 9H")));
}

// Every meld that is found is one, and every one that the hand holds is found.
TEST(RummyRules, MissNoMeld) {
  Chance chance(7);
  for (int round = 0; round < 300; ++round) {
    auto deck = DeckOf(Ranks(2, 14));
    chance.Shuffle(deck);
    const Cards hand(deck.begin(), deck.begin() + 10);
    size_t melds = 0;
    for (unsigned some = 0; some < 1u << hand.size(); ++some) {
      Cards cards;
      for (size_t i = 0; i < hand.size(); ++i)
        if (some >> i & 1) cards.push_back(hand[i]);
      melds += rummy::IsMeld(cards);
    }
    ASSERT_EQ(rummy::MeldsIn(hand).size(), melds);
  }
}

}  // namespace
