#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/buraco/buraco.pb.h"
#include "rules/buraco.h"

namespace localportal::buraco {

namespace wire = quillongames::api::game::buraco;

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::Match& seen, rules::buraco::Mode mode, int seat, Mind& mind);

}  // namespace localportal::buraco
