#pragma once
#include "engine/app.h"
#include "engine/routine.h"

namespace shell {

// Decides when the player is reminded of what, and tells which reminder brought them back.
class LocalPushNotificationsScheduler : public engine::Service {
 public:
  LocalPushNotificationsScheduler();

 private:
  engine::Routine Returned();
  void ReportOpening();
  void TryHourlyBonus();
  void TryDailyBonus();
  void OnDailyBonusCollected();
};

}  // namespace shell
