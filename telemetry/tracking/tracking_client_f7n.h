#pragma once
#include "telemetry/tracking/tracking_client.h"

namespace telemetry {

// Hands the actions to the portal's own backend. Named events don't concern it.
class TrackingClientF7N : public ITrackingClient {
 public:
  void TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                    const std::string& meta) override;
};

}  // namespace telemetry
