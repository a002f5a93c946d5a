#pragma once
#include "content/remote_service.h"
#include "login/screens/mobile_controller.h"

namespace login {

// Fills a bar while the texts are read and the remote files arrive. A director may open it for LoadingStatus.
class MobileLoadingController : public MobileScreen<IMobileController> {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double progress MEMBER m_progress NOTIFY changed)
  Q_PROPERTY(QString countriesFile MEMBER m_countriesFile)  // packed, with more texts; may be empty
  Q_PROPERTY(bool waitForAnalytics MEMBER m_waitForAnalytics)

 public:
  static constexpr double LOADING_SPEED = 2.5;   // of the bar, in a second
  static constexpr double INIT_ANIMATION = 2.5;  // seconds before it starts

  using MobileScreen::MobileScreen;

  void Show(bool pShow, bool pHidden, bool pSilent) override;

  engine::Signal<> OnLoadingComplete;  // once

 private:
  using FileType = content::RemoteService::RemoteConfigType;

  void Init() override;
  void Update(double seconds) override;
  void LoadTexts();
  engine::Routine LoadRemoteStuff();
  void Load(const std::string& address, FileType type);
  engine::Routine NotifyLoadingComplete();

  double m_progress = 0.1;
  QString m_countriesFile;
  bool m_waitForAnalytics = false;
  bool m_isAnalyticsReady = true;
  bool m_hasRemoteConfig = false;
  bool m_isRunning = false;  // the bar moves
  double m_start = 0;
};

}  // namespace login
