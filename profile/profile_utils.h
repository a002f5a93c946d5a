#pragma once
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "profile/profile_model.h"
#include "profile/user_profile.h"

namespace profile {

// Turns a profile into what screens show, and does what they offer about a user.
class ProfileUtils {
 public:
  static ProfileModel GetProfile(const UserProfile& profile, const std::string& userId);
  static std::string TranslateReputation(api::Reputation reputation);
  static void SetSearchingForAsString(ProfileModel& model);
  static void SetFavouriteGamesAsString(ProfileModel& model);
  // The user in a paragraph: "I'm a girl, 31 years old, from Valencia (Spain). …"
  static std::string BuildFullDescription(const ProfileModel& model);
  static void VoteReputation(const VoteReputationModel& vote, engine::Reply<engine::Nothing> done);
};

}  // namespace profile
