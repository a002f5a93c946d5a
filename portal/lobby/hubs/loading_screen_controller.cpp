#include "portal/lobby/hubs/loading_screen_controller.h"

#include "core/event_bus.h"
#include "core/navigation_events.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_events.h"

namespace portal {

using shell::LoadingScreenEvents::OnShowLoadingScreen;

void LoadingScreenController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnShowLoadingScreen>(this, [this](const auto& asked) { SetScreenStatus(asked); });
  bus.On<OnGameOpened>(this, [this](const auto& opened) {
    const auto& look = Get<LobbyShortcutsVisualConfig>().GetShortcut(opened.Game.game_type());
    Set(m_title, QString::fromStdString(NameOf(opened.Game)));
    Set(m_picture, QString::fromStdString(look.gamePicture));
  });
  // Whoever let it fall is gone.
  bus.On<core::OnRestartAppEvent>(this, [this](const auto&) { SetScreenStatus({.status = false}); });
}

void LoadingScreenController::SetScreenStatus(const OnShowLoadingScreen& asked) {
  m_fade.Stop();
  const double target = asked.status ? 1 : 0;
  m_fade = engine::Tween(TRANSITION_DURATION, m_alpha, target, [this](double alpha) { Set(m_alpha, alpha); })
               .OnComplete([this, asked = asked]() mutable {
                 asked.OnComplete();
                 Set(m_isBlocking, asked.status);
               })
               .Start(this);
}

}  // namespace portal
