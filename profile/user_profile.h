#pragma once
#include <chrono>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "profile/user_gender.h"
#include "quillongames/api/profile/profile.pb.h"

namespace profile {

namespace api = quillongames::api::profile;

// What a user shows to others. Empty after a read that failed: then it has no wallet.
struct UserProfile {
  std::string Username;  // the account's
  std::string Name;      // the one that the user gives
  std::string Avatar;
  std::string Description;
  UserGender Gender = UserGender::Invalid;
  std::optional<std::chrono::sys_seconds> BirthDate;
  int32_t Age = 0;  // 0 if there is no birth date
  std::string CountryId, Province, City;
  uint32_t Province_Id = 0;
  int32_t City_Id = 0;
  std::vector<int32_t> GameIds;        // favourite games
  std::vector<std::string> Searching;  // what the user is here for, as text keys
  api::Reputation UserReputation = api::REPUTATION_INVALID;
  int64_t UserReputationValue = 0;
  std::optional<quillongames::api::economy::Wallet> UserWallet;

  UserProfile() = default;
  explicit UserProfile(const api::GetProfileResponse& response);

  // The country's name in a language; empty if it is not known in that one.
  std::string GetLocalizedCountry(const std::string& language) const;

 private:
  std::map<std::string, std::string> m_countries;
};

}  // namespace profile
