#include <gmock/gmock.h>

#include "rummy/hand.h"

namespace {

using rummy::Hand;
using testing::ElementsAre;

rules::Cards CardsFrom(const std::string& text) {
  static const std::string ranks = "  23456789TJQKA", suits = " CDSH";
  rules::Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

std::string Order(const Hand& hand) {
  std::string text;
  for (const auto& card : hand.Shown())
    text += std::string(text.empty() ? "" : " ") + "  23456789TJQKA"[card.Is.Rank] + " CDSH"[card.Is.Suit] +
            (card.Ribbon < 0 ? "" : std::to_string(card.Ribbon));
  return text;
}

TEST(RummyHand, PutsMeldsFirstAndTheRestInOrder) {
  Hand hand;
  hand.Hold(CardsFrom("KH 3S 7C 2S 7D 7H AS"));
  EXPECT_EQ(Order(hand), "AS0 2S0 3S0 7C1 7D1 7H1 KH");
  // Seven of hearts is wanted by a run and a set.
  hand.Hold(CardsFrom("7C 7D 7H 8H 9H KS 2C"));
  EXPECT_EQ(Order(hand), "7H0 8H0 9H0 2C 7C 7D KS");
  hand.Sort(false);
  EXPECT_EQ(Order(hand), "7C0 7D0 7H0 2C 8H 9H KS");
}

TEST(RummyHand, RaisesAMeldThenACardThenNone) {
  Hand hand;
  hand.Hold(CardsFrom("AS 2S 3S KH"));
  const auto two = CardsFrom("2S")[0];
  hand.Tap(two);
  EXPECT_EQ(hand.Raised(), CardsFrom("AS 2S 3S"));
  hand.Tap(two);
  EXPECT_EQ(hand.Raised(), CardsFrom("2S"));
  hand.Tap(two);
  EXPECT_THAT(hand.Raised(), ElementsAre());
  // A card that has gone and comes back is an ordinary one.
  hand.Tap(two);
  hand.Hold(CardsFrom("AS 3S KH"));
  hand.Hold(CardsFrom("AS 2S 3S KH"));
  EXPECT_EQ(hand.Raised(), CardsFrom("AS 3S"));
}

}  // namespace
