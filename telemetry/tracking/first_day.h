#pragma once
#include "telemetry/tracking/tracking_events.h"

namespace telemetry {

// Tells once that a player has done this on the very day on which they first used the app. The marker is where this is
// remembered.
void TrackOnFirstDay(TrackingEvents event, const std::string& marker);

}  // namespace telemetry
