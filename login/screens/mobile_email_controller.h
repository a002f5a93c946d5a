#pragma once
#include "login/screens/account_form.h"
#include "login/screens/mobile_controller.h"

namespace login {

// Asks for the letter with which a player chooses a new password.
class MobileEmailController : public MobileScreen<IMobileEmailController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

 private:
  void Init() override;
  void Send();

  AccountForm* m_form = nullptr;
  bool m_isSending = false;
};

}  // namespace login
