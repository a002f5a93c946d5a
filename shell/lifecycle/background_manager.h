#pragma once
#include <string>

#include "engine/app.h"
#include "engine/web.h"

namespace shell {

// Starts the app anew when the player comes back after a long time, or with the device set to another language. Not
// while the app itself has sent them out: to pay, to link an account, to watch an ad.
class BackgroundManager : public engine::Service {
 public:
  static constexpr double DEFAULT_MAX_TIME_PAUSED = 30;

  BackgroundManager();

  void SetEnabled(bool isEnabled) { m_isEnabled = isEnabled; }
  void OnBypassStarted();
  void OnBypassFinished();
  double MaxTimePaused() const { return m_maxTimePaused; }

 private:
  void AskForLimit();
  void TakeLimit(const engine::WebAnswer& answer);
  template <class Started, class Finished>
  void BypassBetween();
  void CheckAppStatus(bool hasFocus);

  bool m_isEnabled = true;
  bool m_bypassTimeoutCheck = false;
  bool m_wasPaused = false;  // since it lost the focus
  double m_maxTimePaused = DEFAULT_MAX_TIME_PAUSED;
  double m_initTimePause = 0;  // when the player left
  std::string m_systemLanguage;
};

}  // namespace shell
