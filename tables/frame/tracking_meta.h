#pragma once
#include <string>

#include "core/described.h"

namespace tables {

// What goes with the actions that tables take down.
struct MatchIdMeta {
  std::string matchId;  // the table's id
  FIELDS(matchId)
};
struct RoomNameMeta {
  std::string roomName;
  FIELDS(roomName)
};

// "game.rummy.match.close", for the game whose table the player is at.
std::string ActionOf(const std::string& what);

}  // namespace tables
