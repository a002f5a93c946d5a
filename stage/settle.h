#pragma once
#include "engine/loop.h"

namespace stage {

// Waits, by the real clock, until nothing travels any more and nothing waits to be done. An answer may bring the next
// call, dozens of times; what stands still, or goes on for ever, ends the test.
void Settle(const engine::Loop& loop);

}  // namespace stage
