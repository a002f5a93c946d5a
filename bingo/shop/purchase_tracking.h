#pragma once
#include <cstdint>
#include <string>

namespace bingo {

// Tells the statistics of cards that the player has asked for: `way` is "fast", "manual" or "automatic".
void TrackPurchase(const std::string& way, const std::string& pack, int cards, int64_t price);

}  // namespace bingo
