#pragma once
#include <string>
#include <string_view>

namespace shell {

// How any screen writes a player's name: "blue river" is Blue River; RIVER and Marco_77 stay as they are.
std::string PlayerName(std::string_view name);

// The same by account: whoever is signed in is called alike on every screen, and a guest is "Guest".
std::string PlayerName(const std::string& userId, std::string_view name);

}  // namespace shell
