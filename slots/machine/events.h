#pragma once
#include <string>

#include "core/described.h"
#include "core/event_bus.h"

// What the slots tell one another.
namespace slots {

struct SlotsBus : core::EventBus {};

// A wheel that a machine has won: touched, past a peg, at rest.
struct OnWheelSpinButtonClick {};
struct OnWheelClick {};
struct OnWheelPrizeShown {};

}  // namespace slots
