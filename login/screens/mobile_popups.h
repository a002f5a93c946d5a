#pragma once
#include <functional>
#include <optional>

#include "engine/latest.h"
#include "login/screens/mobile_controller.h"

// Two small screens for a director that shows its words and waits as statuses of their own: PopupInfoStatus and
// PopupLoadingStatus. Texts are keys.
namespace login {

// A sentence with one button. Where the app is too old to go on, the button leads to the store and nothing else closes
// it.
class MobilePopupInformationController : public MobileScreen<IMobileController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)
  Q_PROPERTY(bool isForceUpdate MEMBER m_isForceUpdate NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void SetDescription(const std::string& pDescription) { Set(m_description, pDescription); }
  void SetForceUpdate(bool pForceUpdate) { Set(m_isForceUpdate, pForceUpdate); }

 private:
  void Init() override;
  void GoToStore();

  QString m_description;
  bool m_isForceUpdate = false;
};

// Says what is on its way. Whoever asked may be told when it takes too long.
class MobilePopupLoadingController : public MobileScreen<IMobileController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString description MEMBER m_description NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;
  void SetDescription(const std::string& pDescription, bool pTimeOut, std::function<void()> pAction);

 private:
  void Init() override {}
  void ResetTimeOut();
  engine::Routine TimeOut(std::function<void()> action);

  QString m_description;
  engine::Latest m_timeOut;
};

}  // namespace login
