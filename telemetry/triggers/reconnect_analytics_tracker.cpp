/*
 * Turns a reconnect event into the analytics event at the same place in a table and sends it with
 * the session's parent game.
 */
#include "telemetry/triggers/reconnect_analytics_tracker.h"

#include <QtCore/QDebug>
#include <array>

#include "net/session_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace telemetry {

void ReconnectAnalyticsTracker::LogEvent(ReconnectAnalyticsEvent event) {
  using enum TrackingEvents;
  // The order must follow the enum, whose value is the index: MatchEnded is 5 and picks
  // match_ended.
  static constexpr std::array Names = {
      connection_lost, connection_reconnecting, connection_recovered, connection_recovered_failed, match_started,
      match_ended,     match_player_left,       refresh_recovered,    refresh_recovered_failed};
  if (size_t(event) >= Names.size()) {
    qWarning("[WebAnalyticsTracker] analytics event dictionary does NOT contain %d", int(event));
    return;
  }
  Get<TrackingService>().TrackEvent(Names[size_t(event)], {{"gameId", Get<net::SessionService>().ParentGameId()}});
}

}  // namespace telemetry
