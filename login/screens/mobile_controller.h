#pragma once
#include "engine/component.h"
#include "login/director/screens.h"
#include "telemetry/triggers/trigger_type.h"

namespace login {

// What a sign-in screen's QML goes by. Screens derive from MobileScreen.
class MobileController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of screens")
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)

 public:
  using Component::Component;

 protected:
  void ShowView(bool pShow, bool pHidden) {
    if (!pHidden) Set(m_isShown, pShow);
  }
  // Tells the statistics that the player sees the screen, or no longer does: "app.login.veltra" and ".open".
  void TrackScreenView(const std::string& screen, bool isOpen, telemetry::TriggerType type) const;

 private:
  bool m_isShown = false;
};

// The base of a sign-in screen's controller, by its interface to the director:
//   class MobileLoginController : public MobileScreen<IMobileLoginController> { … };
// The cross and a tap beside the panel leave the screen.
template <class Screen>
class MobileScreen : public MobileController, public Screen {
 public:
  using MobileController::MobileController;

  void Show(bool pShow, bool pHidden, bool) override { ShowView(pShow, pHidden); }

 protected:
  virtual void Init() = 0;  // its own buttons

 private:
  void Awake() final {
    for (const char* button : {"BTN_Close", "BTN_ClosePopup"}) On(button, [this] { this->OnClose(false); });
    Init();
  }
};

}  // namespace login
