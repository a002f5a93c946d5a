#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace tables {

// What was paid in a match before my eyes, by player. It is of no concern to the match itself.
struct Payments {
  std::map<std::string, int64_t> To;

  // Of each winner: mine if I am one of them, else what another one was paid. Without that, the part of the pot.
  int64_t PrizeOf(const std::vector<std::string>& winners, const std::string& me, int64_t part) const {
    if (const auto mine = To.find(me); mine != To.end() && std::ranges::count(winners, me)) return mine->second;
    for (const auto& winner : winners)
      if (const auto paid = To.find(winner); paid != To.end()) return paid->second;
    return part;
  }
  bool operator==(const Payments&) const { return true; }
};

}  // namespace tables
