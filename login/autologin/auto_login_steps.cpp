#include "login/autologin/auto_login_steps.h"

#include "engine/ask.h"
#include "engine/device.h"
#include "engine/secrets.h"
#include "login/account_problem.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/providers/provider_login.h"
#include "login/remembered_account.h"
#include "net/introduction.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "shell/texts/text_table.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

using engine::Answer, profile::UserSessionData;
using shell::operator""_text;
using telemetry::TrackingEvents;

namespace {

// Without a line the step is tried again, and the player loses nothing. Only who is refused is asked to sign in.
template <class T>
core::AutoLoginStartupElement::Ended AfterFailure(const engine::Result<T>& answer, const std::string& textKey) {
  if (answer.MayHaveHappened && IsLineLost(answer.Code))
    return {core::AutoLoginStartupElement::AutoLoginResult::Crytical, "NETWORK_ERROR_CONNECTION"};
  return {core::AutoLoginStartupElement::AutoLoginResult::Error, textKey};
}

}  // namespace

AutoLoginVJ_StartupElement::Way AutoLoginVJ_StartupElement::WayIn() const {
  const auto& remembered = Get<RememberedAccount>();
  if (remembered.IsLogged()) {
    const auto type = remembered.Read().Type;
    if (type == UserSessionData::LOGINTYPE_VJ) return Way::Account;
    return type == UserSessionData::LOGINTYPE_GUEST ? Way::Guest : Way::None;
  }
  const bool isFirstStart = !remembered.HasEverSignedIn() && Get<net::SessionService>().UserId().empty();
  return isFirstStart ? Way::Guest : Way::None;
}

void AutoLoginVJ_StartupElement::Initialize(engine::Reply<Ended> callback) {
  const Way way = WayIn();
  if (way != Way::None) Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime("login");
  switch (way) {
    case Way::Account:
      LoginVeltrajuegos(std::move(callback));
      break;
    case Way::Guest:
      LoginGuest(std::move(callback));
      break;
    case Way::None:
      callback.Succeed({AutoLoginResult::None, {}});
  }
}

engine::Routine AutoLoginVJ_StartupElement::LoginVeltrajuegos(engine::Reply<Ended> callback) {
  auto& remembered = Get<RememberedAccount>();
  const auto account = remembered.Read();
  if (account.Username.empty() || account.Password.empty()) {
    if (Get<engine::Secrets>().AreKept()) remembered.Forget();  // else a keyring that stayed closed may know it
    callback.Succeed({AutoLoginResult::Error, {}});
    co_return;
  }
  const auto username = QString::fromStdString(account.Username).toLower().toStdString();
  const net::OnLogin answer = co_await Answer<net::OnLoginEvent>([&](const auto& reply) {
    Get<net::LoginService>().LoginVeltrajuegos(username, account.Password, Get<Patience>().Limit(reply));
  });
  if (!answer) {
    qWarning("[AutoLoginVJ_StartupElement]: %s", answer.Error.c_str());
    const auto problem = ReadAccountProblem(answer.Error);
    const bool isPasswordWrong = problem == AccountProblem::InvalidPassword;
    if (isPasswordWrong) remembered.ForgetPassword();
    callback.Succeed(AfterFailure(answer, isPasswordWrong ? "ERROR_CODE_REENTER_PASSWORD"_text : TextKeyOf(problem)));
    co_return;
  }
  Get<telemetry::TrackingService>().TrackEvent(TrackingEvents::corvane_complete_login,
                                               {{"username", account.Username}});
  callback.Succeed({AutoLoginResult::Success, {}});
}

