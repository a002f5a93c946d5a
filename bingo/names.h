#pragma once
#include <string>

#include "rules/bingo_messages.h"

namespace bingo {

// Where a player's picture lies: "bust", "cabecera", "normal", "maxi" or "hud". Empty if there is none.
std::string PictureOf(const rules::bingo::Avatar& avatar, const std::string& player, const std::string& size);

// A picture of its own for a room whose name or image names one, as "Lighthouse" does. Empty: it looks like its kind.
std::string RoomPictureOf(const std::string& scheme, const std::string& name, const std::string& image);

}  // namespace bingo
