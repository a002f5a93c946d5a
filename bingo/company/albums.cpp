#include "bingo/company/albums.h"

#include <algorithm>
#include <utility>

namespace bingo {

using rules::bingo::Collectable;

int Albums::Count(int thing) const {
  const auto owned = Owned.find(thing);
  return owned == Owned.end() ? 0 : owned->second;
}

int Albums::CollectedIn(const Album& album) const {
  return int(std::ranges::count_if(album.collectablesList, [this](const auto& thing) { return Count(thing.id) > 0; }));
}

const Albums::Album* Albums::AlbumOf(int thing) const {
  const auto found = std::ranges::find_if(
      All, [&](const Album& album) { return std::ranges::count(album.collectablesList, thing, &Collectable::id) > 0; });
  return found == All.end() ? nullptr : &*found;
}

const Albums::Album* Albums::Find(int id) const {
  const auto found = std::ranges::find(All, id, &Album::id);
  return found == All.end() ? nullptr : &*found;
}

void Albums::Take(const rules::bingo::GameLoginProfile& told) {
  All = told.profile.CollectableCategory;
  std::ranges::stable_sort(All, {}, &Album::num);
  for (auto& album : All) std::ranges::stable_sort(album.collectablesList, {}, &Collectable::name);
  Owned.clear();
  Trading = 0;
  PicturesUrl = told.profile.Collections_base_url;
  GiftUrl = told.profile.Gift_url;
}

void Albums::Take(const rules::bingo::Collectables& told) {
  Owned.clear();
  for (const auto& thing : told.collectables) Owned.emplace(thing.collectable_id, thing.total);
}

// The prize is the traded album's, whichever the player looks at by now.
void Albums::Take(const rules::bingo::AlbumPrizeSuccess&) {
  const auto* album = Find(std::exchange(Trading, 0));
  if (!album) return;
  Reward = album->reward;
  for (const auto& thing : album->collectablesList) Owned[thing.id] = std::max(0, Owned[thing.id] - 1);
}

void Albums::Take(const rules::bingo::BuyCollectableSuccess& told) {
  if (told.status == "OK") ++Owned[told.id];
}

void Albums::Take(const rules::bingo::ExchangeCollectableSuccess& told) {
  if (told.status == "OK") Owned[told.id] = std::max(0, Owned[told.id] - 1);
}

}  // namespace bingo
