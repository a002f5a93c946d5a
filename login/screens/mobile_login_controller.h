#pragma once
#include "login/screens/account_form.h"
#include "login/screens/mobile_controller.h"
#include "net/login_event.h"

namespace login {

// Signs a player in by name and password: what they type, or unseen what the device remembers.
class MobileLoginController : public MobileScreen<IMobileLoginController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool canLogin MEMBER m_canLogin NOTIFY changed)
  Q_PROPERTY(bool hasApple MEMBER m_hasApple NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;
  void HandleErrorFeedback(const std::string& error) override;
  void SetIsAutomatic() override { m_isAutomatic = true; }

 private:
  void Init() override;
  void Login();
  void OnLogin(const net::OnLogin& result);
  void ShowProblem(const std::string& error);
  // An automatic sign-in has failed: now it is the player's turn.
  void BecomeVisible();

  AccountForm* m_form = nullptr;
  bool m_isAutomatic = false;
  bool m_canLogin = true;
  bool m_hasApple = false;
};

}  // namespace login
