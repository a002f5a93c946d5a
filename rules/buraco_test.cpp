#include "rules/buraco.h"

#include <gmock/gmock.h>

#include "rules/chance.h"

namespace {

using namespace rules;

// "AS 2S KH **": ranks and suits as people write them, and a joker.
Cards BuracoCards(const std::string& text) {
  static const std::string ranks = "  23456789TJQKA*", suits = " HCDS*";
  Cards cards;
  for (size_t i = 0; i + 1 < text.size(); i += 3)
    cards.push_back({int(ranks.find(text[i])), int(suits.find(text[i + 1]))});
  return cards;
}

TEST(BuracoRules, LayMeldsInOrder) {
  struct Case {
    const char *Cards, *Lies;
    bool IsDirty;
  };
  for (const auto& [cards, lies, isDirty] :
       {Case{"5H 3H 4H", "3H 4H 5H", false}, Case{"3S 2S AS", "AS 2S 3S", false}, Case{"KH AH QH", "QH KH AH", false},
        Case{"4H 6H **", "4H ** 6H", true}, Case{"4H 6H 2H", "4H 2H 6H", true},
        Case{"3H 4H 2H 2H", "2H 3H 4H 2H", true}, Case{"KH ** AH", "** KH AH", true},
        Case{"2C 7H 8H", "7H 8H 2C", true}, Case{"7H 7H 7C 2S", "7H 7H 7C 2S", true}}) {
    const auto meld = buraco::MeldOf(BuracoCards(cards), true);
    ASSERT_TRUE(meld) << cards;
    EXPECT_EQ(meld->Lies, BuracoCards(lies)) << cards;
    EXPECT_EQ(meld->IsDirty, isDirty) << cards;
  }
  for (const char* other : {"5H 6H", "5H 6H 7S", "5H ** **", "5H ** 2C", "5H 5H 6H", "2H 2S 2C", "4H 7H **"})
    EXPECT_FALSE(buraco::MeldOf(BuracoCards(other), true)) << other;
  EXPECT_FALSE(buraco::MeldOf(BuracoCards("7H 7C 7D"), false));
}

TEST(BuracoRules, CountBaskets) {
  const std::string all = "AH 2H 3H 4H 5H 6H 7H 8H 9H TH JH QH KH AH";
  const auto of = [&](size_t from, size_t cards) {
    return *buraco::MeldOf(BuracoCards(all.substr(from * 3, cards * 3)), false);
  };
  EXPECT_EQ(of(2, 6).ForBasket(), 0);
  EXPECT_EQ(of(2, 7).ForBasket(), 200);
  EXPECT_EQ(of(1, 13).ForBasket(), 500);
  EXPECT_EQ(of(0, 14).ForBasket(), 1000);
  EXPECT_EQ(buraco::MeldOf(BuracoCards("3H 4H 5H ** 7H 8H 9H"), false)->Points(), 100 + 4 * 5 + 20 + 2 * 10);
  EXPECT_EQ(buraco::Deck().size(), 108u);
}

TEST(BuracoRules, LetNobodyGoOutWithoutABasket) {
  buraco::Board board{.MayTakeDeadHand = false, .Plays = buraco::Mode::Open};
  const auto run = BuracoCards("3H 4H 5H");
  EXPECT_TRUE(board.Lay(run, -1, 5));
  EXPECT_FALSE(board.Lay(run, -1, 4));
  EXPECT_FALSE(board.MayThrow(1));
  board.Melds = {*buraco::MeldOf(BuracoCards("3S 4S 5S ** 7S 8S 9S"), false)};
  EXPECT_FALSE(board.Lay(run, -1, 3));  // it must be a clean one
  board.Plays = buraco::Mode::OpenDirty;
  EXPECT_TRUE(board.Lay(run, -1, 3));
}

TEST(BuracoRules, OfferOnlyWhatCanBeLaid) {
  Chance chance(7);
  for (int round = 0; round < 200; ++round) {
    auto deck = buraco::Deck();
    chance.Shuffle(deck);
    const Cards hand(deck.begin(), deck.begin() + 14);
    buraco::Board board{.Melds = {*buraco::MeldOf(BuracoCards("5H 6H 7H"), true)}, .Plays = buraco::Mode::Closed};
    for (const auto& one : buraco::LayingsOf(hand, board)) {
      Cards rest = hand;
      ASSERT_TRUE(TakeOut(rest, one.Takes));
      ASSERT_EQ(board.Lay(one.Takes, one.Onto, hand.size()), one.Makes);
    }
  }
  // Melds that no rule of ours knows can be told, too.
  buraco::LayingsOf(BuracoCards("3H 4H 5H"), {.Melds = {{.Lies = BuracoCards("** ** **")}, {}}});
  EXPECT_TRUE(buraco::Fits({8, 1}, {}, {.Melds = {*buraco::MeldOf(BuracoCards("5H 6H 7H"), true)}}));
  EXPECT_FALSE(buraco::Fits({9, 1}, BuracoCards("3C"), {.Melds = {*buraco::MeldOf(BuracoCards("5H 6H 7H"), true)}}));
  EXPECT_TRUE(buraco::Fits({9, 1}, BuracoCards("**"), {.Melds = {*buraco::MeldOf(BuracoCards("5H 6H 7H"), true)}}));
}

}  // namespace
