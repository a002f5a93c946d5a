#include "localportal/liveops/bonuses.h"

#include <limits>
#include <sstream>

#include "engine/loop.h"
#include "localportal/accounts/passwords.h"

namespace localportal {
namespace {

using engine::Status;

constexpr int64_t Hour = 3600, Day = 24 * Hour;
constexpr int64_t LargestSlip = 60;  // seconds by which a clock is set back without anybody's notice

}  // namespace

int64_t Bonuses::Midnight() { return Database::Now() - Database::Now() % Day + Day; }

Bonuses::Bonuses(Portal& portal)
    : m_portal(portal),
      m_database(portal.Get<Database>()),
      m_secret(m_database.Remembered("bonuses", Passwords::Random(16))) {
  portal.Get<Accounts>();  // its tables come first
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS claims ("
      "account INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE, bonus TEXT NOT NULL, claimed_at INTEGER NOT "
      "NULL)");
}

int64_t Bonuses::PeriodOf(const std::string& bonus) {
  if (bonus == "hourly") return Hour;
  if (IsInvitation(bonus)) return 7 * Day;
  return bonus == "wheel" || bonus == "calendar" || bonus == "videos" ? Day : 0;
}

Bonuses::Standing Bonuses::Of(int64_t player, const std::string& bonus) {
  const int64_t now = Database::Now(), period = PeriodOf(bonus);
  // What comes daily renews at midnight, so that nobody has to come later each day.
  const int64_t since = period == Day ? Midnight() - Day : period ? now - period + 1 : 0;
  // What was claimed in the future was claimed before the clock was set back. It is not paid again, but by the hour it
  // holds nobody up.
  const int64_t until = period == Day ? Midnight() : period ? now + LargestSlip : std::numeric_limits<int64_t>::max();
  const auto row = m_database
                       .Ask(
                           "SELECT COUNT(*), COUNT(CASE WHEN claimed_at BETWEEN ?1 AND ?2 THEN 1 END), "
                           "COALESCE(MAX(CASE WHEN claimed_at <= ?2 THEN claimed_at END), 0) "
                           "FROM claims WHERE account = ?3 AND bonus = ?4",
                           {since, until, player, bonus})
                       .at(0);
  Standing standing{int(row.Int(0)), int(row.Int(1)), 0};
  if (standing.Claimed > 0 && period) standing.SecondsLeft = (period == Day ? Midnight() : row.Int(2) + period) - now;
  return standing;
}

bool Bonuses::HasClaimedBefore(int64_t player) {
  return !m_database
              .Ask("SELECT 1 FROM claims WHERE account = ? AND claimed_at < ? LIMIT 1", {player, Midnight() - Day})
              .empty();
}

bool Bonuses::HasAnsweredInvitationToday(int64_t player) {
  return !m_database
              .Ask(
                  "SELECT 1 FROM claims WHERE account = ? AND bonus LIKE 'invitation-%' AND claimed_at BETWEEN ? AND ?",
                  {player, Midnight() - Day, Midnight()})
              .empty();
}

std::string Bonuses::SealOf(int64_t player, const std::string& terms) const {
  return Passwords::Digest(m_secret + "/" + std::to_string(player) + "/" + terms);
}

int Bonuses::TurnOf(const std::string& bonus, const Standing& standing) {
  const bool isCounted = bonus == "stake" || bonus == "wheel" || bonus == "calendar" || bonus == "videos";
  return isCounted ? standing.Total + 1 : 1;
}

void Bonuses::Sign(Grant& grant, int64_t player, const std::string& bonus) {
  const std::string terms =
      bonus + " " + std::to_string(TurnOf(bonus, Of(player, bonus))) + " " + std::to_string(grant.resource().amount());
  grant.set_user_id(uint64_t(player));
  grant.set_signature(terms + " " + SealOf(player, terms));
}

std::optional<Refusal> Bonuses::Claim(const Account& player, const Grant& grant) {
  std::string bonus, seal;
  int turn = 0;
  int64_t most = 0;
  std::istringstream(grant.signature()) >> bonus >> turn >> most >> seal;
  const std::string terms = bonus + " " + std::to_string(turn) + " " + std::to_string(most);
  const int64_t amount = grant.resource().amount();
  const bool isOurs = grant.user_id() == uint64_t(player.Id) && seal == SealOf(player.Id, terms) &&
                      (grant.resource().type() == "chips" ? amount > 0 && amount <= most : amount == 0);
  if (!isOurs) return Refusal{Status::PermissionDenied, "nobody granted this"};
  const auto standing = Of(player.Id, bonus);
  const bool isOnce = bonus != "stake" && bonus != "videos";  // until it renews
  if (TurnOf(bonus, standing) != turn || (isOnce && standing.Claimed > 0))
    return Refusal{Status::FailedPrecondition, "claimed already"};
  m_database.Run("INSERT INTO claims (account, bonus, claimed_at) VALUES (?, ?, ?)",
                 {player.Id, bonus, Database::Now()});
  if (amount > 0) m_portal.Get<Accounts>().Pay(player.Id, amount);
  return std::nullopt;
}

}  // namespace localportal
