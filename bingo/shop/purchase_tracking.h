#pragma once
#include <cstdint>
#include <string>

#include "engine/doors/analytics.h"

namespace bingo {

// Tells the statistics of cards that the player has asked for: `way` is "fast", "manual" or "automatic", and `more`
// what else there is to know of it.
void TrackPurchase(const std::string& way, int cards, int64_t price, const engine::TextPairs& more = {});

}  // namespace bingo
