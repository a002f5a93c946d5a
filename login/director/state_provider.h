#pragma once
#include <string>

namespace login {

// What the sign-in shows, one at a time. The numbers are logged.
enum class MobileDirectorStatus {
  IdleStatus = 0,
  LoadingStatus = 1,
  MainStatus = 2,
  RegisterStatus = 3,
  RegisterFbStatus = 4,  // a new player from Facebook chooses a gender
  RegisterAppleIDStatus = 5,
  LoginStatus = 6,
  GuestStatus = 7,
  ChooseGenderStatus = 8,
  PopupLoadingStatus = 9,
  PopupInfoStatus = 10,
  SuccessStatus = 11,
  EmailStatus = 12,
  ResetPassStatus = 13,
  RegisterGoStatus = 14,  // a new player from Google chooses a gender
};

// The sign-in's director as the controllers of its statuses know it: where the player goes, what becomes of an attempt
// to sign in, and what is shown meanwhile. Texts are keys.
class IMobileDirectorStateProvider {
 public:
  virtual ~IMobileDirectorStateProvider() = default;

  // In the next frame. Of several requests the last one counts.
  virtual void UpdateCurrentStatusRequested(MobileDirectorStatus status) = 0;

  // An account signs in by itself: its screen works without being seen.
  virtual bool autologinLoading() const = 0;

  // Covers the current screen while an answer is on its way, and brings it back as it was.
  virtual void ShowLoadingPopup(bool pShow) = 0;
  virtual void ShowInfoPopup(const std::string& message) = 0;
  virtual void CloseInfoPopup() = 0;

  virtual void OnLoginStartedCallback() = 0;
  virtual void OnLoginCompleteCallback(bool pSuccess, const std::string& pError) = 0;
  // Back to the main screen with a word about what went wrong. After an automatic sign-in the login screen shows it
  // too.
  virtual void ShowAutoLoginError(const std::string& pError) = 0;
  // With an account of another company, by its UserSessionData::LOGINTYPE_….
  virtual void LoginWith(const std::string& loginType, bool isAutomatic) = 0;
  // After a new password: signs in with it. Without one, the player may try again.
  virtual void ApplyAutoLogin(bool pIsLoggedIn) = 0;

  // A screen was closed. With `skipMain` another one follows.
  virtual void OnPopupClose(bool skipMain) = 0;

  bool checkedGender = true;    // new players from other companies are not asked for their gender
  bool automaticLogin = false;  // the next login screen signs in with the account that the device remembers
  std::string autologinError;   // for the next login screen
};

}  // namespace login
