#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/local_notifications.h"
#include "engine/system.h"
#include "localportal/tracking/tracking.h"
#include "shell/notifications/local_notifications_service.h"
#include "shell/notifications/local_push_notifications_scheduler.h"
#include "shell/portal_events.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"
#include "telemetry/start.h"

using namespace stage::literals;
using testing::ElementsAre;
using testing::Pair;

namespace {

constexpr int64_t Hour = 3600, Day = 24 * Hour;

auto& Device(stage::Stage& stage) {
  return static_cast<engine::PlayLocalNotifications&>(stage.Get<engine::LocalNotifications>());
}

// The reminders that wait: number, and in how many whole hours.
std::map<int, int64_t> Waiting(stage::Stage& stage) {
  std::map<int, int64_t> hours;
  for (const auto& [id, one] : Device(stage).Scheduled())
    hours[id] = std::chrono::round<std::chrono::hours>(*one.At - stage.Loop().Utc()).count();
  return hours;
}

}  // namespace

STORY(Reminders, TakeThePlaceOfTheirOlderSelves) {
  stage.Get<shell::LocalPushNotificationsScheduler>();
  EXPECT_THAT(Waiting(stage), ElementsAre(Pair(2, 24), Pair(3, 72), Pair(4, 168), Pair(5, 336), Pair(6, 672)));
  EXPECT_EQ(Device(stage).Scheduled().at(3).Title, "¿Echamos una partida?");
  EXPECT_EQ(Device(stage).Scheduled().at(3).SmallIcon, "icon_small_en");

  auto& bus = stage.Get<core::UiBus>();
  bus.Send(shell::OnHourlyBonusCollectedFinished());
  bus.Send(shell::OnDailyBonusCollected());
  EXPECT_THAT(Waiting(stage),
              ElementsAre(Pair(1, 24), Pair(2, 4), Pair(3, 72), Pair(4, 168), Pair(5, 336), Pair(6, 672)));

  // Another language changes their words only.
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  EXPECT_EQ(Waiting(stage)[2], 4);
  EXPECT_EQ(Device(stage).Scheduled().at(2).Body, shell::MobileLocalization::Get("HOURLY_BONUS_READY"));

  // Ten hours later the app starts again, in Italian.
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(10));
  stage.Restart();
  stage.Get<shell::LocalPushNotificationsScheduler>();
  stage.Get<shell::MobileLocalization>().SetLanguage("it");  // as at a start, which reads it last
  EXPECT_EQ(Waiting(stage)[1], 14);
  EXPECT_EQ(Device(stage).Scheduled().at(1).SmallIcon, "icon_small_it");
  EXPECT_EQ(Device(stage).Scheduled().at(1).Body, "Ti aspettano fiches gratis. Vieni a prenderle!");

  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(15));
  stage.Restart();
  stage.Get<shell::LocalPushNotificationsScheduler>();
  EXPECT_FALSE(Waiting(stage).contains(1)) << "its day is over";
}

STORY(Reminders, TheOneThatOpenedTheAppIsReported) {
  telemetry::Start();
  stage.Run(0.5_s);
  Device(stage).OpenWith(4);
  stage.Get<shell::LocalPushNotificationsScheduler>();
  stage.Run(0.5_s);
  const auto actions = localportal::TrackedActions(stage.Portal());
  ASSERT_EQ(actions.size(), 1);
  EXPECT_EQ(actions[0].action_name(), "notifications.opened.id.4");
  EXPECT_EQ(shell::GetNotificationType(4), "Retention_D7");
  EXPECT_EQ(shell::GetNotificationType(9), "Undefined");
}
