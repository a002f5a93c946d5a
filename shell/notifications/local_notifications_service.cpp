#include "shell/notifications/local_notifications_service.h"

#include <google/protobuf/util/time_util.h>
#include <quillongames/events/core/application/events.pb.h>

#include "core/event_bus.h"
#include "engine/doors/local_notifications.h"
#include "engine/system.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/tracking/tracking_service.h"

namespace shell {
namespace {

struct Words {
  const char *Title, *Body;
};
const std::map<LocalNotificationsId, Words> AllWords = {
    {LocalNotificationsId::DailyBonus, {"DAILY_BONUS"_text, "DAILY_BONUS_READY"_text}},
    {LocalNotificationsId::HourlyBonus, {"HOURLY_BONUS"_text, "HOURLY_BONUS_READY"_text}},
    {LocalNotificationsId::Retention_D3, {"DAY_3_RETENTION_TITLE"_text, "DAY_3_RETENTION_BODY"_text}},
    {LocalNotificationsId::Retention_D7, {"DAY_7_RETENTION_TITLE"_text, "DAY_7_RETENTION_BODY"_text}},
    {LocalNotificationsId::Retention_D14, {"DAY_14_RETENTION_TITLE"_text, "DAY_14_RETENTION_BODY"_text}},
    {LocalNotificationsId::Retention_D28, {"DAY_28_RETENTION_TITLE"_text, "DAY_28_RETENTION_BODY"_text}},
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
  Get<core::UiBus>().On<OnLanguageChanged>(this, [this](const auto&) {
    for (const auto& [id, at] : m_due)
      if (at > engine::Loop::Current().Utc()) Tell(id);
  });
}

void LocalNotificationsService::DailyBonus(int64_t secondsFromNow) {
  ScheduleLocalPush(LocalNotificationsId::DailyBonus, secondsFromNow);
}

void LocalNotificationsService::HourlyBonus(int64_t secondsFromNow) {
  ScheduleLocalPush(LocalNotificationsId::HourlyBonus, secondsFromNow);
}

void LocalNotificationsService::ScheduleRetentionNotifications() {
  ScheduleLocalPush(LocalNotificationsId::Retention_D3, 3 * day_1);
  ScheduleLocalPush(LocalNotificationsId::Retention_D7, 7 * day_1);
  ScheduleLocalPush(LocalNotificationsId::Retention_D14, 14 * day_1);
  ScheduleLocalPush(LocalNotificationsId::Retention_D28, 28 * day_1);
}

void LocalNotificationsService::ScheduleLocalPush(LocalNotificationsId id, int64_t secondsFromNow) {
  m_due[id] = engine::Loop::Current().Utc() + std::chrono::seconds(secondsFromNow);
  Tell(id);
}

void LocalNotificationsService::Tell(LocalNotificationsId id) const {
  const bool isItalian = Get<MobileLocalization>().CurrentLanguageIndex() == 2;
  const auto& [title, body] = AllWords.at(id);
  const engine::LocalNotification notification{.Id = int(id),
                                               .Title = MobileLocalization::Get(title),
                                               .Body = MobileLocalization::Get(body),
                                               .SmallIcon = isItalian ? "icon_small_it" : "icon_small_en",
                                               .LargeIcon = isItalian ? "icon_large_it" : "icon_large_en",
                                               .At = m_due.at(id)};
  auto& device = Get<engine::LocalNotifications>();
  device.Schedule(notification);
  if (device.AreShown()) Report(notification);
}

}  // namespace shell
