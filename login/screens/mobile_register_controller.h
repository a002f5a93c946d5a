#pragma once
#include "login/screens/mobile_controller.h"
#include "login/screens/register_form.h"
#include "net/login_event.h"

namespace login {

// Makes a new account and signs it in at once, without a restart of the app. A director may open it for RegisterStatus.
class MobileRegisterController : public MobileScreen<IMobileController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isSending MEMBER m_isSending NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;

  engine::Signal<> OnRegisterStarted;
  engine::Signal<bool, const std::string&> OnRegisterComplete;  // success, the backend's words

 private:
  void Init() override;
  void GoTo(int page);
  void Register();
  void OnRegister(const net::OnLogin& result);
  void TrackPage(bool isOpen) const;

  RegisterForm* m_form = nullptr;
  bool m_isSending = false;
};

}  // namespace login
