#pragma once
#include <map>
#include <string>
#include <vector>

#include "rules/bingo_company_messages.h"

namespace bingo {

// The player's albums: what there is to collect, and how many of each thing they have.
struct Albums {
  using Hears = rules::bingo::Messages<rules::bingo::GameLoginProfile, rules::bingo::Collectables,
                                       rules::bingo::AlbumPrizeSuccess, rules::bingo::BuyCollectableSuccess,
                                       rules::bingo::ExchangeCollectableSuccess, rules::bingo::ReceiveCollectable>;
  using Album = rules::bingo::CollectableCategory;

  std::vector<Album> All;  // in their order
  std::string PicturesUrl, GiftUrl;
  std::map<int, int> Owned;  // by thing
  int Trading = 0;           // the album whose prize is on its way
  int64_t Reward = 0;        // for the last one that was traded

  int Count(int thing) const;
  int CollectedIn(const Album& album) const;
  bool IsFull(const Album& album) const { return CollectedIn(album) == int(album.collectablesList.size()); }
  const Album* AlbumOf(int thing) const;
  const Album* Find(int id) const;
  std::string PictureOf(int thing) const { return PicturesUrl + std::to_string(thing) + ".png"; }

  void Take(const rules::bingo::GameLoginProfile& told);
  void Take(const rules::bingo::Collectables& told);
  void Take(const rules::bingo::AlbumPrizeSuccess&);
  void Take(const rules::bingo::BuyCollectableSuccess& told);
  void Take(const rules::bingo::ExchangeCollectableSuccess& told);
  void Take(const rules::bingo::ReceiveCollectable& told) { ++Owned[told.collectableID]; }
};

}  // namespace bingo
