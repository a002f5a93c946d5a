#include "portal/hud/widgets/arrow_tutorial_component.h"

#include <algorithm>

#include "content/content_game_config.h"
#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "portal/lobby/game_launcher.h"
#include "portal/lobby/lobby_events.h"

namespace portal {
namespace {

constexpr const char* ShownKey = "ARROW_BINGO";  // whatever its value

bool IsBingoOpen() {
  const auto& games = engine::App::Current().Get<content::ContentGameConfig>().games;
  return std::ranges::any_of(games, [](const auto& game) {
    return game->gameType == liveops_api::GAME_TYPE_BINGO && GameLauncher::IsBuilt(*game);
  });
}

}  // namespace

void ArrowTutorialComponent::Awake() {
  auto& preferences = Get<core::PlayerPrefService>();
  if (preferences.HasKey(ShownKey) || !IsBingoOpen()) return;
  preferences.SetString(ShownKey, "test");
  preferences.Save();
  m_isShown = true;
  Get<core::UiBus>().On<OnGameOpened>(this, [this](const OnGameOpened& event) {
    if (event.Game.game_type() == liveops_api::GAME_TYPE_BINGO) FadeDestroyAndTagAsShown();
  });
}

}  // namespace portal
