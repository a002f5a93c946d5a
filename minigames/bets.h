#pragma once
#include <cstdint>
#include <vector>

#include "core/described.h"

namespace minigames {

// Which stakes are offered: so many of them, beginning with the highest below that share of the player's chips.
struct MinigamesConfig {
  float minBetBankPercentage = 1;
  int betListLength = 4;
  FIELDS(minBetBankPercentage, betListLength)
};

// From a sorted ladder; never more than there are.
std::vector<int64_t> BetWindow(const std::vector<int64_t>& ladder, int64_t chips, const MinigamesConfig& config);
// The one that is closest to what was staked before.
int64_t Nearest(const std::vector<int64_t>& bets, int64_t before);

}  // namespace minigames
