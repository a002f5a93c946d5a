#pragma once
#include <string>

#include "core/described.h"

namespace core {

// On the UI bus: the home lobby stands, after a sign-in and after each game.
struct OnLobbyInitialized {};

// On the UI bus: a game's scene is gone.
struct OnGameExited {
  std::string GameId;
  FIELDS(GameId)
};

// On the UI bus: ends the user's session. Whoever holds anything of the user's lets go of it.
struct OnSessionFinished {};

}  // namespace core
