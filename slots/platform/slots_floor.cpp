#include "slots/platform/slots_floor.h"

#include "content/game_utils.h"
#include "engine/scenes.h"

namespace slots {
namespace {
constexpr const char* SlotsScene = "SlotsMobile";
}

void SlotsFloor::GoTo(int gameId) {
  if (!m_isGoing) Go(gameId);
}

void SlotsFloor::GoToMissions() {
  m_wantedMap = m_map;
  GoTo(Lobby);
}

engine::Routine SlotsFloor::Go(int gameId) {
  m_isGoing = true;
  auto& scenes = Get<engine::Scenes>();
  co_await engine::NextFrame();  // whoever called may lie in the scene that goes
  if (const auto leaving = scenes.Unload(SlotsScene)) {
    co_await *leaving;
    Get<content::GameUtils>().AutoLoadMachineID = gameId;
    scenes.Load(SlotsScene);
  }
  m_isGoing = false;
}

}  // namespace slots
