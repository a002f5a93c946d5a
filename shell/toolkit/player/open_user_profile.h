#pragma once
#include <string>

#include "core/described.h"

namespace shell {

// On the UI bus: the player wants to see somebody's profile.
struct OnOpenUserProfileRequest {
  std::string id;
  std::string name;
  std::string origin;  // where they asked, for example "CHAT"
  bool updateFriendState = false;
  bool isFriend = false;
  FIELDS(id, name, origin, updateFriendState, isFriend)
};

}  // namespace shell
