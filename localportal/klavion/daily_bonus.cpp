#include "localportal/klavion/daily_bonus.h"

namespace localportal {
namespace {

const Serves slotsDailyBonus([](Portal& portal) {
  auto& bonus = portal.Get<SlotsDailyBonus>();
  auto& accounts = portal.Get<Accounts>();
  portal.Get<Klavion>().On(
      "/Incentives/ProcessDailyBonus/", [&](const Account& who, const Klavion::Form&) -> Klavion::Json {
        const int64_t chips = bonus.Take(who.Id);
        if (!chips) return Klavion::Refuse(Klavion::NotPossible);
        return {{"ResultCode", 0}, {"AmountWon", chips}, {"Balance", *accounts.Pay(who.Id, chips)}};
      });
});

}  // namespace

SlotsDailyBonus::SlotsDailyBonus(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_daily (account INTEGER PRIMARY KEY, day INTEGER, chips INTEGER)");
}

void SlotsDailyBonus::Offer(int64_t account, int64_t day, int64_t chips) {
  m_database.Run("REPLACE INTO slots_daily VALUES (?, ?, ?)", {account, day, chips});
}

Klavion::Json SlotsDailyBonus::Tell(int64_t account) {
  const auto rows = m_database.Ask("SELECT day, chips FROM slots_daily WHERE account = ?", {account});
  if (rows.empty()) return {{"AllowDailyBonus", false}};
  return {{"AllowDailyBonus", true}, {"DayOrdinal", rows.front().Int(0)}, {"WinAmount", rows.front().Int(1)}};
}

int64_t SlotsDailyBonus::Take(int64_t account) {
  const auto rows = m_database.Ask("SELECT chips FROM slots_daily WHERE account = ?", {account});
  m_database.Run("DELETE FROM slots_daily WHERE account = ?", {account});
  return rows.empty() ? 0 : rows.front().Int(0);
}

}  // namespace localportal
