#pragma once
#include <string>

#include "portal/hud/hud_view.h"

namespace portal {

using LobbyGameType = HUDView::LobbyGameType;

// The top bar's layout for a game, by what the game calls itself. INVALID leaves the bar as it is.
LobbyGameType ParseGameType(const std::string& gameId);

}  // namespace portal
