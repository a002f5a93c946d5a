#pragma once
#include "login/screens/account_form.h"

namespace login {

// The form for a new account, in two pages: first what the player agrees to, then name, password and e-mail.
class RegisterForm : public AccountForm {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int page MEMBER m_page NOTIFY changed)
  Q_PROPERTY(bool terms MEMBER m_terms NOTIFY changed)
  Q_PROPERTY(bool gdpr MEMBER m_gdpr NOTIFY changed)

 public:
  static constexpr int Legal = 0, Account = 1;

  using AccountForm::AccountForm;

  int Page() const { return m_page; }
  void SetFields(int page) { Set(m_page, page); }
  bool Terms() const { return m_terms; }
  bool Gdpr() const { return m_gdpr; }
  void SetConsents(bool terms, bool gdpr);

  // Shows what the backend, or the app itself, has against the data, on the page and at the field that it concerns.
  void ShowProblem(const std::string& error);

 protected:
  void Awake() override;

 private:
  int m_page = Legal;
  bool m_terms = false, m_gdpr = false;
};

}  // namespace login
