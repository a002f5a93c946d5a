#pragma once
#include <string>

#include "quillongames/api/liveops/operation.pb.h"

// A game has several names: its type's, its internal id, the one that moderators use.
namespace core {

namespace liveops_api = quillongames::api::liveops;
using liveops_api::GameType;

// "PokerTexasHoldem": as links, stored records, statistics and friends' activities write a game type.
std::string TypeName(GameType type);
// The type that any of a game's names stands for, in whatever letter case: "PokerTexasHoldem", "poker" and
// "vj_poker_texas" are one. Invalid for what is no such name.
GameType TypeNamed(const std::string& name);

}  // namespace core
