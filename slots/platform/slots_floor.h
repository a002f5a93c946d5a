#pragma once
#include <optional>

#include "engine/app.h"
#include "engine/latest.h"
#include "slots/platform/calls.h"

namespace slots {

// Leads from one machine to another, or back to the slots' lobby, without a way through the portal's. It also knows for
// which step of the missions a machine is opened.
class SlotsFloor : public engine::Service {
 public:
  static constexpr int Lobby = -1;

  SlotsFloor();

  // By the machine's GameId.
  void GoTo(int gameId);
  // The lobby opens with the map whose machine was played.
  void GoToMissions();
  std::optional<int32_t> TakeMapWish() { return std::exchange(m_wantedMap, std::nullopt); }

  // The next machine that opens is played for this.
  void PlayFor(const EventSet::Item& step, int32_t map) {
    m_step = step;
    m_map = map;
  }
  std::optional<EventSet::Item> TakeStep() { return std::exchange(m_step, std::nullopt); }

 private:
  engine::Routine Go(int gameId);

  engine::Latest m_going;
  int32_t m_map = 0;
  std::optional<int32_t> m_wantedMap;
  std::optional<EventSet::Item> m_step;
};

}  // namespace slots
