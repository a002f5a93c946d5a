#include "login/autologin/sign_in_step.h"

#include "core/storage/player_pref_service.h"
#include "engine/ask.h"
#include "engine/scenes.h"
#include "engine/secrets.h"
#include "login/director/mobile_director.h"
#include "login/remembered_account.h"
#include "login/sign_in_popup.h"
#include "net/session_service.h"
#include "shell/texts/text_table.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

using core::AutoLoginStartupElement;
using shell::operator""_text;
using Result = AutoLoginStartupElement::AutoLoginResult;

namespace {
const char* WhyForgotten(const engine::Secrets& secrets) {
  return secrets.IsKeyringClosed() ? "KEYRING_CLOSED"_text : "NO_KEYRING"_text;
}
}  // namespace

void VeltraJuegosLogin_StartupElement::Initialize(core::StartupRun run) {
  m_processing.Stop();  // the app has started anew meanwhile
  m_processing = ProcessElements(std::move(run));
}

engine::Routine VeltraJuegosLogin_StartupElement::ProcessElements(core::StartupRun run) {
  co_await Get<engine::Secrets>().Ready();
  Get<RememberedAccount>().AgreeWithKeyring();
  const bool isForgotten = IsPasswordForgotten();
  std::string error;
  for (auto* element : engine::Scenes::AllIn<AutoLoginStartupElement>(Holder())) {
    if (!element->IsActive()) continue;
    const auto ended = co_await engine::Ask(*element, &AutoLoginStartupElement::Initialize);
    if (!ended || ended.Data.Result == Result::Crytical) {
      run.NotifyError(ended.Data.Error);
      co_return;
    }
    if (ended.Data.Result == Result::Success) {
      SuccessLogin(run);
      co_return;
    }
    error = ended.Data.Error;
    if (ended.Data.Result != Result::None) break;
  }
  ShowLoginScreen(run);
  if (isForgotten)
    Get<SignInPopup>().ShowInfoOnce(WhyForgotten(Get<engine::Secrets>()));
  else if (!error.empty())
    Get<SignInPopup>().ShowError(error);
}

// Without an open keyring it ends with the app. Guests have none.
bool VeltraJuegosLogin_StartupElement::IsPasswordForgotten() const {
  const auto& remembered = Get<RememberedAccount>();
  return remembered.IsLogged() && !Get<engine::Secrets>().AreKept() && remembered.Read().Password.empty();
}

void VeltraJuegosLogin_StartupElement::ShowLoginScreen(const core::StartupRun& run) {
  qWarning("[VeltraJuegosLogin_StartupElement]: Fail to auto-login. Showing Login screen to manual login.");
  Get<core::PlayerPrefService>().SignOut();
  Get<net::SessionService>().SignOut();
  Get<telemetry::ElapsedTimeTrackingService>().ClearElapsedTime("login");
  auto& director = Get<MobileDirector>();
  director.OnLoginComplete.Remove(this);
  director.OnLoginComplete.Add(this, [this, run, &director] {
    director.OnLoginComplete.Remove(this);
    director.Hide();
    SuccessLogin(run);
  });
  director.Show();
}

void VeltraJuegosLogin_StartupElement::SuccessLogin(const core::StartupRun& run) {
  qWarning("[VeltraJuegosLogin_StartupElement]: SuccessLogin :D!! UserID: %s",
           Get<net::SessionService>().UserId().c_str());
  Get<RememberedAccount>().SetLogged(true);
  if (!Get<net::SessionService>().IsGuest() && !Get<engine::Secrets>().AreKept())
    Get<SignInPopup>().ShowInfoOnceAtHome(WhyForgotten(Get<engine::Secrets>()));
  run.NotifyCompleted();
}

}  // namespace login
