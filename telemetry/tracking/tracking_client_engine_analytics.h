#pragma once
#include "telemetry/tracking/tracking_client.h"

namespace telemetry {

// Feeds the engine's own analytics, which learn the player's id with the first event after sign-in.
class TrackingClientEngineAnalytics : public ITrackingClient {
 public:
  void Init() override;
  void TrackEvent(const std::string& name, const TextPairs& parameters) override;
  void TrackCurrentScreen(const std::string& screenName, const std::string& screenClass) override;

 private:
  bool m_knowsUser = false;
};

}  // namespace telemetry
