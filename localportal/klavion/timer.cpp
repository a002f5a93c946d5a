#include "localportal/klavion/timer.h"

#include "localportal/klavion/klavion.h"
#include "localportal/klavion/levels.h"

namespace localportal {
namespace {

const Serves slotsTimer([](Portal& portal) {
  auto& timer = portal.Get<SlotsTimer>();
  auto& levels = portal.Get<SlotsLevels>();
  auto& accounts = portal.Get<Accounts>();
  portal.Get<Klavion>().On("/Incentives/CollectTimerBonus/",
                           [&](const Account& who, const Klavion::Form&) -> Klavion::Json {
                             if (timer.SecondsLeft(who.Id) > 0) return Klavion::Refuse(Klavion::NotPossible);
                             const int64_t bonus = levels.TimerBonusOf(who.Id);
                             timer.Begin(who.Id);
                             return {{"ResultCode", 0},
                                     {"BonusAmount", bonus},
                                     {"UpdatedBalance", *accounts.Pay(who.Id, bonus)},
                                     {"SecondsRemainingToCollectTimerBonus", SlotsTimer::Pause}};
                           });
});

}  // namespace

SlotsTimer::SlotsTimer(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_timers (account INTEGER PRIMARY KEY, ready INTEGER)");
}

int64_t SlotsTimer::SecondsLeft(int64_t account) {
  const auto rows = m_database.Ask("SELECT ready FROM slots_timers WHERE account = ?", {account});
  constexpr int64_t LargestSlip = 60;  // of the clock
  const int64_t left = rows.empty() ? 0 : rows.front().Int(0) - Database::Now();
  return left > Pause + LargestSlip ? 0 : std::max<int64_t>(0, left);
}

void SlotsTimer::Begin(int64_t account) {
  m_database.Run("REPLACE INTO slots_timers VALUES (?, ?)", {account, Database::Now() + Pause});
}

}  // namespace localportal
