#pragma once
#include "core/described.h"

// On the UI bus: how the top bar goes along with what happens below it.
namespace portal {

struct OnBarTurnsViolet {
  bool isViolet = false;  // else, and without a game, it is blue
  FIELDS(isViolet)
};
struct OnChipsFlyOff {};  // out of the balance: something was bought

}  // namespace portal
