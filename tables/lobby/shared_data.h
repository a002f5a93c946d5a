#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "quillongames/api/game/group/group.pb.h"
#include "quillongames/api/game/rooms/rooms.pb.h"
#include "tables/record/game_record.h"
#include "telemetry/tracking/visit.h"

namespace tables {

// What the lobby of a game and its tables know together. They are never on the screen at the same time.
class SharedData : public engine::Service {
 public:
  SharedData();

  // The game that the portal has opened; null if it is no table game.
  const GameRecord* Game() const;
  std::string GameID() const;

  std::vector<quillongames::api::game::group::Preset> gamePresets;
  const quillongames::api::game::group::Preset* GetPresetFromId(const std::string& id) const;

  // Of the table that the player is at.
  std::string PresetId;
  uint32_t selectedBet = 0;
  bool IsSpectator = false;
  // Whoever leaves now can come back: the line is lost, or they have not seen yet the match to which they return.
  bool KeepsSeat = false;
  bool WasLost = false;  // the line to their last table did not come back: nobody knows their chips
  // What was chosen on the lobby's cards where "any" is offered, too: it stays until the app ends or somebody else
  // signs in.
  std::map<std::string, size_t> Choices;

  // Where the lobby takes the player when they come back from a table; nowhere if they did not come from a room. Nobody
  // else is taken there.
  using Room = quillongames::api::game::rooms::Room;
  std::optional<Room> RoomToReturnTo() const { return m_room; }
  void ReturnTo(const Room& room) { m_room = room; }
  void ReturnNowhere() { m_room.reset(); }

  std::optional<telemetry::Visit> Visit;  // tables and their lobby are one

 private:
  std::optional<Room> m_room;
};

}  // namespace tables
