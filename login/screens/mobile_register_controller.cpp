#include "login/screens/mobile_register_controller.h"

#include "engine/scenes.h"
#include "login/new_accounts.h"
#include "login/screens/email_address.h"
#include "login/screens/new_player.h"
#include "net/lower.h"
#include "shell/toolkit/player/mobile_constants.h"
#include "telemetry/triggers/elapsed_time_tracking_service.h"

namespace login {

void MobileRegisterController::Init() {
  m_form = engine::Scenes::FindIn<RegisterForm>(InScene());
  On("BTN_Register", [this] { m_form->Page() == RegisterForm::Legal ? GoTo(RegisterForm::Account) : Register(); });
  On("INP_Email", [this] { Register(); });
  On("BTN_Back", [this] { GoTo(RegisterForm::Legal); });
}

void MobileRegisterController::Show(bool pShow, bool pHidden, bool pSilent) {
  MobileScreen::Show(pShow, pHidden, pSilent);
  if (pSilent) return;
  if (!pHidden && !pShow) TrackPage(false);
  m_form->SetFields(RegisterForm::Legal);
  m_form->SetConsents(false, pShow && m_form->Gdpr());
  if (!pHidden && pShow) TrackPage(true);
}

void MobileRegisterController::GoTo(int page) {
  if (m_form->Page() == page) return;
  TrackPage(false);
  m_form->SetFields(page);
  TrackPage(true);
}

void MobileRegisterController::TrackPage(bool isOpen) const {
  TrackScreenView(m_form->Page() == RegisterForm::Legal ? "enter.register.choose_gender" : "app.register.veltra",
                  isOpen, telemetry::TriggerType::User);
}

void MobileRegisterController::Register() {
  if (m_isSending) return;
  m_form->ResetErrors();
  const std::string username = m_form->Text(RegisterForm::Username);
  const std::string email = m_form->Text(RegisterForm::Email);
  const char* problem = !m_form->Terms()                                  ? "ERROR_CODE_TERMS_NOT_ACCEPTED"
                        : !email.empty() && !IsEmailAddress(email)        ? "ERROR_CODE_INVALID_EMAIL"
                        : shell::MobileUtils::ContainsAnySymbol(username) ? "ERROR_CODE_INVALID_USERNAME"
                                                                          : nullptr;
  if (problem) return OnRegister(net::OnLogin::Failure(engine::Status::InvalidArgument, problem));
  Set(m_isSending, true);
  OnRegisterStarted();
  Get<telemetry::ElapsedTimeTrackingService>().StartElapsedTime("login");
  Get<NewAccounts>().Register(NewPlayer(net::Lower(username), m_form->Text(RegisterForm::Password)), email,
                              m_form->Terms(), {this, [this](const net::OnLogin& answer) { OnRegister(answer); }});
}

void MobileRegisterController::OnRegister(const net::OnLogin& result) {
  Set(m_isSending, false);
  if (result) {
    WelcomeNewPlayer(m_form->Text(RegisterForm::Username), result.Data.Password, m_form->Text(RegisterForm::Email));
  } else {
    qWarning("MobileRegisterController: %s", result.Error.c_str());
    if (!m_form->ShowLostConnection(result.Code)) m_form->ShowProblem(result.Error);
  }
  OnRegisterComplete(result.Ok, result.Error);
}

}  // namespace login
