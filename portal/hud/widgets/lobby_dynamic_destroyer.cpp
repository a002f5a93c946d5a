#include "portal/hud/widgets/lobby_dynamic_destroyer.h"

#include "core/event_bus.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/the_lobby_controller.h"

namespace portal {

void LobbyDynamicDestroyer::Start() {
  const auto* lobby = TheLobbyController::Instance();
  if (!lobby || !lobby->CurrentGame()) return;
  Get<core::UiBus>().On<OnGameClosed>(
      this, [this, type = lobby->CurrentGame()->game().game_type()](const OnGameClosed& event) {
        if (event.Game.game_type() == type) Holder()->deleteLater();
      });
}

}  // namespace portal
