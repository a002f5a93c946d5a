#include "slots/best/best_players.h"

#include <algorithm>

namespace slots {

std::vector<Ranked> Ranking(std::vector<Friend> players, const std::string& me) {
  std::ranges::stable_sort(players, std::greater<>(), &Friend::CurrentLevel);
  std::vector<Ranked> ranked;
  for (const auto& one : players)
    ranked.push_back({.place = int32_t(ranked.size()) + 1,
                      .name = one.Name,
                      .picture = one.PicUrl,
                      .level = one.CurrentLevel,
                      .isMine = one.Name == me,
                      .canGetGift = one.GiftBackAllowed,
                      .id = one.SocialNetworkUserId});
  return ranked;
}

}  // namespace slots
