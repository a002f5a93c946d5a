#pragma once
#include "login/screens/mobile_controller.h"

namespace login {

// Shows the terms for guests, accepts them after a moment and signs the player in as this device's guest.
class MobileGuestController : public MobileScreen<IMobileGuestController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isAccepted MEMBER m_isAccepted NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;

 private:
  void Init() override {}
  engine::Routine AutoGuest();
  void Remember(bool isNewUser);

  bool m_isAccepted = false;
  bool m_isGuest = false;  // signing in
};

}  // namespace login
