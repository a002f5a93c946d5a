/*
 * Turns what the sign-in's screens signal into calls on the director. The base class loads a
 * status's scene and hands the screen to ExecuteLoadedController, which first connects the signals
 * and then shows the screen. Each connection is owned by the visit, so it ends when the status is
 * left and the base drops the visit. The controllers talk to one another only through the
 * director: the guest controller, for example, sets a flag there that the login controller takes
 * up when its own screen stands. MakeStatusController at the end pairs the statuses with these
 * classes.
 */
#include "core/scene_utils.h"
#include "login/account_problem.h"
#include "login/director/screens.h"
#include "login/director/status_controller.h"
#include "login/remembered_account.h"
#include "net/session_service.h"
#include "profile/user_session_data.h"
#include "shell/texts/text_table.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {
namespace {

using core::SceneUtils, engine::Owner, profile::UserSessionData;
using shell::operator""_text;
using telemetry::TrackingEvents;
using Status = MobileDirectorStatus;

// Takes two things left at the director by whoever asked for this status: an error to show and the
// wish to sign in without the player. Both are cleared on reading, so they count for one login
// screen only.
class MobileDirectorLoginStatusController final : public MobileDirectorStatusController<IMobileLoginController> {
 public:
  explicit MobileDirectorLoginStatusController(IMobileDirectorStateProvider& director)
      : MobileDirectorStatusController(director, SceneUtils::LoginViewScene) {}

 private:
  void ExecuteLoadedController(IMobileLoginController& screen, Owner* visit) override {
    // The one screen here whose skipMain reaches the director; the others drop it or have none.
    screen.OnClose.Add(visit, [this](bool skipMain) { m_director.OnPopupClose(skipMain); });
    screen.OnLoginStarted.Add(visit, [this] { m_director.OnLoginStartedCallback(); });
    screen.OnLoginComplete.Add(visit, [this](bool pSuccess, const std::string& pError) {
      m_director.OnLoginCompleteCallback(pSuccess, pError);
    });
    // False in these three, because here the player pressed the button and no account is signing
    // in by itself.
    screen.OnGoToLoginFacebook.Add(visit, [this] { m_director.LoginWith(UserSessionData::LOGINTYPE_FB, false); });
    screen.OnGoToLoginGoogle.Add(visit, [this] { m_director.LoginWith(UserSessionData::LOGINTYPE_GO, false); });
    screen.OnRegisterByAppleID.Add(visit, [this] { m_director.LoginWith(UserSessionData::LOGINTYPE_AP, false); });
    screen.OnGoToForgotPassword.Add(visit, [this] { m_director.UpdateCurrentStatusRequested(Status::EmailStatus); });

    // Emptied while it is read, else the next login screen would show the same error again. It has
    // to come before Show, as does SetIsAutomatic.
    if (const auto error = std::exchange(m_director.autologinError, {}); !error.empty())
      screen.HandleErrorFeedback(error);
    // Kept in a local because the director's flag is already false when Show below needs the
    // value.
    const bool isAutomatic = std::exchange(m_director.automaticLogin, false);
    if (isAutomatic) screen.SetIsAutomatic();
    // Hidden if either holds: this one screen was asked to sign in by itself, or the director is
    // busy with an automatic sign-in.
    screen.Show(true, isAutomatic || m_director.autologinLoading(), false);
  }
};

// The screen's interface has no Show, so the base's ShowSilent compiles to nothing for it: a
// request to cover this screen or bring it back has no effect.
class MobileDirectorRegisterStatusController final
    : public MobileDirectorStatusController<IGuestToUserRegisterController> {
 public:
  explicit MobileDirectorRegisterStatusController(IMobileDirectorStateProvider& director)
      : MobileDirectorStatusController(director, SceneUtils::GuestToUserScene) {}

 private:
  void ExecuteLoadedController(IGuestToUserRegisterController& screen, Owner* visit) override {
    // This signal carries no skipMain, hence the fixed false: no other screen follows.
    screen.OnClose.Add(visit, [this] { m_director.OnPopupClose(false); });
    screen.OnRegisterStarted.Add(visit, [this] { m_director.OnLoginStartedCallback(); });
    screen.OnRegisterComplete.Add(visit, [this](bool pSuccess, const std::string& pError) {
      m_director.OnLoginCompleteCallback(pSuccess, pError);
    });
    screen.ShowLoginView(true);
  }
};

// An attempt to play as guest can end in this status or lead on to LoginStatus, when the backend
// already knows the device's account.
class MobileDirectorGuestStatusController final : public MobileDirectorStatusController<IMobileGuestController> {
 public:
  explicit MobileDirectorGuestStatusController(IMobileDirectorStateProvider& director)
      : MobileDirectorStatusController(director, SceneUtils::GuestViewScene) {}

