#include "localportal/klavion/levels.h"

namespace localportal {
namespace {

constexpr int64_t FirstStep = 5'000, ChipsOfPoint = 100;

SlotsLevels::Level LevelAt(int64_t experience) {
  SlotsLevels::Level level{1, experience, FirstStep};
  while (level.Experience >= level.Next) level.Experience -= level.Next, level.Next = ++level.Number * FirstStep;
  return level;
}

}  // namespace

SlotsLevels::SlotsLevels(Portal& portal) : m_database(portal.Get<Database>()) {
  m_database.Run("CREATE TABLE IF NOT EXISTS slots_levels (account INTEGER PRIMARY KEY, experience INTEGER)");
}

int64_t SlotsLevels::StakedBy(int64_t account) {
  const auto rows = m_database.Ask("SELECT experience FROM slots_levels WHERE account = ?", {account});
  return rows.empty() ? 0 : rows.front().Int(0);
}

SlotsLevels::Level SlotsLevels::Of(int64_t account) { return LevelAt(StakedBy(account)); }

SlotsLevels::Stars SlotsLevels::StarsOf(int64_t account) {
  Stars stars{.Number = 0, .Points = StakedBy(account) / ChipsOfPoint};
  for (const auto& star : AllStars) {
    stars.Next = star.FromPoints;
    if (stars.Points < star.FromPoints) return stars;
    ++stars.Number;
    stars.Multiplier = star.Multiplier;
  }
  stars.Next = 0;
  return stars;
}

int64_t SlotsLevels::TimerBonusOf(int64_t account) {
  return int64_t(double(500 + 100 * Of(account).Number) * StarsOf(account).Multiplier);
}

SlotsLevels::Level SlotsLevels::Add(int64_t account, int64_t experience) {
  m_database.Run(
      "INSERT INTO slots_levels VALUES (?1, ?2) ON CONFLICT (account) DO UPDATE SET experience = experience + ?2",
      {account, experience});
  return Of(account);
}

}  // namespace localportal
