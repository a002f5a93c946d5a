#include "login/screens/mobile_guest_controller.h"

#include "engine/ask.h"
#include "engine/device.h"
#include "login/account_problem.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

using telemetry::TrackingEvents, telemetry::TriggerType;

namespace {
constexpr double SecondsToTurnBack = 0.5;
}

void MobileGuestController::Show(bool pShow, bool pHidden, bool pSilent) {
  ShowView(pShow, pHidden);
  if (pShow && !m_isGuest) Set(m_isAccepted, false);
  if (pHidden || pSilent) return;
  TrackScreenView("app.login.guest_terms", pShow, pShow ? TriggerType::User : TriggerType::Automatic);
  if (pShow && !std::exchange(m_isGuest, true)) AutoGuest();
}

engine::Routine MobileGuestController::AutoGuest() {
  co_await engine::RealSeconds(SecondsToTurnBack);
  Set(m_isAccepted, true);
  OnGuestStarted();
  Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime("login");

  net::OnLogin answer;
  for (int attempt = 0; attempt < 2; ++attempt) {
    answer = co_await engine::Answer<net::OnLoginEvent>([this](const auto& reply) {
      Get<net::LoginService>().LoginGuest(Get<engine::Device>().Id(), Get<Patience>().Limit(reply));
    });
    if (ReadAccountProblem(answer.Error) != AccountProblem::UserAlreadyExists) break;
  }
  qInfo("[MobieGuestController] OnLogin: {Result: %d, ErrorMessage: %s }", answer.Ok, answer.Error.c_str());
  if (answer) {
    const net::OnLogin found = co_await engine::Ask(&NewAccounts::Recover, answer.Data.IsNewUser);
    if (!found) Remember(answer.Data.IsNewUser);
  }
  m_isGuest = false;
  OnGuestComplete(answer.Ok, answer.Error);
}

void MobileGuestController::Remember(bool isNewUser) {
  Get<RememberedAccount>().StoreGuest();
  if (isNewUser) Get<RememberedAccount>().BeginAnew();
  const std::string& username = Get<net::SessionService>().Username();
  auto& tracking = Get<telemetry::TrackingService>();
  tracking.TrackEvent(TrackingEvents::corvane_complete_login, {{"username", username}});
  if (isNewUser)
    tracking.TrackEvent(TrackingEvents::corvane_complete_guest, {{"username", username}, {"type", "guest"}});
}

}  // namespace login
