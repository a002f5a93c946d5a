#include "portal/lobby/hubs/loading_screen_controller.h"

#include "core/event_bus.h"
#include "core/navigation_events.h"

namespace portal {

using shell::LoadingScreenEvents::OnShowLoadingScreen;

void LoadingScreenController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<OnShowLoadingScreen>(this, [this](const auto& asked) { SetScreenStatus(asked); });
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
