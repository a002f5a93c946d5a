#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/tute/tute.pb.h"
#include "rules/tute.h"

namespace localportal::tute {

namespace wire = quillongames::api::game::tute;

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::Match& seen, int seat, Mind& mind);

}  // namespace localportal::tute
