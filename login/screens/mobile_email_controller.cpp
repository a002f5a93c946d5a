#include "login/screens/mobile_email_controller.h"

#include "engine/scenes.h"
#include "login/patience.h"
#include "login/screens/email_address.h"
#include "net/login_service.h"
#include "shell/texts/text_table.h"

namespace login {

using google::protobuf::Empty;
using shell::operator""_text;

void MobileEmailController::Init() {
  m_form = engine::Scenes::FindIn<AccountForm>(InScene());
  On("BTN_Reset", [this] { Send(); });
  On("INP_Email", [this] { Send(); });
}

// The form itself waits for the answer, so that a wrong address can be mended where it stands.
void MobileEmailController::Send() {
  if (m_isSending) return;
  m_form->ResetErrors();
  const std::string email = m_form->Text(AccountForm::Email);
  if (!IsEmailAddress(email)) return m_form->ShowError(AccountForm::Email, "ERROR_CODE_INVALID_EMAIL"_text);
  Set(m_isSending, true);
  Get<net::LoginService>().RequestNewPassword(
      email, Get<Patience>().Limit(engine::Reply<Empty>(this, [this](const engine::Result<Empty>& answer) {
        Set(m_isSending, false);
        if (answer) return OnEmailSetUpCompleted(true);
        if (!m_form->ShowLostConnection(answer.Code))
          m_form->ShowError(AccountForm::Email, "ERROR_CODE_INVALID_EMAIL"_text);
      })));
}

}  // namespace login
