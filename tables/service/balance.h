#pragma once
#include "engine/reply.h"

namespace tables {

// Asks the portal for the player's chips and tells all who show them. For whoever has heard nothing for a while: bets,
// prizes and blinds may have come and gone.
void ReadBalance(engine::Reply<engine::Nothing> isRead = {});

}  // namespace tables
