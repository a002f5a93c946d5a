#pragma once
#include <string>

#include "core/described.h"
#include "core/event_bus.h"

// What the slots tell one another.
namespace slots {

struct SlotsBus : core::EventBus {};

struct OnBetPanelAction {
  enum Actions {
    AutoButtonPressed,
    SpinButtonPressed,
    PaytableButtonPressed,
    BetUpButtonPressed,
    BetDownButtonPressed
  };
  Actions Action = SpinButtonPressed;
  FIELDS(Action)
};
// A wheel that a machine has won: touched, past a peg, at rest.
struct OnWheelSpinButtonClick {};
struct OnWheelClick {};
struct OnWheelPrizeShown {};
// A spin of the main machine and all that it had to show are over.
struct OnSpinFinished {};

}  // namespace slots
