#pragma once
#include "engine/app.h"

namespace telemetry {

enum class ReconnectAnalyticsEvent {
  ConnectionLost,
  ConnectionReconnecting,
  ConnectionRecovered,
  ConnectionRecoveredFailed,
  MatchStarted,
  MatchEnded,
  MatchPlayerLeft,
  RefreshRecovered,
  RefreshRecoveredFailed,
};

// Counts how the table games lose their table and find it again, each under the game that the session is in.
class ReconnectAnalyticsTracker : public engine::Service {
 public:
  void LogEvent(ReconnectAnalyticsEvent event);
};

}  // namespace telemetry
