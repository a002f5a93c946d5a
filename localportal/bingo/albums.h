#pragma once
#include "localportal/bingo/news.h"

namespace localportal {

// Three albums of six things each, which are bought, given away, found on the way to the next level, and traded in for
// a tenth of what they cost: for more, gifts would win more than cards lose, and chips would change hands as things.
class BingoAlbums : public engine::Owner {
 public:
  static constexpr int MostOfAKind = 5;
  static constexpr int64_t PriceToPrize = 10;

  BingoAlbums(Portal& portal, BingoHall& hall);
  ~BingoAlbums() { EndLife(); }

  static const std::vector<rules::bingo::CollectableCategory>& All();
  // The album that this thing belongs to; null if there is no such thing.
  static const rules::bingo::CollectableCategory* AlbumOf(int thing);
  static int64_t PriceOf(int thing);  // there is such a thing
  int AnyOf(int album);
  int CountOf(int64_t player, int thing);
  void Give(int64_t player, int thing) { Add(player, thing, 1); }

 private:
  void Add(int64_t player, int thing, int count);
  void PayForOldThings();
  void Take(int64_t player, const rules::bingo::AlbumPrize& wish);
  void Take(int64_t player, const rules::bingo::BuyCollectable& wish);
  void Take(int64_t player, const rules::bingo::ExchangeCollectable& gift);
  // One for each mark on the level's bar that the points have reached.
  void GiveLevelGifts(int64_t player);
  void Hand(int64_t from, int64_t to, int thing);
  engine::Routine Return(int64_t resident, int64_t player, int64_t price);

  Portal& m_portal;
  BingoHall& m_hall;
  BingoNews& m_news;
  Database& m_database;
};

}  // namespace localportal
