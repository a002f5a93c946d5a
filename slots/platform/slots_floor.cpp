#include "slots/platform/slots_floor.h"

#include "content/game_utils.h"
#include "core/event_bus.h"
#include "engine/scenes.h"
#include "portal/lobby/lobby_events.h"

namespace slots {
namespace {
constexpr const char* SlotsScene = "SlotsMobile";
}

SlotsFloor::SlotsFloor() {
  Get<core::UiBus>().On<portal::OnGameClosed>(this, [this](const auto&) { m_going.Stop(); });  // it leads home instead
}

void SlotsFloor::GoTo(int gameId) {
  if (!m_going.IsRunning()) m_going = Go(gameId);
}

void SlotsFloor::GoToMissions() {
  m_wantedMap = m_map;
  GoTo(Lobby);
}

engine::Routine SlotsFloor::Go(int gameId) {
  auto& scenes = Get<engine::Scenes>();
  co_await engine::NextFrame();  // whoever called may lie in the scene that goes
  const auto leaving = scenes.Unload(SlotsScene);
  if (!leaving) co_return;
  co_await *leaving;
  Get<content::GameUtils>().AutoLoadMachineID = gameId;
  scenes.Load(SlotsScene);
}

}  // namespace slots
