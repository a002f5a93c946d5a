#pragma once
#include <cstdint>
#include <string>

#include "localportal/accounts/accounts.h"
#include "quillongames/api/liveops/operation.pb.h"

namespace localportal {

// Chips that players get for nothing, each under a name, and how often: the free chips every hour, wheel and calendar
// every day, a day's videos until all are watched, a stake once for each video, any other gift once. What is worth
// another sum each time is paid only in its turn. An invitation gives none: its answer counts, so that it comes again
// only after a week.
class Bonuses {
 public:
  using Grant = quillongames::api::liveops::GiveEconomicResources;

  explicit Bonuses(Portal& portal);

  // How many times the player may have it until the next time that it renews.
  struct Standing {
    int Total = 0;            // claimed so far
    int Claimed = 0;          // claimed since it renewed
    int64_t SecondsLeft = 0;  // until it renews; 0 if it can be had now
  };
  Standing Of(int64_t player, const std::string& bonus);
  // Whether anything was before today.
  bool HasClaimedBefore(int64_t player);
  static bool IsInvitation(const std::string& bonus) { return bonus.starts_with("invitation-"); }
  bool HasAnsweredInvitationToday(int64_t player);
  // Seconds from one time to the next; 0 if there is no next one.
  static int64_t PeriodOf(const std::string& bonus);
  // When the day ends, in seconds since 1970.
  static int64_t Midnight();

  // Makes a grant out of a bonus: only what was signed here is paid, to this player and up to this amount.
  void Sign(Grant& grant, int64_t player, const std::string& bonus);
  // Pays what the app sends back. Answers why it does not, or nothing.
  std::optional<Refusal> Claim(const Account& player, const Grant& grant);

 private:
  // Which claim of the bonus the next one is, where that counts; else 1.
  static int TurnOf(const std::string& bonus, const Standing& standing);
  std::string SealOf(int64_t player, const std::string& terms) const;

  Portal& m_portal;
  Database& m_database;
  const std::string m_secret;
};

}  // namespace localportal
