#pragma once
#include <quillongames/events/core/application/events.pb.h>

#include <string>

#include "telemetry/triggers/trigger_type.h"

namespace telemetry {

// A named action as the backend takes it, for those who send it by themselves:
//   Get<TrackingService>().TrackEvent(Action("BTN_Home", "game.poker.match.close", TriggerType::User, meta));
// The source is the control that caused it; empty if none did.
quillongames::events::application::ActionTriggeredEvent Action(const std::string& source, const std::string& actionName,
                                                               TriggerType type, const std::string& meta = {});

// The first 7000 characters, which is what the backend takes of an action's meta.
std::string CutMeta(const std::string& meta);

}  // namespace telemetry
