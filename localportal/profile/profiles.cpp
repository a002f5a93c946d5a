/*
 * Keeps in the database what players write about themselves and how they vote on one another. Read
 * puts a profile together from the account, the saved JSON, the votes and the names in Places;
 * Save replaces the JSON as a whole. Reputation isn't stored: it is summed from the votes whenever
 * somebody asks, so there is no second figure to keep in step.
 */
#include "localportal/profile/profiles.h"

#include <google/protobuf/util/json_util.h>

#include "localportal/profile/avatars.h"
#include "localportal/profile/places.h"

namespace localportal {

using namespace quillongames::api::profile;

Profiles::Profiles(Portal& portal) : m_portal(portal), m_database(portal.Get<Database>()) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS profiles ("
      "account INTEGER PRIMARY KEY REFERENCES accounts ON DELETE CASCADE, saved TEXT NOT NULL)");  // as JSON
  // The key over voter and target leaves room for one vote per pair, which is what lets Vote
  // replace an earlier one.
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS votes ("
      "voter INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "target INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "vote INTEGER NOT NULL, PRIMARY KEY (voter, target))");
}

GetProfileResponse Profiles::Read(const Account& who) {
  SaveProfileRequest saved;
  // No row or one. Without a row, saved keeps its defaults and the profile shows empty fields.
  for (const auto& row : m_database.Ask("SELECT saved FROM profiles WHERE account = ?", {who.Id}))
    google::protobuf::util::JsonStringToMessage(row.Text(0), &saved);

  GetProfileResponse profile;
  profile.set_username(who.Username);
  profile.set_gender(who.Gender);
  profile.set_avatar_url(AvatarOf(m_portal, who));
  auto* chips = profile.mutable_wallet()->add_resources();
  chips->set_type("chips");
  chips->set_amount(who.Chips);
  profile.set_reputation_value(ReputationValue(who.Id));
  profile.set_reputation(ReputationOf(who.Id));

  profile.set_name(saved.name());
  profile.set_description(saved.description());
  // Copying without the test would mark an unset date as present.
  if (saved.has_birth_date()) *profile.mutable_birth_date() = saved.birth_date();
  *profile.mutable_searching() = saved.searching();
  *profile.mutable_games_id() = saved.games_id();
  *profile.mutable_languages() = saved.languages();

  const auto& places = m_portal.Get<Places>();
  const auto provinces = places.Provinces(saved.country_id());
  const auto cities = places.Cities(saved.country_id(), saved.province_id());
  // A number that isn't in the map gives an empty name. Unset numbers are 0, which Places never
  // gives out, so they end here too.
  const auto nameOf = [](const auto& names, auto id) {
    const auto found = names.find(id);
    return found == names.end() ? std::string() : found->second;
  };
  profile.set_country_id(saved.country_id());
  profile.set_province_id(saved.province_id());
  profile.set_city_id(saved.city_id());
  profile.set_province(nameOf(provinces, saved.province_id()));
  profile.set_city(nameOf(cities, saved.city_id()));
  for (const auto& [language, name] : places.Country(saved.country_id())) (*profile.mutable_country())[language] = name;
  return profile;
}

void Profiles::Save(const Account& who, const SaveProfileRequest& saved) {
  std::string json;
  google::protobuf::util::MessageToJsonString(saved, &json);
  m_database.Run("INSERT OR REPLACE INTO profiles (account, saved) VALUES (?, ?)", {who.Id, json});
}

bool Profiles::HasVoted(int64_t voter, int64_t target) {
  return !m_database.Ask("SELECT 1 FROM votes WHERE voter = ? AND target = ?", {voter, target}).empty();
}

void Profiles::Vote(int64_t voter, int64_t target, quillongames::api::profile::Vote vote) {
  if (vote == VOTE_DENIED) {
    m_database.Run("DELETE FROM votes WHERE voter = ? AND target = ?", {voter, target});
    return;
  }
  // Anything but VOTE_POSITIVE is stored as -1, so callers sort out VOTE_INVALID first.
  m_database.Run("INSERT OR REPLACE INTO votes (voter, target, vote) VALUES (?, ?, ?)",
                 {voter, target, int64_t(vote == VOTE_POSITIVE ? 1 : -1)});
}

int64_t Profiles::ReputationValue(int64_t player) {
  // SUM over no rows is NULL, which COALESCE turns into 0; the query gives one row in any case, so
  // at(0) holds.
  return m_database.Ask("SELECT COALESCE(SUM(vote), 0) FROM votes WHERE target = ?", {player}).at(0).Int(0);
}

Reputation Profiles::ReputationOf(int64_t player) {
  // Tells a player without votes from one whose votes cancel out: one like and one dislike sum to
  // 0 and give REPUTATION_AVERAGE.
  if (m_database.Ask("SELECT 1 FROM votes WHERE target = ?", {player}).empty()) return REPUTATION_INVALID;
  const int64_t value = ReputationValue(player);
  // The bounds must stay in falling order, since the first that fits wins: 19 gives GOOD, -1 gives
  // BAD, and -21 passes them all.
  for (const auto& [least, reputation] :
       std::initializer_list<std::pair<int64_t, Reputation>>{{50, REPUTATION_EXCELLENT},
                                                             {20, REPUTATION_VERY_GOOD},
                                                             {5, REPUTATION_GOOD},
                                                             {1, REPUTATION_NORMAL},
                                                             {0, REPUTATION_AVERAGE},
                                                             {-5, REPUTATION_BAD},
                                                             {-20, REPUTATION_VERY_BAD}})
    if (value >= least) return reputation;
  return REPUTATION_AWFUL;
}

}  // namespace localportal
