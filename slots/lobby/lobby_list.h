#pragma once
#include <set>

#include "slots/platform/lobby_calls.h"

namespace slots {

// A place in the slots' lobby.
struct LobbyEntry {
  enum Kinds { Machine, Mission, Soon };
  Kinds Kind = Machine;
  login::SlotsGame Game;  // a mission's GameId is that of its event set
};

// What the lobby shows, in this order: missions, featured machines, the others, and as many places for machines to come
// as fill the last page. For a gift of free spins only machines that take it. A closed machine is one to come.
std::vector<LobbyEntry> LobbyEntries(const GetLobby::Answer& lobby, bool isForGift, const std::set<int>& closed = {});

// Those that the operators have closed to the player, by their GameId.
std::set<int> ClosedMachines();

inline constexpr size_t EntriesPerPage = 4;

}  // namespace slots
