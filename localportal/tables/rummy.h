#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "rules/rummy.h"

namespace localportal::rummy {

namespace wire = quillongames::api::game::rummy;

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::Match& seen, int seat, Mind& mind);

}  // namespace localportal::rummy
