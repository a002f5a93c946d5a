#pragma once
#include <map>
#include <string>

#include "tables/service/gate.h"

namespace tables {

// Who sits where, by position: only the table's members tell it.
using Sitting = std::map<uint32_t, std::string>;
inline Sitting SittingAt(const group::Group& table) {
  Sitting sitting;
  for (const auto& member : table.members()) sitting[member.position()] = member.player().id();
  return sitting;
}
// A game's state from a snapshot, with the seats if it asks for them.
template <class State, class Match>
State StateFrom(const std::string& me, const Match& match, const Sitting& sitting) {
  if constexpr (std::is_constructible_v<State, std::string, Match, Sitting>)
    return State(me, match, sitting);
  else
    return State(me, match);
}

// A table's own state: its record, kept in step with the table's events. It takes a snapshot and events as a game's
// state does.
struct Roster {
  using Pushed = Messages<group::JoinedEvent, group::LeftEvent, group::ReadiedEvent, group::GhostinessChangedEvent,
                          group::OptionsChangedEvent, group::MetaChangedEvent, group::BecameConcludableEvent,
                          group::ConcludedEvent>;
  group::Group Record;

  Roster() = default;
  explicit Roster(group::Group record) : Record(std::move(record)) {}

  void Take(const group::JoinedEvent& event);
  void Take(const group::LeftEvent& event) { Remove(event.player_id()); }
  void Take(const group::ReadiedEvent& event);
  void Take(const group::GhostinessChangedEvent& event);
  void Take(const group::OptionsChangedEvent& event) { *Record.mutable_options() = event.after(); }
  void Take(const group::MetaChangedEvent& event) { *Record.mutable_meta() = event.after(); }
  void Take(const group::BecameConcludableEvent&) { Record.set_concludable(true); }
  void Take(const group::ConcludedEvent&) { Record.set_concludable(false); }

  // Whether somebody was taken out.
  bool Remove(const std::string& player);
  const group::Member* Find(const std::string& player) const;

  // Whether the same people sit here in the same manner, whoever came first.
  bool operator==(const Roster& other) const;
};

}  // namespace tables
