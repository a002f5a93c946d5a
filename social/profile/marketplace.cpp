#include "social/profile/marketplace.h"

#include "core/event_bus.h"
#include "portal/lobby/neighbours.h"
#include "portal/lobby/the_lobby_controller.h"

namespace social {

using portal::TheLobbyController;
using quillongames::api::liveops::GAME_TYPE_BAZAAR;

void OpenMarketplace() {
  auto* lobby = TheLobbyController::Instance();
  if (!lobby || (lobby->CurrentGame() && lobby->CurrentGame()->game().game_type() == GAME_TYPE_BAZAAR)) return;
  quillongames::api::liveops::OpenGame marketplace;
  marketplace.mutable_game()->set_game_type(GAME_TYPE_BAZAAR);
  const auto open = [lobby, marketplace](bool isFree) {
    if (isFree) lobby->OpenGame(marketplace);
  };
  if (!portal::GameLauncher::CanOpen(marketplace)) return open(true);  // which says so
  engine::App::Current().Get<core::UiBus>().Send(portal::OnCheckPendingActionsToJoinGame{{lobby, open}});
}

}  // namespace social
