#include "shell/start.h"

#include "engine/system.h"
#include "shell/lifecycle/app_tracking.h"
#include "shell/lifecycle/background_manager.h"
#include "shell/notifications/local_push_notifications_scheduler.h"
#include "shell/popup/question.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace shell {
namespace {

// Whoever opens an address leaves the player to the browser.
void SayWhenNoBrowserOpens() {
  auto& app = engine::App::Current();
  app.Get<engine::System>().OnUrlNotOpened(&app.Get<core::INavigationService>(), [] {
    Ask({.title = "INFORMATION", .description = "LINK_NOT_OPENED", .success = "ACCEPT"});
  });
}

}  // namespace

void Start() {
  auto& app = engine::App::Current();
  app.Get<telemetry::ElapsedTimeTrackingService>().EnableTracking(true);
  app.Get<TrackAppFocusScreenViewEvents>();
  app.Get<TapTrackingService>();
  app.Get<BackgroundManager>();
  app.Get<LocalPushNotificationsScheduler>();
  SayWhenNoBrowserOpens();
}

}  // namespace shell
