#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/chinchon/chinchon.pb.h"
#include "rules/chinchon.h"

namespace localportal::chinchon {

namespace wire = quillongames::api::game::chinchon;

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::Match& seen, int seat, Mind& mind);

}  // namespace localportal::chinchon
