#pragma once
#include <string>
#include <vector>

#include "core/described.h"
#include "core/storage/player_pref_utils.h"

namespace friends {

// A friend of the player's at Facebook who plays here.
struct FBFriend {
  std::string name, id;
  std::string pictureUrl;  // empty if there is no picture of their own
  FIELDS(name, id, pictureUrl)
};

// What Facebook told at the last sign-in there. It lies in engine::Preferences and not with the account, since it
// speaks of other people.
class FacebookFriends {
 public:
  static constexpr const char* Key = core::PlayerPrefUtils::FacebookFriendsKey;

  static void Keep(const std::vector<FBFriend>& friends);
  static std::vector<FBFriend> Read();
  static void Forget();
};

}  // namespace friends
