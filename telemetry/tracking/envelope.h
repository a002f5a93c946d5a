#pragma once
#include <google/protobuf/any.pb.h>
#include <quillongames/events/core/events.pb.h>

namespace telemetry {

// The event with the time, the session and all that the backend wants to know of the sender, as it is now.
quillongames::events::core::ClientEnvelope EnvelopeOf(const google::protobuf::Any& event);

}  // namespace telemetry
