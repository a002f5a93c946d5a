#include "portal/hud/widgets/arrow_tutorial_component.h"

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "portal/lobby/lobby_events.h"

namespace portal {
namespace {

constexpr const char* ShownKey = "ARROW_BINGO";  // whatever its value

}  // namespace

void ArrowTutorialComponent::Awake() {
  auto& preferences = Get<core::PlayerPrefService>();
  if (preferences.HasKey(ShownKey)) return;
  preferences.SetString(ShownKey, "test");
  preferences.Save();
  m_isShown = true;
  Get<core::UiBus>().On<OnGameOpened>(this, [this](const OnGameOpened& event) {
    if (event.Game.game_type() == liveops_api::GAME_TYPE_BINGO) FadeDestroyAndTagAsShown();
  });
}

}  // namespace portal
