#include "login/screens/mobile_controller.h"

#include "telemetry/triggers/action_triggers_tracker.h"

namespace login {

void MobileController::TrackScreenView(const std::string& screen, bool isOpen, telemetry::TriggerType type) const {
  Get<telemetry::ActionTriggersTracker>().TrackTriggerWithAutoSource(screen + (isOpen ? ".open" : ".close"), type);
}

}  // namespace login
