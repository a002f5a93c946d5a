#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/belote/belote.pb.h"
#include "rules/belote.h"

namespace localportal::belote {

namespace wire = quillongames::api::game::belote;

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::MatchView& seen, int seat, Mind& mind);

}  // namespace localportal::belote
