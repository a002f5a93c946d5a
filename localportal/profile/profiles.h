#pragma once
#include <optional>
#include <string>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/profile/profile.pb.h"

namespace localportal {

// What players tell of themselves, and how they think of one another.
class Profiles {
 public:
  explicit Profiles(Portal& portal);

  quillongames::api::profile::GetProfileResponse Read(const Account& who);
  void Save(const Account& who, const quillongames::api::profile::SaveProfileRequest& saved);

  bool HasVoted(int64_t voter, int64_t target);
  // A like counts for, a dislike against; denied takes the vote back.
  void Vote(int64_t voter, int64_t target, quillongames::api::profile::Vote vote);
  int64_t ReputationValue(int64_t player);
  quillongames::api::profile::Reputation ReputationOf(int64_t player);

 private:
  Portal& m_portal;
  Database& m_database;
};

}  // namespace localportal
