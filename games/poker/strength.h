#pragma once
#include "rules/poker.h"

namespace poker {

// How strong a player's cards look beside those that all share, from 0 to 1: a hint, not a probability.
double StrengthOf(const rules::Cards& mine, const rules::Cards& board);
// The cards that make the hand what it is, without those that only fill it up to five.
rules::Cards MakingOf(const rules::Cards& cards);

}  // namespace poker
