#pragma once
#include <string>

#include "engine/app.h"
#include "engine/doors/recorder.h"
#include "telemetry/triggers/trigger_type.h"

namespace telemetry {

using engine::TextPairs;

// Somebody who is told what happens in the app. Each takes what concerns it and ignores the rest.
class ITrackingClient : public engine::Service {
 public:
  virtual void TrackEvent(const std::string& /*name*/, const TextPairs& /*parameters*/) {}
  virtual void TrackInstall() {}
  virtual void Init() {}
  virtual void TrackCurrentScreen(const std::string& /*screenName*/, const std::string& /*screenClass*/) {}
  virtual void TrackTrigger(const std::string& /*actionName*/, const std::string& /*source*/, TriggerType /*type*/,
                            const std::string& /*meta*/) {}
};

}  // namespace telemetry
