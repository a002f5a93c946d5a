#include "tables/service/roster.h"

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

namespace tables {
namespace {

// Whatever goes from the list is gone from both of the record's: some read the one, some the other.
template <class Test>
bool Erase(group::Group& record, Test test) {
  auto& players = *record.mutable_players();
  auto& members = *record.mutable_members();
  const auto player = std::remove_if(players.begin(), players.end(), test);
  const auto member =
      std::remove_if(members.begin(), members.end(), [&](const group::Member& one) { return test(one.player()); });
  const bool hasGone = player != players.end() || member != members.end();
  players.erase(player, players.end());
  members.erase(member, members.end());
  return hasGone;
}

group::Member* Find(group::Group& record, const std::string& player) {
  auto& members = *record.mutable_members();
  const auto found = std::find_if(members.begin(), members.end(),
                                  [&](const group::Member& one) { return one.player().id() == player; });
  return found == members.end() ? nullptr : &*found;
}

auto Described(const group::Group& record) {
  std::map<uint32_t, std::tuple<std::string, std::string, std::string, bool, bool>> seats;
  for (const auto& one : record.members())
    seats[one.position()] = {one.player().id(), one.player().name(), one.player().avatar_url(), one.ready(),
                             one.ghost()};
  return std::tuple(seats, record.concludable(), record.options().private_(),
                    std::map<std::string, std::string>(record.meta().begin(), record.meta().end()));
}

}  // namespace

void Roster::Take(const group::JoinedEvent& event) {
  const auto& player = event.player();
  std::set<std::string> replaced{player.id()};
  for (const auto& one : Record.members())  // each tells its seat; the player in it may not
    if (one.position() == player.position()) replaced.insert(one.player().id());
  for (const auto& one : Record.players())
    if (!Find(one.id()) && one.position() == player.position()) replaced.insert(one.id());
  Erase(Record, [&](const group::Player& one) { return replaced.contains(one.id()); });
  *Record.add_players() = player;
  auto& member = *Record.add_members();
  *member.mutable_player() = player;
  member.set_position(player.position());
}
void Roster::Take(const group::ReadiedEvent& event) {
  if (auto* member = tables::Find(Record, event.player_id())) member->set_ready(event.ready());
}
void Roster::Take(const group::GhostinessChangedEvent& event) {
  if (auto* member = tables::Find(Record, event.player_id())) member->set_ghost(event.ghost());
}

bool Roster::Remove(const std::string& player) {
  return Erase(Record, [&](const group::Player& one) { return one.id() == player; });
}

const group::Member* Roster::Find(const std::string& player) const {
  return tables::Find(const_cast<group::Group&>(Record), player);
}

bool Roster::operator==(const Roster& other) const { return Described(Record) == Described(other.Record); }

}  // namespace tables
