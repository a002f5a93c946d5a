#pragma once
#include <cstdint>
#include <optional>
#include <string>

namespace portal {

// What the top bar tells of the player.
struct HUDModel {
  std::string UserId, Username;
  std::string Avatar;  // the picture's address
  int64_t Chips = 0;
  int64_t Level = 0;      // none is shown at 0
  float Progression = 0;  // towards the next level, 0 to 1
};

}  // namespace portal
