#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "profile/user_gender.h"

namespace profile {

// A user's profile as the popup shows it, in the player's language.
struct ProfileModel {
  std::string UserId, Username, Avatar;
  int64_t Balance = 0;  // chips
  UserGender Gender = UserGender::Invalid;
  int32_t Age = 0;  // 0: not told
  std::string City, Province, Country;
  std::string Description;
  std::string Reputation;  // a text key
  int64_t ReputationValue = 0;
  std::vector<int32_t> GameIds;
  std::vector<std::string> SearchingFor;  // text keys
  std::string SearchingForAsString, FavouriteGamesAsString;
  bool IsLocalPlayer = false;
};

enum class VoteReputationAction { Like = 0, Dislike = 1 };
struct VoteReputationModel {
  std::string UserId;
  VoteReputationAction Vote = VoteReputationAction::Like;
};

}  // namespace profile
