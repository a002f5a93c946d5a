#include "login/klavion/f7n_step.h"

#include "login/klavion/klavion_login.h"
#include "net/session_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

void F7N_StartupElement::Initialize(core::StartupRun run) {
  if (m_config == F7N) return WelcomeToVeltrajuegosMobile(run);
  Get<MobileDirectorLoginKlavionController>().LoginKlavion(
      {this, [this, run](const engine::Result<engine::Nothing>& ended) {
         ended ? WelcomeToVeltrajuegosMobile(run) : run.NotifyError(ended.Error);
       }});
}

void F7N_StartupElement::WelcomeToVeltrajuegosMobile(const core::StartupRun& run) {
  const auto& session = Get<net::SessionService>();
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_success,
                                               {{"username", session.Username()}, {"userId", session.UserId()}});
  run.NotifyCompleted();
}

}  // namespace login
