#include "telemetry/start.h"

#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/deeplinks/deep_link_sources.h"
#include "telemetry/push/push_service.h"
#include "telemetry/reporting/crash_module.h"
#include "telemetry/tracking/analytics_service.h"
#include "telemetry/tracking/install_time.h"
#include "telemetry/tracking/tracking_service.h"

namespace telemetry {

void Start() {
  auto& app = engine::App::Current();
  app.Get<ReportingServiceCrashModule>();
  KeepInstallTime();
  app.Get<TrackingService>().Init();
  app.Get<AnalyticsService>().Init();
  app.Get<DeepLinkManager>();
  app.Get<DeepLinkOS>();
  app.Get<DeepLinkFB>();
  app.Get<PushNotificationsListener>();
}

}  // namespace telemetry
