/*
 * Passes a trigger on as an Action, which takes the source before the name; CutMeta limits the
 * meta to 7000 UTF-16 units.
 */
#include "telemetry/tracking/tracking_client_f7n.h"

#include "telemetry/tracking/analytics_service.h"
#include "telemetry/triggers/action.h"

namespace telemetry {

void TrackingClientF7N::TrackTrigger(const std::string& actionName, const std::string& source, TriggerType type,
                                     const std::string& meta) {
  Get<AnalyticsService>().Track(Action(source, actionName, type, CutMeta(meta)));
}

}  // namespace telemetry
