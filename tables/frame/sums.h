#pragma once
#include <map>
#include <string>
#include <vector>

namespace tables {

// Where points add up over the rounds of a match: the rows of the score table, and what stands in them.
inline const std::vector<std::string> SumRows = {"SCORES_ROUND", "SCORES_BEFORE", "SCORES_TOTAL"};

// Whoever did not play the round, or has bought a way back since, has nothing to add up.
inline std::vector<std::string> SumOf(const std::map<std::string, int>& round, const std::string& player, int total) {
  const auto found = round.find(player);
  if (found == round.end()) return {"–", "–", std::to_string(total)};
  const int points = found->second;
  return {(points > 0 ? "+" : "") + std::to_string(points), std::to_string(total - points), std::to_string(total)};
}

}  // namespace tables
