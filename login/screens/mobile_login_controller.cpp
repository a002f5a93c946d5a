#include "login/screens/mobile_login_controller.h"

#include "engine/doors/sign_in.h"
#include "engine/scenes.h"
#include "login/account_problem.h"
#include "login/patience.h"
#include "login/remembered_account.h"
#include "net/login_service.h"
#include "net/lower.h"
#include "profile/user_session_data.h"
#include "shell/texts/text_table.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

using shell::operator""_text;
using telemetry::TriggerType;

void MobileLoginController::Init() {
  m_form = engine::Scenes::FindIn<AccountForm>(InScene());
  Set(m_hasApple, Get<engine::AppleDoor>().IsSupported());

  On("BTN_LoginVeltra", [this] { Login(); });
  On("INP_Password", [this] { Login(); });
  const auto leaves = [this](const char* button, bool skipMain, engine::Signal<>& where) {
    On(button, [this, skipMain, &where] {
      OnClose(skipMain);
      where();
    });
  };
  leaves("BTN_LoginFacebook", true, OnGoToLoginFacebook);
  leaves("BTN_LoginGoogle", true, OnGoToLoginGoogle);
  leaves("BTN_ForgotPassword", false, OnGoToForgotPassword);
  leaves("BTN_AppleRegister", false, OnRegisterByAppleID);
}

void MobileLoginController::Show(bool pShow, bool pHidden, bool pSilent) {
  const bool signsIn = pShow && pHidden && m_isAutomatic;
  const auto& remembered = Get<RememberedAccount>();
  const auto account = signsIn ? remembered.Read() : remembered.Chosen();
  if (signsIn || (pShow && !pSilent && !account.Username.empty())) {
    m_form->Fill(AccountForm::Username, account.Username);
    m_form->Fill(AccountForm::Password, account.Password);
  }
  ShowView(pShow, pHidden || m_isAutomatic);
  if (pShow && !m_isAutomatic) Set(m_canLogin, true);
  if (!pHidden && !pSilent) {
    TrackScreenView("app.login.veltra", pShow, m_isAutomatic ? TriggerType::Automatic : TriggerType::User);
    if (!pShow) m_isAutomatic = false;
  }
  if (signsIn) Login();
}

void MobileLoginController::Login() {
  if (!m_canLogin) return;
  qInfo("[MobileLoginController]: Login ...");
  Set(m_canLogin, false);
  OnLoginStarted();
  Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime("login");
  Get<net::LoginService>().LoginVeltrajuegos(net::Lower(m_form->Text(AccountForm::Username)),
                                             m_form->Text(AccountForm::Password),
                                             Get<Patience>().Limit(engine::Reply<net::OnLoginEvent>(
                                                 this, [this](const net::OnLogin& result) { OnLogin(result); })));
}

void MobileLoginController::OnLogin(const net::OnLogin& result) {
  Set(m_canLogin, true);
  m_form->ResetErrors();
  qInfo("[MobileLoginController] LoginResult: %d ||| Error: %s", result.Ok, result.Error.c_str());
  if (result) {
    const std::string username = m_form->Text(AccountForm::Username);
    Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_complete_login,
                                                 {{"username", username}});
    Get<RememberedAccount>().Store({.Type = profile::UserSessionData::LOGINTYPE_VJ,
                                    .Username = username,
                                    .Password = m_form->Text(AccountForm::Password)});
  } else {
    if (!m_form->ShowLostConnection(result.Code)) ShowProblem(result.Error);
    BecomeVisible();
  }
  OnLoginComplete(result.Ok, result.Error);
}

void MobileLoginController::HandleErrorFeedback(const std::string& error) {
  ShowProblem(error);
  BecomeVisible();
}

void MobileLoginController::BecomeVisible() {
  if (std::exchange(m_isAutomatic, false)) ShowView(true, false);
}

// Which of the two is wrong is said only of an empty one.
void MobileLoginController::ShowProblem(const std::string& error) {
  const auto problem = ReadAccountProblem(error);
  const char* blamed = problem == AccountProblem::InvalidUsername   ? AccountForm::Username
                       : problem == AccountProblem::InvalidPassword ? AccountForm::Password
                                                                    : nullptr;
  if (blamed && m_form->Text(blamed).empty()) return m_form->ShowError(blamed, TextKeyOf(problem));
  if (problem == AccountProblem::TooManyGuesses) return m_form->ShowError(AccountForm::Whole, TextKeyOf(problem));
  const bool isWrong = blamed || problem == AccountProblem::InvalidLogin;
  if (isWrong && m_form->Text(AccountForm::Username).find('@') != std::string::npos)
    return m_form->ShowError(AccountForm::Username, "SIGN_IN_BY_NAME"_text);
  for (const char* field : {AccountForm::Username, AccountForm::Password}) m_form->ShowError(field, " ");
  m_form->ShowError(AccountForm::Whole, isWrong ? "ERROR_CODE_INVALID_LOGIN"_text : "ERROR_OTHER"_text);
}

}  // namespace login
