#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/described.h"

namespace profile {

struct LastPlayedGamesEntry {
  std::string Game;        // the live-ops game type's name: "Rummy"
  std::string InternalId;  // the game within its type
  int32_t Id = 0;
  int64_t Timestamp = 0;  // local time in ticks of 100 ns since the year 1
  FIELDS(Game, InternalId, Id, Timestamp)
};

// The record as it is stored, in the order in which the games were first opened.
struct LastPlayedGames {
  std::vector<LastPlayedGamesEntry> Games;
  FIELDS(Games)
};

}  // namespace profile
