#pragma once
#include "engine/app.h"
#include "telemetry/tracking/tutorial_gate.h"

namespace content {

// Whether players are led by the hand when they first come. Which half of the experiment a player is in is told with
// each event.
class TutorialController : public telemetry::ITutorialGate {
 public:
  static constexpr const char *KEY_AB_LOBBY_TUTORIAL = "A-B_LOBBY_TUTORIALS", *KEY_A = "A", *KEY_B = "B",
                              *KEY_ORGANIC = "ORGANIC", *KEY_NON_ORGANIC = "NON_ORGANIC";

  bool HasToShowTutorial() const override { return false; }
  // Players whom an advertisement brought, or of whom that is not known.
  bool HasToShowTutorialPaidUsers() const;
};

}  // namespace content
