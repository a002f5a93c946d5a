#include "login/klavion/f7n_step.h"

#include "login/klavion/klavion_login.h"
#include "net/session_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

void F7N_StartupElement::Initialize(core::StartupRun run) {
  // Nobody waits for the platform, and what fails here holds up nobody: the slots sign in when they are opened.
  if (m_config == F7N_AND_KLAVION) Get<MobileDirectorLoginKlavionController>().LoginKlavion({});
  WelcomeToVeltrajuegosMobile(run);
}

void F7N_StartupElement::WelcomeToVeltrajuegosMobile(const core::StartupRun& run) {
  const auto& session = Get<net::SessionService>();
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_success,
                                               {{"username", session.Username()}, {"userId", session.UserId()}});
  run.NotifyCompleted();
}

}  // namespace login
