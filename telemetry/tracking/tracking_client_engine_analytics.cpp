/*
 * Passes events and screens to the engine's analytics. TrackEvent goes through Init each time, so
 * the user is set before the first event that finds a session token.
 */
#include "telemetry/tracking/tracking_client_engine_analytics.h"

#include "engine/doors/analytics.h"
#include "net/session_service.h"
#include "telemetry/tracking/tracking_events.h"

namespace telemetry {

void TrackingClientEngineAnalytics::Init() {
  const auto& session = Get<net::SessionService>();
  // An empty token leaves the flag unset, so the next event tries again; once set, SetUser isn't
  // repeated.
  if (m_knowsUser || session.Token().empty()) return;
  m_knowsUser = true;
  Get<engine::EngineAnalytics>().SetUser(session.UserId());
}

void TrackingClientEngineAnalytics::TrackEvent(const std::string& name, const TextPairs& parameters) {
  Init();
  Get<engine::EngineAnalytics>().CustomEvent(name, parameters);
}

void TrackingClientEngineAnalytics::TrackCurrentScreen(const std::string& screenName, const std::string& screenClass) {
  TrackEvent(NameOf(TrackingEvents::screen_loaded), {{"screen_name", screenName}, {"screen_class", screenClass}});
}

}  // namespace telemetry
