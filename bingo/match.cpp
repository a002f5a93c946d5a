#include "bingo/match.h"

#include <algorithm>

#include "bingo/names.h"

namespace bingo {

using rules::bingo::Card;

namespace {

// A number that is marked already may come below zero; which ones are, the balls tell.
std::vector<Card> Plain(std::vector<Card> cards) {
  for (auto& card : cards)
    for (int& number : card.numbers) number = std::abs(number);
  return cards;
}

}  // namespace

// A room may come without its settings.
int64_t Match::CardPrice() const {
  if (Room.config.CardPrice > 0) return Room.config.CardPrice;
  return Shop.CardPrice > 0 || Shop.Packs.empty() ? Shop.CardPrice : Shop.Packs.front().price;
}

rules::bingo::Goal Match::Goal() const {
  std::vector<std::string> prizes;
  for (const auto& win : Won) prizes.push_back(win.prize);
  return rules::bingo::After(prizes);
}

rules::bingo::Gems Match::Gems() const {
  rules::bingo::Gems all;
  for (const auto& card : Cards)
    for (const auto& hidden : card.gems)
      if (hidden.gems.size() >= 3 && std::ranges::count(Balls, hidden.ball))
        all = {all.blue + hidden.gems[0], all.green + hidden.gems[1], all.red + hidden.gems[2]};
  return all;
}

void Match::Clear() {
  Cards.clear();
  Balls.clear();
  Won.clear();
  HasBegun = false;
}

void Match::Take(const rules::bingo::Joined& joined) {
  *this = {};
  Room = joined.room;
  Room.totalUsers = 0;  // People and the board tell these anew
  Room.jackpot = {};
  GemsForCard = joined.gemsPriceForCard;
}

void Match::Take(const rules::bingo::AvailableForPurchaseUpdated& shop) {
  Shop.Packs = shop.quickPurchase.options;
  // In the room of this name the pack of six has five.
  const auto six = std::ranges::find(Shop.Packs, 6, &Shop::Pack::amount);
  if (Room.name == "VIP" && six != Shop.Packs.end()) six->amount = 5;
  Shop.Cards = shop.chooseCards.options;
  Shop.Bought = shop.purchasedCardsAmount;
  Shop.FreeCards = shop.quickPurchase.freeCardAmount;
  Shop.Most = {shop.automaticPurchase.maxAmountOfCards, shop.automaticPurchase.maxAmountOfMatches};
  Shop.CardPrice = shop.automaticPurchase.cardPrice;
}

void Match::Take(const rules::bingo::UpdateFreeCards& told) {
  if (told.freeCardsStatus.price == CardPrice()) Shop.FreeCards = told.freeCardsStatus.total;
}

void Match::Take(const rules::bingo::PrizeBoardUpdated& board) {
  if (board.id != Room.id || board.prizes.empty()) return;
  Board = board;
  Board.playing = false;  // Cards tell it, and the server does not take it back
}

void Match::Take(const rules::bingo::Started& match) {
  Clear();
  Extra.reset();
  HasBegun = true;
  Cards = Plain(match.cards);
  if (Shop.Running.Matches > 0 && --Shop.Running.Matches == 0) Shop.Running = {};
}

void Match::Take(const rules::bingo::Updated& match) {
  Clear();
  if (match.roomId != Room.id) return;
  Cards = Plain(match.cards);
  std::erase_if(Cards, [](const Card& card) { return !card.purchased; });
  Balls = match.calledNumbers;
  HasBegun = !Balls.empty();
  for (const auto& winner : match.currentWinners) {
    auto win = std::ranges::find(Won, winner.prize.type, &Win::prize);
    if (win == Won.end()) win = Won.insert(win, {winner.prize.type, winner.prize.reward, {}, {}, {}, {}});
    win->ids.push_back(winner.userID);
    win->names.push_back(winner.name);
    const auto face = std::ranges::find(People, winner.userID, &rules::bingo::Player::id);
    win->faces.push_back(face == People.end() ? std::string() : PictureOf(face->avatar, winner.userID, "bust"));
    win->shares.push_back(0);
  }
}

void Match::Take(const rules::bingo::NumberCalled& ball) {
  if (ball.roomID != Room.id || std::ranges::count(Balls, ball.number)) return;
  Balls.push_back(ball.number);
  HasBegun = true;
}

void Match::Take(const rules::bingo::PrizeCalled& prize) {
  if (!prize.id.empty() && prize.id != Room.id) return;
  Win win{prize.prize.type, prize.prize.reward, {}, {}, {}, {}};
  for (const auto& winner : prize.winners) {
    win.ids.push_back(winner.id);
    win.names.push_back(winner.name);
    win.faces.push_back(PictureOf({.avatar_url = winner.avatarUrl, .hash = winner.hash}, winner.id, "bust"));
  }
  for (const auto& share : prize.playersPrizeInfo) win.shares.push_back(share.reward);
  win.shares.resize(win.ids.size());
  Won.push_back(std::move(win));
}

// The card and all balls are known only now: the offer comes before the last ones.
void Match::Take(const rules::bingo::Ended&) {
  const auto card = Extra ? std::ranges::find(Cards, Extra->CardId, &Card::id) : Cards.end();
  if (card == Cards.end()) {
    Extra.reset();  // also one that is left from an earlier match
  } else {
    Extra->Card = *card;
    Extra->Called = Balls;
    Extra->IsOpen = true;
  }
  Clear();
}

void Match::Take(const rules::bingo::ExtraBallOffer& offer) {
  Extra = ExtraBalls{};
  Extra->Price = offer.extraBallPrice;
  Extra->Reward = offer.extraBallReward;
  Extra->CardId = offer.indexCardId;
}

void Match::Take(const rules::bingo::ExtraBallResponse& ball) {
  if (!Extra) return;
  Extra->Drawn.push_back(ball.ballNumber);
  if (ball.hasPrize) Extra->Won = ball.prize;
}

}  // namespace bingo