 private:
  void ExecuteLoadedController(IMobileGuestController& screen, Owner* visit) override {
    screen.OnClose.Add(visit, [this](bool) { m_director.OnPopupClose(false); });
    screen.OnGuestStarted.Add(visit, [this] { m_director.ShowLoadingPopup(true); });
    screen.OnGuestComplete.Add(
        visit, [this](bool pSuccess, const std::string& pError) { OnLoginAsGuestCompletedCallback(pSuccess, pError); });
    screen.Show(true, m_director.autologinLoading(), false);
  }

  // Three ways out. Success completes the sign-in; an account that already exists is remembered
  // and then signed in through the login screen; anything else returns to the main screen with an
  // error.
  void OnLoginAsGuestCompletedCallback(bool pSuccess, const std::string& pError) {
    auto& tracking = Get<telemetry::TrackingService>();
    if (pSuccess) {
      const auto& session = Get<net::SessionService>();
      tracking.TrackEvent(TrackingEvents::corvane_play_as_guest,
                          {{"username", session.Username()}, {"uuid", session.UserId()}});
      m_director.OnLoginCompleteCallback(true, {});
    } else if (ReadAccountProblem(pError) == AccountProblem::UserAlreadyExists) {
      // The device has played before, with the account that follows from it.
      Get<RememberedAccount>().StoreGuest();
      tracking.TrackEvent(TrackingEvents::corvane_play_now_autologin);
      // Set before the login status is asked for: the login controller reads it once its scene has
      // loaded, then works hidden and signs in with the account stored just above.
      m_director.automaticLogin = true;
      m_director.UpdateCurrentStatusRequested(Status::LoginStatus);
    } else {
      // Tracking gets the backend's own words, while the player is shown only the general text.
      tracking.TrackEvent(TrackingEvents::corvane_play_as_guest_error, {{"error", pError}});
      m_director.ShowAutoLoginError("ERROR_OTHER"_text);
    }
  }
};

class MobileDirectorEmailStatusController final : public MobileDirectorStatusController<IMobileEmailController> {
 public:
  explicit MobileDirectorEmailStatusController(IMobileDirectorStateProvider& director)
      : MobileDirectorStatusController(director, SceneUtils::EmailViewScene) {}

