#pragma once
#include <string>
#include <vector>

namespace portal {

// The link that starts the app in a game, by the name of its packed file: "rummy"; or, for "games", in a lobby with all
// of them. What is no such name comes back as it is.
std::string LinkToGame(const std::string& name);
// All names that it knows.
std::vector<std::string> NamesOfGames();

}  // namespace portal
