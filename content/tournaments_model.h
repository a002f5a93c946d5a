#pragma once
#include <chrono>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

namespace content {

// A player's place in a ranking.
struct LeaderboardsPlayerModel {
  std::string id, name, avatarUrl;
  int64_t chips = 0;
  int64_t position = 0;
};

// A tournament that runs, or has just ended, and who leads it.
struct TournamentsModel {
  std::string CSVData;
  std::string TitleKey;  // of a text
  std::string GameType;  // several stand with commas between them
  std::chrono::sys_seconds EndDate;
  std::vector<LeaderboardsPlayerModel> Ranking;

  bool IsFinished() const;
  int TotalPlayers() const { return int(Ranking.size()); }

  // None if the table is no ranking.
  static std::optional<std::vector<LeaderboardsPlayerModel>> ReadRanking(const std::string& csv);
};

}  // namespace content