 private:
  void ExecuteLoadedController(IMobileEmailController& screen, Owner* visit) override {
    screen.OnClose.Add(visit, [this](bool) { m_director.OnPopupClose(false); });
    screen.OnEmailSetUpStarted.Add(visit, [this] { m_director.ShowLoadingPopup(true); });
    // Closes the screen whether the request succeeded or not; the result only picks the text of
    // the popup. After a failure the player therefore has to open the screen again to correct the
    // address.
    screen.OnEmailSetUpCompleted.Add(visit, [this](bool pSuccess) {
      m_director.OnPopupClose(false);
      m_director.ShowLoadingPopup(false);
      m_director.ShowInfoPopup(pSuccess ? "MAIL_SENT"_text : "ERROR_CODE_INVALID_EMAIL"_text);
    });
    screen.Show(true, m_director.autologinLoading(), false);
  }
};

class MobileDirectorResetPassStatusController final
    : public MobileDirectorStatusController<IMobileResetPasswordController> {
 public:
  explicit MobileDirectorResetPassStatusController(IMobileDirectorStateProvider& director)
      : MobileDirectorStatusController(director, SceneUtils::ResetPassViewScene) {}

 private:
  void ExecuteLoadedController(IMobileResetPasswordController& screen, Owner* visit) override {
    screen.OnClose.Add(visit, [this](bool) {
      Get<telemetry::DeepLinkManager>().Consume();  // else the next start would lead here again
      m_director.OnPopupClose(false);
      // Withdraws an automatic sign-in that is still waiting, so that the next login screen leaves
      // it to the player.
      m_director.automaticLogin = false;
    });
    screen.OnResetPassSetUpStarted.Add(visit, [this] { m_director.ShowLoadingPopup(true); });
    screen.OnResetPassSetUpCompleted.Add(visit, [this](bool pSuccess) {
      m_director.CloseInfoPopup();
      m_director.ApplyAutoLogin(pSuccess);
    });
    screen.Show(true, m_director.autologinLoading(), false);
  }
};

// Serves three statuses with one scene. They differ here only in whether the legal texts are
// shown, which the constructor's flag decides.
class MobileDirectorChooseGenderStatusController final
    : public MobileDirectorStatusController<IMobileChooseGenderController> {
 public:
  MobileDirectorChooseGenderStatusController(IMobileDirectorStateProvider& director, bool facebookRegister)
      : MobileDirectorStatusController(director, SceneUtils::ChooseGenderScene), m_facebookRegister(facebookRegister) {}

 private:
  void ExecuteLoadedController(IMobileChooseGenderController& screen, Owner* visit) override {
    // Who skips the choice is signed in all the same.
    screen.OnClose.Add(visit, [this](bool) { m_director.OnLoginCompleteCallback(true, {}); });
    // From here on the choice is reported like a sign-in of its own, so a failure to save it
    // reaches the director as a failed login.
    screen.OnGenderSetUpStarted.Add(visit, [this] { m_director.OnLoginStartedCallback(); });
    screen.OnGenderSetUpCompleted.Add(visit, [this](bool pSuccess, const std::string& pError) {
      m_director.OnLoginCompleteCallback(pSuccess, pError);
    });
    // Must precede the first Show, as the interface asks.
    screen.ShowLegals(m_facebookRegister);
    screen.Show(true, m_director.autologinLoading(), false);
  }

  const bool m_facebookRegister;
};

}  // namespace

// The controller keeps a reference to the director, which therefore has to outlive it. Callers
// must expect null: MainStatus, RegisterAppleIDStatus and the popup statuses, among others, end in
// the default branch.
std::unique_ptr<IMobileDirectorStatusController> MakeStatusController(MobileDirectorStatus status,
                                                                      IMobileDirectorStateProvider& director) {
  switch (status) {
    case Status::RegisterStatus:
      return std::make_unique<MobileDirectorRegisterStatusController>(director);
    case Status::LoginStatus:
      return std::make_unique<MobileDirectorLoginStatusController>(director);
    case Status::GuestStatus:
      return std::make_unique<MobileDirectorGuestStatusController>(director);
    case Status::EmailStatus:
      return std::make_unique<MobileDirectorEmailStatusController>(director);
    case Status::ResetPassStatus:
      return std::make_unique<MobileDirectorResetPassStatusController>(director);
    case Status::RegisterFbStatus:
      return std::make_unique<MobileDirectorChooseGenderStatusController>(director, true);
    // Shares its case with ChooseGenderStatus: a new player from Google gets the same screen
    // without the legal texts, whereas RegisterFbStatus passes true.
    case Status::RegisterGoStatus:
    case Status::ChooseGenderStatus:
      return std::make_unique<MobileDirectorChooseGenderStatusController>(director, false);
    default:
      return nullptr;
  }
}

}  // namespace login
