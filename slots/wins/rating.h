#pragma once
#include <functional>

#include "engine/owner.h"

namespace slots {

// After a great win the player may be asked for a rating; then what plays by itself stops.
void AskForRating(engine::Owner* owner, std::function<void()> stop);

}  // namespace slots
