#include "shell/notifications/local_notifications_service.h"

#include <google/protobuf/util/time_util.h>
#include <quillongames/events/core/application/events.pb.h>

#include "engine/doors/local_notifications.h"
#include "engine/system.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/tracking/tracking_service.h"

namespace shell {
namespace {

struct Retention {
  LocalNotificationsId Id;
  int Days;
  const char *Title, *Body;
};
constexpr Retention Retentions[] = {
    {LocalNotificationsId::Retention_D3, 3, "DAY_3_RETENTION_TITLE"_text, "DAY_3_RETENTION_BODY"_text},
    {LocalNotificationsId::Retention_D7, 7, "DAY_7_RETENTION_TITLE"_text, "DAY_7_RETENTION_BODY"_text},
    {LocalNotificationsId::Retention_D14, 14, "DAY_14_RETENTION_TITLE"_text, "DAY_14_RETENTION_BODY"_text},
    {LocalNotificationsId::Retention_D28, 28, "DAY_28_RETENTION_TITLE"_text, "DAY_28_RETENTION_BODY"_text},
};

void Report(const engine::LocalNotification& notification) {
  quillongames::events::application::NotificationSetEvent event;
  event.set_id(std::to_string(notification.Id));
  event.set_type(GetNotificationType(notification.Id));
  event.mutable_set_timestamp()->set_seconds(std::chrono::system_clock::to_time_t(*notification.At));
  engine::App::Current().Get<telemetry::TrackingService>().TrackEvent(event);
}

}  // namespace

std::string GetNotificationType(int id) {
  constexpr const char* Names[] = {"DailyBonus",   "HourlyBonus",   "Retention_D3",
                                   "Retention_D7", "Retention_D14", "Retention_D28"};
  return id >= 1 && id <= int(std::size(Names)) ? Names[id - 1] : "Undefined";
}

LocalNotificationsService::LocalNotificationsService() {
  auto& device = Get<engine::LocalNotifications>();
  device.AddChannel({.Id = "id_channel", .Name = "Default channel", .Description = "This is a channel"});
  device.DismissAll();
  // Who is back needs no reminder any more.
  Get<engine::System>().OnFocus(this, [&device](bool hasFocus) {
    if (hasFocus) device.DismissAll();
  });
}

void LocalNotificationsService::DailyBonus(int64_t secondsFromNow) {
  ScheduleLocalPush(LocalNotificationsId::DailyBonus, MobileLocalization::Get("DAILY_BONUS"),
                    MobileLocalization::Get("DAILY_BONUS_READY"), secondsFromNow);
}

void LocalNotificationsService::HourlyBonus(int64_t secondsFromNow) {
  ScheduleLocalPush(LocalNotificationsId::HourlyBonus, MobileLocalization::Get("HOURLY_BONUS"),
                    MobileLocalization::Get("HOURLY_BONUS_READY"), secondsFromNow);
}

void LocalNotificationsService::ScheduleRetentionNotifications() {
  for (const auto& [id, days, title, body] : Retentions)
    ScheduleLocalPush(id, MobileLocalization::Get(title), MobileLocalization::Get(body), days * day_1);
}

void LocalNotificationsService::ScheduleLocalPush(LocalNotificationsId id, const std::string& title,
                                                  const std::string& body, int64_t secondsFromNow) {
  const bool isItalian = Get<MobileLocalization>().CurrentLanguageIndex() == 2;
  engine::LocalNotification notification{.Id = int(id), .Title = title, .Body = body};
  notification.SmallIcon = isItalian ? "icon_small_it" : "icon_small_en";
  notification.LargeIcon = isItalian ? "icon_large_it" : "icon_large_en";
  notification.At = engine::Loop::Current().Utc() + std::chrono::seconds(secondsFromNow);
  auto& device = Get<engine::LocalNotifications>();
  device.Schedule(notification);
  if (device.AreShown()) Report(notification);
}

}  // namespace shell
