#pragma once
#include "login/screens/mobile_controller.h"

namespace login {

// The first screen of the sign-in, with all ways in. It stays below the others and says when something is on its way.
class MobileMainController : public MobileScreen<IMobileMainController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isLoading MEMBER m_isLoading NOTIFY changed)
  Q_PROPERTY(QString version MEMBER m_version NOTIFY changed)

 public:
  using MobileScreen::MobileScreen;

  void ShowLoading(bool isLoading) override { Set(m_isLoading, isLoading); }

 private:
  void Init() override;
  void ChangeLanguage(int index);
  void ContactSupport();

  bool m_isLoading = false;
  bool m_isLogSent = false;
  QString m_version;
};

}  // namespace login
