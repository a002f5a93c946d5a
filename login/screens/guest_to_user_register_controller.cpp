#include "login/screens/guest_to_user_register_controller.h"

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "login/new_accounts.h"
#include "login/patience.h"
#include "login/remembered_account.h"
#include "login/screens/email_address.h"
#include "login/screens/new_player.h"
#include "login/screens/password_strength.h"
#include "net/introduction.h"
#include "net/lower.h"
#include "profile/user_session_data.h"
#include "shell/portal_events.h"
#include "telemetry/tracking/tracking_service.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace login {

using telemetry::ActionTriggersTracker, telemetry::TriggerType;

namespace {

constexpr size_t ShortestName = 5, LongestName = 15;

const char* ProblemOf(const std::string& username, const std::string& password, const std::string& email) {
  if (username.size() < ShortestName || username.size() > LongestName) return "invalid username";
  if (CheckStrength(password) < MIN_STRENGTH) return "invalid password";
  return IsEmailAddress(email) ? nullptr : "invalid email";
}

}  // namespace

void GuestToUserRegisterController::Awake() {
  m_form = engine::Scenes::FindIn<RegisterForm>(InScene());
  On("BTN_Register", [this] { NextFields(); });
  On("INP_Email", [this] { OnRegisterButtonPressed(); });
  for (const char* button : {"BTN_Close", "BTN_ClosePopup", "BTN_Back"}) On(button, [this] { Unload(); });
  Get<NewAccounts>().OnConverted.Add(this, [this] { OnConverted(); });
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource("app.register.veltra.open", TriggerType::User);
}

void GuestToUserRegisterController::Destroyed() {
  OnClose();
  Get<ActionTriggersTracker>().TrackTriggerWithAutoSource("app.register.veltra.close", TriggerType::User);
}

void GuestToUserRegisterController::NextFields() {
  if (m_form->Page() == RegisterForm::Legal)
    m_form->SetFields(RegisterForm::Account);
  else
    OnRegisterButtonPressed();
}

void GuestToUserRegisterController::OnRegisterButtonPressed() {
  if (m_isSending) return;
  m_form->ResetErrors();
  const std::string username = net::Lower(m_form->Text(RegisterForm::Username));
  const std::string password = m_form->Text(RegisterForm::Password);
  const std::string email = m_form->Text(RegisterForm::Email);
  if (const char* problem = ProblemOf(username, password, email)) return m_form->ShowProblem(problem);
  SetSending(true);
  OnRegisterStarted();
  // In the sign-in nobody is signed in, whatever the device remembers.
  if (!m_isInSignIn && Get<RememberedAccount>().IsLogged())
    Convert(username, password, email);
  else
    Register(username, password, email);
}

void GuestToUserRegisterController::Convert(const std::string& username, const std::string& password,
                                            const std::string& email) {
  using net::OnConvertGuestEvent, net::RegisterService;
  const auto ask = [username, password, email](const RegisterService::Converted& reply) {
    auto& app = engine::App::Current();
    const auto guest = net::GetGuestCredentials(app.Get<engine::Device>().Id());
    app.Get<RegisterService>().ConvertGuest({guest.Username, guest.Password}, username, password, email, reply);
  };
  Get<NewAccounts>().Convert(
      NewPlayer(username, password), ask,
      Get<Patience>().Limit(engine::Reply<OnConvertGuestEvent>(
          this, [this](const engine::Result<OnConvertGuestEvent>& answer) { OnConvertGuest(answer); })));
}

void GuestToUserRegisterController::Register(const std::string& username, const std::string& password,
                                             const std::string& email) {
  Get<NewAccounts>().Register(NewPlayer(username, password), email, m_form->Terms(),
                              {this, [this](const net::OnLogin& answer) { OnRegister(answer); }});
}

void GuestToUserRegisterController::OnConvertGuest(const engine::Result<net::OnConvertGuestEvent>& result) {
  qWarning("[GuestToUserRegisterController] OnConvertGuest (OnConvertGuestEvent) -> RegisterResult: %d; Error: %s",
           result.Ok, result.Error.c_str());
  if (!result) ShowFailure(result.Code, result.Error);
}

// Also after the form has told of a lost connection.
void GuestToUserRegisterController::OnConverted() {
  Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_guest_convert_user,
                                               {{"username", Get<RememberedAccount>().Read().Username}});
  Unload();
  Get<core::UiBus>().Send(shell::OnSessionFinished());
  Get<core::GameManager>().ReLaunchApp();
}

void GuestToUserRegisterController::OnRegister(const net::OnLogin& result) {
  qWarning("[GuestToUserRegisterController] OnRegister (OnLoginEvent) -> RegisterResult: %d; Error: %s", result.Ok,
           result.Error.c_str());
  if (!result) {
    ShowFailure(result.Code, result.Error);
    return OnRegisterComplete(false, result.Error);
  }
  WelcomeNewPlayer(net::Lower(m_form->Text(RegisterForm::Username)), result.Data.Password,
                   m_form->Text(RegisterForm::Email));
  OnRegisterComplete(true, {});
  Get<core::GameManager>().ReLaunchApp();
}

void GuestToUserRegisterController::SetSending(bool isSending) {
  Set(m_isSending, isSending);
  SetTouchable(!isSending);
}

void GuestToUserRegisterController::ShowFailure(engine::Status code, const std::string& error) {
  SetSending(false);
  if (!m_form->ShowLostConnection(code)) m_form->ShowProblem(error);
}

}  // namespace login
