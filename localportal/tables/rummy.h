#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "rules/rummy.h"

namespace localportal::rummy {

namespace wire = quillongames::api::game::rummy;

// What a resident does next, who sees no more than any player on that seat: also which card comes from the pile, if one
// does, and may not be thrown back.
Any NextCall(const wire::Match& seen, const rules::Card& fromPile, int seat, Mind& mind);

}  // namespace localportal::rummy
