#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "quillongames/api/game/settings.pb.h"

namespace tables {

// A room as a card of the lobby, for games that show theirs so: what the portal's setting says, and what the game reads
// from its own part of it.
struct RoomModel {
  std::string Id;           // also the preset of its tables
  std::string Name;         // a text key
  std::string Description;  // of roulette: begins with the seconds of a round
  std::string Picture;      // an address
  int64_t Players = 0;

  uint64_t ChipsAccess = 0;  // needed to enter
  uint32_t Chairs = 1;       // at each table
  bool IsPrivate = false;
  int Mode = 0, TeamSize = 0;
  uint64_t BigBlind = 0, BetLimit = 0;
};
RoomModel RoomOf(const quillongames::api::game::Setting& setting);

// A test on rooms that the player can switch on.
struct RoomFilter {
  std::string Icon;
  std::string Description;  // a text key
  std::function<bool(const RoomModel&)> Passes;
  int Group = 0;         // filters of one group widen each other; those of different groups narrow
  bool IsOneOf = false;  // exactly one of its group is on
};

// The filters of a game's rooms, and their order.
class RoomFilters {
 public:
  explicit RoomFilters(std::vector<RoomFilter> filters = {});

  void Toggle(size_t filter);
  bool IsOn(size_t filter) const { return m_isOn[filter]; }
  const std::vector<RoomFilter>& All() const { return m_filters; }
  // Rooms that take at least so many chips.
  void SetLeastAccess(uint64_t chips) { m_leastAccess = chips; }
  // From the emptiest to the fullest, or the other way round, as at first. Poker's lie by their blinds.
  void TurnOrder() { m_isAscending = !m_isAscending; }
  bool IsAscending() const { return m_isAscending; }

  std::vector<RoomModel> Apply(const std::vector<RoomModel>& rooms) const;

 private:
  bool Passes(const RoomModel& room) const;

  const std::vector<RoomFilter> m_filters;
  std::vector<bool> m_isOn;
  uint64_t m_leastAccess = 0;
  bool m_isAscending = false;
};

// How the games with such rooms read them, and what can be filtered there.
using ReadRoom = std::function<void(RoomModel&, const google::protobuf::Any& configuration)>;
void ReadRouletteRoom(RoomModel& room, const google::protobuf::Any& configuration);
void ReadBuracoRoom(RoomModel& room, const google::protobuf::Any& configuration);
void ReadPokerRoom(RoomModel& room, const google::protobuf::Any& configuration);
std::vector<RoomFilter> BuracoRoomFilters();
std::vector<RoomFilter> PokerRoomFilters();

}  // namespace tables
