#pragma once
#include <google/protobuf/any.pb.h>
#include <quillongames/events/core/application/events.pb.h>
#include <quillongames/events/core/events.pb.h>

#include <vector>

#include "localportal/portal.h"

namespace localportal {

// What clients have reported, in the order of its arrival, for tests to look at:
//   EXPECT_EQ(TrackedActions(stage.Portal()).back().trigger(), "BTN_Spin");
std::vector<quillongames::events::core::ClientEnvelope> TrackedEnvelopes(const Portal& portal);

template <class Event>
std::vector<Event> Tracked(const Portal& portal) {
  std::vector<Event> found;
  for (const auto& envelope : TrackedEnvelopes(portal))
    if (Event event; envelope.event().UnpackTo(&event)) found.push_back(std::move(event));
  return found;
}
inline auto TrackedActions(const Portal& portal) {
  return Tracked<quillongames::events::application::ActionTriggeredEvent>(portal);
}

}  // namespace localportal
