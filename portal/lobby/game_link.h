#pragma once
#include <string>
#include <vector>

#include "portal/lobby/game_names.h"

namespace portal {

// The link that starts the app in a game, by the name of its packed file: "rummy"; or, for "games", in a lobby with all
// of them. What is no such name comes back as it is.
std::string LinkToGame(const std::string& name);
// The link that opens a game in the running app.
std::string LinkToGame(liveops_api::GameType type, const std::string& internalId);
// All names that it knows.
std::vector<std::string> NamesOfGames();

}  // namespace portal
