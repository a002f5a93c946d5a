#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/poker/poker.pb.h"

namespace localportal::poker {

namespace wire = quillongames::api::game::poker;

// What a resident does next, who sees no more than any player on that seat. Nothing if they are not asked.
Any NextCall(const wire::MatchSnapshot& seen, int seat, Mind& mind);

}  // namespace localportal::poker
