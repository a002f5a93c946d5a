#pragma once
#include <map>
#include <string>

#include "engine/app.h"
#include "engine/loop.h"

namespace shell {

// The app's reminders. The numbers are their ids on the device and for analytics.
enum class LocalNotificationsId {
  DailyBonus = 1,
  HourlyBonus = 2,
  Retention_D3 = 3,
  Retention_D7 = 4,
  Retention_D14 = 5,
  Retention_D28 = 6,
};
// "DailyBonus", …; "Undefined" for any other number.
std::string GetNotificationType(int id);

// Has the device remind the player, in their language: what waits changes its words with it. A reminder takes the place
// of an earlier one of its kind.
class LocalNotificationsService : public engine::Service {
 public:
  static constexpr int64_t hour_1 = 3600, day_1 = 24 * hour_1;

  LocalNotificationsService();

  void DailyBonus(int64_t secondsFromNow);
  void HourlyBonus(int64_t secondsFromNow);
  // To those who stay away for 3, 7, 14 and 28 days.
  void ScheduleRetentionNotifications();

 private:
  void ScheduleLocalPush(LocalNotificationsId id, int64_t secondsFromNow);
  void Tell(LocalNotificationsId id) const;

  std::map<LocalNotificationsId, engine::Loop::Wall> m_due;
};

}  // namespace shell
