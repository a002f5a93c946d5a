#pragma once
#include <functional>
#include <string>

#include "engine/app.h"
#include "engine/reply.h"
#include "profile/profile_model.h"
#include "profile/user_profile.h"

namespace profile {

// The signed-in user's friends, as this room needs them. The room that keeps friends provides it.
class IFriends : public engine::Service {
 public:
  virtual void AddFriend(const std::string& userId, engine::Reply<engine::Nothing> reply) = 0;
  virtual void RemoveFriend(const std::string& userId, engine::Reply<engine::Nothing> reply) = 0;
};

// Turns a profile into what screens show, and does what they offer about a user.
class ProfileUtils {
 public:
  static ProfileModel GetProfile(const UserProfile& profile, const std::string& userId);
  static std::string TranslateReputation(api::Reputation reputation);
  static void SetSearchingForAsString(ProfileModel& model);
  static void SetFavouriteGamesAsString(ProfileModel& model);
  // The user in a paragraph: "I'm a girl, 31 years old, from Valencia (Spain). …"
  static std::string BuildFullDescription(const ProfileModel& model);

  using Done = engine::Reply<engine::Nothing>;
  static void AddFriend(const std::string& userId, Done done);
  static void DelFriend(const std::string& userId, Done done);
  static void VoteReputation(const VoteReputationModel& vote, Done done);
};

}  // namespace profile
