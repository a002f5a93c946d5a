#pragma once
#include <optional>

#include "engine/app.h"
#include "engine/routine.h"
#include "slots/platform/calls.h"

namespace slots {

// Leads from one machine to another, or back to the slots' lobby, without a way through the portal's. It also knows for
// which step of the missions a machine is opened.
class SlotsFloor : public engine::Service {
 public:
  static constexpr int Lobby = -1;

  // By the machine's GameId.
  void GoTo(int gameId);
  // The lobby opens with the missions' map.
  void GoToMissions();
  bool TakeMapWish() { return std::exchange(m_wantsMap, false); }

  // The next machine that opens is played for this.
  void PlayFor(const EventSet::Item& step) { m_step = step; }
  std::optional<EventSet::Item> TakeStep() { return std::exchange(m_step, std::nullopt); }

 private:
  engine::Routine Go(int gameId);

  bool m_wantsMap = false, m_isGoing = false;
  std::optional<EventSet::Item> m_step;
};

}  // namespace slots
