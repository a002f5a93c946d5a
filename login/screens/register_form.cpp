#include "login/screens/register_form.h"

#include "login/account_problem.h"

namespace login {

void RegisterForm::Awake() {
  AccountForm::Awake();
  KeepBlanksOutOf({Password});
  OnToggle("TGL_Terms", [this](bool isOn) { Set(m_terms, isOn); });
  OnToggle("TGL_GDPR", [this](bool isOn) { Set(m_gdpr, isOn); });
}

void RegisterForm::SetConsents(bool terms, bool gdpr) {
  Set(m_terms, terms);
  Set(m_gdpr, gdpr);
}

void RegisterForm::ShowProblem(const std::string& error) {
  const auto problem = ReadAccountProblem(error);
  const char* field = Whole;
  const char* text = TextKeyOf(problem);
  switch (problem) {
    case AccountProblem::None:
      return;
    case AccountProblem::UserAlreadyExists:
    case AccountProblem::InvalidUsername:
      field = Username;
      break;
    case AccountProblem::InvalidPassword:
      field = Password;
      break;
    case AccountProblem::EmailAlreadyExists:
    case AccountProblem::InvalidEmail:
      field = Email;
      break;
    case AccountProblem::TermsNotAccepted:
      break;
    default:
      text = TextKeyOf(AccountProblem::Other);
  }
  SetFields(problem == AccountProblem::TermsNotAccepted ? Legal : Account);
  ShowError(field, text);
}

}  // namespace login
