#include "minigames/bets.h"

#include <algorithm>
#include <cstdlib>

namespace minigames {

std::vector<int64_t> BetWindow(const std::vector<int64_t>& ladder, int64_t chips, const MinigamesConfig& config) {
  const auto length = std::clamp<int64_t>(config.betListLength, 1, std::max<int64_t>(1, int64_t(ladder.size())));
  if (ladder.empty()) return {};
  const float share = config.minBetBankPercentage / 100 * float(chips);
  const auto below = std::ranges::count_if(ladder, [share](int64_t bet) { return float(bet) < share; });
  const auto first = std::clamp<int64_t>(below - 1, 0, int64_t(ladder.size()) - length);
  return {ladder.begin() + first, ladder.begin() + first + length};
}

int64_t Nearest(const std::vector<int64_t>& bets, int64_t before) {
  if (bets.empty()) return 0;
  return *std::ranges::min_element(bets, {}, [before](int64_t bet) { return std::abs(bet - before); });
}

}  // namespace minigames
