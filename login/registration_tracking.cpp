#include "login/registration_tracking.h"

#include "engine/doors/analytics.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

void TrackRegistration(const std::string& username, const std::string& email, const std::string& platform,
                       const std::string& type) {
  constexpr auto Event = telemetry::TrackingEvents::corvane_complete_registration;
  auto& app = engine::App::Current();
  app.Get<engine::EngineAnalytics>().CustomEvent(telemetry::NameOf(Event),
                                                 {{"username", username}, {"email", email}, {"platform", platform}});
  app.Get<telemetry::TrackingService>().TrackEvent(
      Event, {{"username", username}, {"email", email.empty() ? "NO_EMAIL" : email}, {"type", type}});
}

}  // namespace login
