#include "shell/start.h"

#include "shell/lifecycle/app_tracking.h"
#include "shell/lifecycle/background_manager.h"
#include "shell/notifications/local_push_notifications_scheduler.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace shell {

void Start() {
  auto& app = engine::App::Current();
  app.Get<telemetry::ElapsedTimeTrackingService>().EnableTracking(true);
  app.Get<TrackAppFocusScreenViewEvents>();
  app.Get<TapTrackingService>();
  app.Get<BackgroundManager>();
  app.Get<LocalPushNotificationsScheduler>();
}

}  // namespace shell
