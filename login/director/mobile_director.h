#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/signal.h"
#include "login/director/state_provider.h"

namespace login {

class IMobileDirectorStatusController;

// Signs the player in by hand when no account does so by itself: shows the main screen, and the others above it one at
// a time, until somebody is signed in. Each screen's own logic is the screen's; see screens.h.
class MobileDirector : public engine::Service, public IMobileDirectorStateProvider {
 public:
  MobileDirector();
  ~MobileDirector() override;

  // Begins with the main screen, or with the new password if a link from the portal's letter waits.
  void Show();
  void Hide();
  engine::Signal<> OnLoginComplete;

  bool IsShown() const { return m_isShown; }
  MobileDirectorStatus CurrentStatus() const { return m_currentStatus; }

  void UpdateCurrentStatusRequested(MobileDirectorStatus status) override;
  bool autologinLoading() const override { return m_autoLoginLoading; }
  void ShowLoadingPopup(bool pShow) override;
  void ShowInfoPopup(const std::string& message) override;
  void CloseInfoPopup() override;
  void OnLoginStartedCallback() override;
  void OnLoginCompleteCallback(bool pSuccess, const std::string& pError) override;
  void ShowAutoLoginError(const std::string& pError) override;
  void LoginWith(const std::string& loginType, bool isAutomatic) override;
  void ApplyAutoLogin(bool pIsLoggedIn) override;
  void OnPopupClose(bool skipMain) override;

 private:
  class MainScreen;

  engine::Routine SwitchScreen();
  IMobileDirectorStatusController* ControllerOf(MobileDirectorStatus status) const;
  void LoginCompleted();
  void QuitGame();

  std::unique_ptr<MainScreen> m_main;
  std::map<MobileDirectorStatus, std::unique_ptr<IMobileDirectorStatusController>> m_statusControllers;
  MobileDirectorStatus m_lastStatus = MobileDirectorStatus::IdleStatus;     // whose screen is there
  MobileDirectorStatus m_currentStatus = MobileDirectorStatus::IdleStatus;  // who is asked for
  bool m_isShown = false;
  bool m_isSwitching = false;
  bool m_autoLoginLoading = false;
};

}  // namespace login
