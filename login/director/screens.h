#pragma once
#include <string>

#include "engine/signal.h"

// The sign-in's screens as their director knows them. A screen's controller derives from its interface here, beside
// its own base, and says by the signals what the player wants; where that leads, the director decides. A screen that
// also opens elsewhere, for example from the settings, tells the same signals there.
//   class MobileLoginController : public MobileController, public IMobileLoginController { … };
namespace login {

class IMobileController {
 public:
  virtual ~IMobileController() = default;

  // First when the scene stands, between the controller's Awake and its Start; then around each loading state.
  //   pHidden  the screen works without being seen, for an account that signs in by itself
  //   pSilent  the screen is only covered, or back from that: what was typed stays, and no view is tracked
  virtual void Show(bool pShow, bool pHidden, bool pSilent) = 0;

  engine::Signal<bool> OnClose;  // skipMain: another screen follows, not the main one
};

// "MobileMainScene". It stays below all others until the player is signed in.
class IMobileMainController : public IMobileController {
 public:
  // An answer is on its way, whichever screen asked for it.
  virtual void ShowLoading(bool isLoading) = 0;

  engine::Signal<> OnRegisterByEmail, OnAlreadyRegistered, OnLoginAsGuest, OnRegisterByFacebook, OnRegisterByGoogle;
};

// "LoginViewScene"
class IMobileLoginController : public IMobileController {
 public:
  // Both before the first Show.
  virtual void HandleErrorFeedback(const std::string& error) = 0;
  virtual void SetIsAutomatic() = 0;

  engine::Signal<> OnLoginStarted;
  engine::Signal<bool, const std::string&> OnLoginComplete;  // success, the backend's words
  engine::Signal<> OnGoToLoginFacebook, OnGoToLoginGoogle, OnRegisterByAppleID, OnGoToForgotPassword;
};

// "GuestViewScene"
class IMobileGuestController : public IMobileController {
 public:
  engine::Signal<> OnGuestStarted;
  engine::Signal<bool, const std::string&> OnGuestComplete;  // success, the backend's words
};

// "EmailViewScene"
class IMobileEmailController : public IMobileController {
 public:
  engine::Signal<> OnEmailSetUpStarted;
  engine::Signal<bool> OnEmailSetUpCompleted;
};

// "ResetPassViewScene"
class IMobileResetPasswordController : public IMobileController {
 public:
  engine::Signal<> OnResetPassSetUpStarted;
  engine::Signal<bool> OnResetPassSetUpCompleted;  // the new account is remembered already
};

// "ChooseGenderScene"
class IMobileChooseGenderController : public IMobileController {
 public:
  virtual void ShowLegals(bool show) = 0;  // before the first Show

  engine::Signal<> OnGenderSetUpStarted;
  engine::Signal<bool, const std::string&> OnGenderSetUpCompleted;
};

// "GuestToUserScene". A screen of its own, which shows and unloads itself.
class IGuestToUserRegisterController {
 public:
  virtual ~IGuestToUserRegisterController() = default;

  // Opened by the director: for a new player, whatever the device remembers.
  virtual void ShowLoginView(bool loginView) = 0;

  engine::Signal<> OnClose;
  engine::Signal<> OnRegisterStarted;
  engine::Signal<bool, const std::string&> OnRegisterComplete;
};

}  // namespace login
