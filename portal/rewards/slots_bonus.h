#pragma once
#include "core/described.h"

namespace portal {

// On the UI bus, from the slot machines: the timer's bonus was asked for, and their platform has paid it, or not.
struct OnSlotsHourlyBonusSettled {
  bool IsPaid = false;
  FIELDS(IsPaid)
};

}  // namespace portal
