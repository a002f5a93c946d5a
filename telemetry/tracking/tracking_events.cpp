/*
 * Finds an event's name through Qt's meta-enum, or gives its number if it has none.
 */
#include "telemetry/tracking/tracking_events.h"

#include <QtCore/QMetaEnum>

namespace telemetry {

std::string NameOf(TrackingEvents event) {
  const char* name = QMetaEnum::fromType<TrackingEvents>().valueToKey(int(event));
  return name ? name : std::to_string(int(event));
}

}  // namespace telemetry
