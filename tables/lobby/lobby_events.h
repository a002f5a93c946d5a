#pragma once
#include <string>

#include "core/described.h"
#include "engine/reply.h"
#include "shell/callback.h"

// On the UI bus: where the player is among a game's rooms, and what others ask of the lobby.
namespace tables {

// The player sees a room's tables, or sits at one of them.
struct OnRoomOpened {
  std::string roomId, roomName;
  FIELDS(roomId, roomName)
};

// The player wants to write to somebody.
struct OnOpenNewMessageToUserRequest {
  std::string id, name;
  FIELDS(id, name)
};

// The player has accepted a friend's invitation to a table of the game whose lobby is open.
struct OnJoinInGameInvite {
  std::string GameId, GroupId;
  int PlayerPosition = -1;  // below 0: any
  std::string PresetId;
  shell::Callback<std::string> JoinError;  // empty if the player sits there
  FIELDS(GameId, GroupId, PlayerPosition, PresetId)
};

}  // namespace tables
