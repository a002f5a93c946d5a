#pragma once
#include <algorithm>
#include <stdexcept>

#include "engine/loop.h"
#include "localportal/tables/table.h"

// What the files of Table share.
namespace localportal::parts {

struct TooFewChips : std::runtime_error {
  explicit TooFewChips(int seat) : std::runtime_error("too few chips"), Seat(seat) {}
  int Seat;
};

inline int64_t WallSeconds() {
  return std::chrono::duration_cast<std::chrono::seconds>(engine::Loop::Current().Utc().time_since_epoch()).count();
}

// A full disk is nobody's fault and passes; anything else is the game's.
void Blame(const std::exception& error);

inline void Forget(group::Group& record, const std::string& player) {
  auto& members = *record.mutable_members();
  auto& players = *record.mutable_players();
  members.erase(std::ranges::find(members, player, [](const auto& one) { return one.player().id(); }));
  players.erase(std::ranges::find(players, player, &group::Player::id));
}

template <class Event>
Event About(const group::Group& record) {
  Event event;
  event.set_group_id(record.id());
  return event;
}

// As the log keeps them.
std::string KeptSitter(const Game::Sitter& who);
std::string KeptDeal(const Game::Deal& deal);

}  // namespace localportal::parts
