#include "login/screens/mobile_reset_password_controller.h"

#include "engine/scenes.h"
#include "login/account_problem.h"
#include "login/patience.h"
#include "login/remembered_account.h"
#include "login/screens/password_strength.h"
#include "net/login_service.h"
#include "net/lower.h"
#include "profile/user_session_data.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/deeplinks/deep_link_manager.h"

namespace login {

using quillongames::api::login::ResetPasswordResponse;
using shell::operator""_text;

namespace {

constexpr const char* SYMBOLS = "!,@#$%^&*?_~()";  // and the pound sign

// Never all of it with a symbol, since that is refused.
int StrengthOfNew(const std::string& password) {
  const bool hasSymbol = password.find_first_of(SYMBOLS) != password.npos || password.find("£") != password.npos;
  return std::min(CheckStrength(password), hasSymbol ? MIN_STRENGTH - 1 : MIN_STRENGTH);
}

}  // namespace

const char* ProblemOfNewPassword(const std::string& password, const std::string& repeated) {
  if (password.empty() || repeated.empty()) return "ERROR_CODE_EMPTY_PASSWORD"_text;
  if (password != repeated) return "NOT_MATCHING_PASSWORD"_text;
  return StrengthOfNew(password) < MIN_STRENGTH ? "ERROR_CODE_INVALID_PASSWORD"_text : nullptr;
}

void MobileResetPasswordController::Init() {
  m_form = engine::Scenes::FindIn<AccountForm>(InScene());
  m_form->KeepBlanksOutOf({AccountForm::Password, AccountForm::RepeatPassword});
  OnText("INP_Password",
         [this](const std::string&) { Set(m_strength, StrengthOfNew(m_form->Text(AccountForm::Password))); });
  On("BTN_Reset", [this] { Reset(); });
  On("INP_RepeatPassword", [this] { Reset(); });
}

void MobileResetPasswordController::Show(bool pShow, bool pHidden, bool pSilent) {
  MobileScreen::Show(pShow, pHidden, pSilent);
  if (!pShow) return;
  Set(m_canReset, true);
  m_token = Get<telemetry::DeepLinkManager>().GetLastDeepLinkToken();
}

void MobileResetPasswordController::Reset() {
  if (!m_canReset) return;
  m_form->ResetErrors();
  const std::string password = m_form->Text(AccountForm::Password);
  if (const char* problem = ProblemOfNewPassword(password, m_form->Text(AccountForm::RepeatPassword)))
    return m_form->ShowError(AccountForm::Password, problem);
  Set(m_canReset, false);
  OnResetPassSetUpStarted();
  Send(password);
}

engine::Routine MobileResetPasswordController::Send(std::string password) {
  auto& login = Get<net::LoginService>();
  auto& patience = Get<Patience>();
  engine::Result<ResetPasswordResponse> answer = co_await engine::Answer<ResetPasswordResponse>(
      [&](const auto& reply) { login.ResetPassword(password, m_token, patience.Limit(reply)); });
  // A link serves once. If the answer to that got lost, the new password opens the account.
  const std::string username = Get<RememberedAccount>().LastName();
  if (!answer && ReadAccountProblem(answer.Error) == AccountProblem::InvalidToken && !username.empty()) {
    const engine::Result<std::string> owner = co_await engine::Answer<std::string>(
        [&](const auto& reply) { login.AskWhose(net::Lower(username), password, patience.Limit(reply)); });
    if (owner) {
      answer = engine::Result<ResetPasswordResponse>::Success({});
      answer.Data.set_user_name(username);
    }
  }
  OnReset(password, answer);
}

// The link stays until it has served.
void MobileResetPasswordController::OnReset(const std::string& password,
                                            const engine::Result<ResetPasswordResponse>& answer) {
  if (const std::string& username = answer.Data.user_name(); answer && !username.empty()) {
    Get<RememberedAccount>().Store(
        {.Type = profile::UserSessionData::LOGINTYPE_VJ, .Username = username, .Password = password});
    shell::Toast("PASSWORD_CHANGED_SUCCESSFULLY"_text, true);
    Get<telemetry::DeepLinkManager>().Consume();
    return OnResetPassSetUpCompleted(true);
  }
  if (!m_form->ShowLostConnection(answer.Code)) {
    const bool isOutdated = ReadAccountProblem(answer.Error) == AccountProblem::InvalidToken;
    m_form->ShowError(AccountForm::Whole, isOutdated ? "ERROR_CODE_INVALID_TOKEN"_text : "SOMETHING_WRONG"_text);
  }
  OnResetPassSetUpCompleted(false);
}

}  // namespace login
