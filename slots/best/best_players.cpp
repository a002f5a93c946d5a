#include "slots/best/best_players.h"

#include <algorithm>

#include "net/session_service.h"
#include "shell/toolkit/player/player_name.h"

namespace slots {

std::vector<Ranked> Ranking(std::vector<Friend> players) {
  const auto& session = engine::App::Current().Get<net::SessionService>();
  std::ranges::stable_sort(players, std::greater<>(), &Friend::CurrentLevel);
  std::vector<Ranked> ranked;
  for (const auto& one : players) {
    const bool isMine = one.Name == session.Username();
    ranked.push_back({.place = int32_t(ranked.size()) + 1,
                      .name = shell::PlayerName(isMine ? session.UserId() : std::string(), one.Name),
                      .picture = one.PicUrl,
                      .level = one.CurrentLevel,
                      .isMine = isMine,
                      .canGetGift = one.GiftBackAllowed,
                      .id = one.SocialNetworkUserId});
  }
  return ranked;
}

}  // namespace slots
