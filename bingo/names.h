#pragma once
#include <string>

#include "rules/bingo_messages.h"

namespace bingo {

// A player's name as it is shown: each word begins with a capital, and one in capitals stays.
std::string Nickname(const std::string& name);
// The same for the player's own name, which a guest's device has made up: "Guest_" and its beginning.
std::string Alias(const std::string& name, const std::string& device);

// Where a player's picture lies: "bust", "cabecera", "normal", "maxi" or "hud". Empty if there is none.
std::string PictureOf(const rules::bingo::Avatar& avatar, const std::string& player, const std::string& size);

// A picture of its own for a room whose name or image names one, as "Lighthouse" does. Empty: it looks like its kind.
std::string RoomPictureOf(const std::string& scheme, const std::string& name, const std::string& image);

}  // namespace bingo
