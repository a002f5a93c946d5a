#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "rules/offer.h"

namespace tables {

// A table as lists and cards tell of it before anybody sits there.
struct MatchData {
  struct Player {
    std::string playerId, team;
  };
  rules::Choice choice;  // which options were chosen: mode, goal, seating
  int64_t betValue = 0;
  int64_t access = 0;  // where stakes are free: the least chips that a seat takes
  bool isStarted = false;
  std::vector<Player> players;  // in the same order on every device, whoever came first
  bool HasTeams = false;
  uint32_t Seats = 0;

  // The chips that one must have to sit down.
  int64_t Price() const { return std::max(betValue, access); }
};

}  // namespace tables
