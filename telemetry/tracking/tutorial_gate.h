#pragma once
#include "engine/app.h"

namespace telemetry {

// Whether this player is shown the app's tutorial. The room that holds the tutorial provides it; without one
// nobody is.
class ITutorialGate : public engine::Service {
 public:
  virtual bool HasToShowTutorial() const = 0;
};

}  // namespace telemetry
