#pragma once
#include "localportal/bingo/news.h"

namespace localportal {

// Cards that players give each other, ask for and say thanks for, and those that gems buy.
class BingoGifts : public engine::Owner {
 public:
  BingoGifts(Portal& portal, BingoHall& hall);
  ~BingoGifts() { EndLife(); }

  // Free cards for rooms of this price; the player hears how many there are by now.
  void Give(int64_t player, int64_t price, int count);
  // From one to the other, who hears of it.
  void Hand(int64_t from, int64_t to, int64_t price, int count, bool isThanks) {
    m_hall.Bank().GiveFreeCards(to, price, count);
    Announce(from, to, price, count, isThanks);
  }

 private:
  void Announce(int64_t from, int64_t to, int64_t price, int count, bool isThanks);
  void Take(int64_t player, const rules::bingo::GiftCardsToPlayers& gift);
  void Take(int64_t player, const rules::bingo::AskCards& wish);
  void Take(int64_t player, const rules::bingo::ReplyAskCards& reply);
  void Take(int64_t player, const rules::bingo::ExchangeCardByGems& wish);
  int64_t PriceFor(int64_t player);
  // Of a card that the house pays, whatever the cards cost that it is given for.
  static int64_t OnTheHouse(int64_t price) { return price ? std::min(price, BingoPlayers::DearestFreeCard) : 50; }

  engine::Routine Thank(int64_t resident, int64_t player, int64_t price);
  engine::Routine Reply(int64_t resident, int64_t player, int64_t price);
  engine::Routine Live();

  Portal& m_portal;
  BingoHall& m_hall;
  BingoNews& m_news;
};

}  // namespace localportal
