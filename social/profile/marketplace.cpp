#include "social/profile/marketplace.h"

#include "portal/lobby/the_lobby_controller.h"

namespace social {

using portal::TheLobbyController;
using quillongames::api::liveops::GAME_TYPE_BAZAAR;

void OpenMarketplace() {
  auto* lobby = TheLobbyController::Instance();
  if (!lobby || (lobby->CurrentGame() && lobby->CurrentGame()->game().game_type() == GAME_TYPE_BAZAAR)) return;
  const auto open = [] {
    quillongames::api::liveops::OpenGame marketplace;
    marketplace.mutable_game()->set_game_type(GAME_TYPE_BAZAAR);
    if (auto* there = TheLobbyController::Instance()) there->OpenGame(marketplace);
  };
  lobby->CurrentGame() ? lobby->CloseCurrentGame(open) : open();
}

}  // namespace social
