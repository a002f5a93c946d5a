#include "shell/notifications/local_push_notifications_scheduler.h"

#include <quillongames/events/core/application/events.pb.h>

#include <QtCore/QDateTime>

#include "core/event_bus.h"
#include "engine/doors/local_notifications.h"
#include "engine/preferences.h"
#include "engine/system.h"
#include "liveops/live_ops_service.h"
#include "shell/notifications/local_notifications_service.h"
#include "shell/portal_events.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace shell {
namespace {

constexpr const char* CollectedKey = "dailyBonusTimeStamp";
constexpr int64_t Hour = LocalNotificationsService::hour_1, Day = LocalNotificationsService::day_1;

int64_t Now() { return std::chrono::system_clock::to_time_t(engine::Loop::Current().Utc()); }

}  // namespace

LocalPushNotificationsScheduler::LocalPushNotificationsScheduler() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnHourlyBonusCollectedFinished>(
      this, [this](const auto&) { Get<LocalNotificationsService>().HourlyBonus(4 * Hour); });
  bus.On<shell::OnDailyBonusCollected>(this, [this](const auto&) { OnDailyBonusCollected(); });
  Get<engine::System>().OnFocus(this, [this](bool hasFocus) {
    if (hasFocus) Returned();
  });

  ReportOpening();
  Get<LocalNotificationsService>().ScheduleRetentionNotifications();
  TryHourlyBonus();
  TryDailyBonus();
}

engine::Routine LocalPushNotificationsScheduler::Returned() {
  co_await engine::NextFrame();
  ReportOpening();
  Get<LocalNotificationsService>().ScheduleRetentionNotifications();
  TryHourlyBonus();
}

void LocalPushNotificationsScheduler::ReportOpening() {
  const int id = Get<engine::LocalNotifications>().LastOpened();
  if (id == -1) return;
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource("notifications.opened.id." + std::to_string(id),
                                                                     telemetry::TriggerType::Automatic);
  quillongames::events::application::NotificationOpenedEvent event;
  event.set_id(std::to_string(id));
  event.set_type(GetNotificationType(id));
  Get<telemetry::TrackingService>().TrackEvent(event);
}

void LocalPushNotificationsScheduler::TryHourlyBonus() {
  const auto& liveOps = Get<liveops::LiveOpsService>();
  const auto shop = liveOps.GetIAPPopUpInfo();
  int64_t seconds = Day;
  if (shop) {
    if (shop->buttons().empty() || !shop->buttons(0).behaviour().has_recurrent_timer()) return;
    seconds = liveOps.CountdownOf(shop->buttons(0).behaviour().recurrent_timer()).SecondsLeft();
  }
  if (seconds > 0) Get<LocalNotificationsService>().HourlyBonus(seconds);
}

void LocalPushNotificationsScheduler::TryDailyBonus() {
  const std::string stored = Get<engine::Preferences>().GetString(CollectedKey);
  const auto collected = QDateTime::fromString(QString::fromStdString(stored), Qt::ISODate);
  if (!collected.isValid()) return;
  const int64_t left = Day - (Now() - collected.toSecsSinceEpoch());
  if (left > 0) Get<LocalNotificationsService>().DailyBonus(left);
}

void LocalPushNotificationsScheduler::OnDailyBonusCollected() {
  Get<LocalNotificationsService>().DailyBonus(Day);
  auto& preferences = Get<engine::Preferences>();
  preferences.SetString(CollectedKey,
                        QDateTime::fromSecsSinceEpoch(Now(), Qt::UTC).toString(Qt::ISODate).toStdString());
  preferences.Save();
}

}  // namespace shell
