#include "profile/user_profile.h"

#include "engine/loop.h"
#include "net/lower.h"

namespace profile {
namespace {

constexpr int64_t DaysInYear = 365;
constexpr int64_t OldestDays = 55114;  // beyond that, some 151 years, nobody has told a birth date

int32_t AgeAt(std::chrono::sys_seconds birth) {
  const auto now = std::chrono::floor<std::chrono::seconds>(engine::Loop::Current().Utc());
  const int64_t days = std::chrono::floor<std::chrono::days>(now - birth).count();
  return days < 0 || days > OldestDays ? 0 : int32_t(days / DaysInYear);
}

}  // namespace

UserProfile::UserProfile(const api::GetProfileResponse& response)
    : Username(response.username()),
      Name(response.name()),
      Avatar(response.avatar_url()),
      Description(response.description()),
      Gender(ParseGender(response.gender())),
      CountryId(response.country_id()),
      Province(response.province()),
      City(response.city()),
      Province_Id(response.province_id()),
      City_Id(response.city_id()),
      GameIds(response.games_id().begin(), response.games_id().end()),
      Searching(response.searching().begin(), response.searching().end()),
      UserReputation(response.reputation()),
      UserReputationValue(response.reputation_value()),
      m_countries(response.country().begin(), response.country().end()) {
  if (response.has_wallet()) UserWallet = response.wallet();
  if (response.has_birth_date()) {
    BirthDate = std::chrono::sys_seconds(std::chrono::seconds(response.birth_date().seconds()));
    Age = AgeAt(*BirthDate);
  }
}

std::string UserProfile::GetLocalizedCountry(const std::string& language) const {
  const auto found = m_countries.find(net::Lower(language));
  return found == m_countries.end() ? std::string() : found->second;
}

}  // namespace profile