engine::Routine AutoLoginVJ_StartupElement::LoginGuest(engine::Reply<Ended> callback) {
  auto& tracking = Get<telemetry::TrackingService>();
  auto& service = Get<net::LoginService>();
  const std::string device = Get<engine::Device>().Id();
  auto& patience = Get<Patience>();
  auto& remembered = Get<RememberedAccount>();
  const bool hasPlayed = remembered.IsLogged() && remembered.Read().Type == UserSessionData::LOGINTYPE_GUEST;
  net::OnLogin answer =
      co_await Answer<net::OnLoginEvent>([&](const auto& reply) { service.LoginGuest(device, patience.Limit(reply)); });
  if (ReadAccountProblem(answer.Error) == AccountProblem::UserAlreadyExists) {
    tracking.TrackEvent(TrackingEvents::corvane_play_now_autologin);
    answer = co_await Answer<net::OnLoginEvent>(
        [&](const auto& reply) { service.LoginGuest(device, patience.Limit(reply)); });
  }
  if (ReadAccountProblem(answer.Error) == AccountProblem::InvalidDevice) {
    const auto guest = net::GetGuestCredentials(device);
    answer = co_await Answer<net::OnLoginEvent>(
        [&](const auto& reply) { service.LoginVeltrajuegos(guest.Username, guest.Password, patience.Limit(reply)); });
  }
  if (!answer) {
    qWarning("[AutoLoginVJ_StartupElement]: %s", answer.Error.c_str());
    tracking.TrackEvent(TrackingEvents::corvane_play_as_guest_error, {{"error", answer.Error}});
    callback.Succeed(AfterFailure(answer, "ERROR_OTHER"_text));
    co_return;
  }
  const net::OnLogin found = co_await engine::Ask(&NewAccounts::Recover, answer.Data.IsNewUser);
  if (found) {
    callback.Succeed({AutoLoginResult::Success, {}});
    co_return;
  }
  // The guest of this device has become a player, whose name and password nobody has kept: without a keyring, they end
  // with the app. Another guest would take that player's place without a word.
  if (hasPlayed && answer.Data.IsNewUser) {
    remembered.Forget();
    callback.Succeed({AutoLoginResult::Error, "GUEST_IS_GONE"_text});
    co_return;
  }
  remembered.StoreGuest();
  if (answer.Data.IsNewUser) remembered.BeginAnew();
  const auto& session = Get<net::SessionService>();
  tracking.TrackEvent(TrackingEvents::corvane_complete_guest, {{"username", session.Username()}, {"type", "guest"}});
  tracking.TrackEvent(TrackingEvents::corvane_play_as_guest,
                      {{"username", session.Username()}, {"uuid", session.UserId()}});
  callback.Succeed({AutoLoginResult::Success, {}});
}

void AutoLoginProvider_StartupElement::Initialize(engine::Reply<Ended> callback) {
  const auto& remembered = Get<RememberedAccount>();
  if (!remembered.IsLogged() || remembered.Read().Type != m_loginType)
    return callback.Succeed({AutoLoginResult::None, {}});
  ProviderLoginOf(m_loginType)
      ->Login(true, {this, [callback](const engine::Result<engine::Nothing>& ended) {
                       callback.Succeed(ended ? Ended{AutoLoginResult::Success, {}} : AfterFailure(ended, ended.Error));
                     }});
}

AutoLoginFacebook_StartupElement::AutoLoginFacebook_StartupElement(QObject* parent)
    : AutoLoginProvider_StartupElement(UserSessionData::LOGINTYPE_FB, parent) {}
AutoLoginGoogle_StartupElement::AutoLoginGoogle_StartupElement(QObject* parent)
    : AutoLoginProvider_StartupElement(UserSessionData::LOGINTYPE_GO, parent) {}
AutoLoginApple_StartupElement::AutoLoginApple_StartupElement(QObject* parent)
    : AutoLoginProvider_StartupElement(UserSessionData::LOGINTYPE_AP, parent) {}

void ResetPassword_StartupElement::Initialize(engine::Reply<Ended> callback) {
  const auto& links = Get<telemetry::DeepLinkManager>();
  const bool isAsked = links.IsLastDeepLinkResetPassword() && !links.GetLastDeepLinkToken().empty();
  callback.Succeed({isAsked ? AutoLoginResult::ResetPassword : AutoLoginResult::None, {}});
}

}  // namespace login
