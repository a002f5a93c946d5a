#include "login/director/mobile_director.h"

#include "core/event_bus.h"
#include "core/navigation_events.h"
#include "core/storage/player_pref_service.h"
#include "engine/key_fence.h"
#include "engine/system.h"
#include "login/account_problem.h"
#include "login/director/screens.h"
#include "login/director/status_controller.h"
#include "login/providers/provider_login.h"
#include "login/remembered_account.h"
#include "login/sign_in_popup.h"
#include "shell/portal_events.h"
#include "shell/sound/sound_service.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

using profile::UserSessionData;
using Status = MobileDirectorStatus;

// The screen that lies below all others. It stays when the player goes to another one, and only steps back.
class MobileDirector::MainScreen final : public MobileDirectorStatusController<IMobileMainController> {
 public:
  explicit MainScreen(MobileDirector& director) : MobileDirectorStatusController(director, "MobileMainScene") {}

  void Show(bool pShow) {
    if (auto* screen = controller()) screen->Show(pShow, m_director.autologinLoading(), false);
  }
  void ShowLoading(bool isLoading) {
    m_isLoading = isLoading;
    if (auto* screen = controller()) screen->ShowLoading(isLoading);
  }

 private:
  void ExecuteLoadedController(IMobileMainController& screen, engine::Owner* visit) override {
    const auto leadsTo = [this](Status status) {
      return [this, status] { m_director.UpdateCurrentStatusRequested(status); };
    };
    const auto signsInWith = [this](const char* company) {
      return [this, company] { m_director.LoginWith(company, false); };
    };
    screen.OnRegisterByEmail.Add(visit, leadsTo(Status::RegisterStatus));
    screen.OnAlreadyRegistered.Add(visit, leadsTo(Status::LoginStatus));
    screen.OnLoginAsGuest.Add(visit, leadsTo(Status::GuestStatus));
    screen.OnRegisterByFacebook.Add(visit, signsInWith(UserSessionData::LOGINTYPE_FB));
    screen.OnRegisterByGoogle.Add(visit, signsInWith(UserSessionData::LOGINTYPE_GO));
    screen.ShowLoading(m_isLoading);
    if (Get<MobileDirector>().m_lastStatus == Status::MainStatus) Show(true);  // else SwitchScreen will
  }

  bool m_isLoading = false;
};

MobileDirector::MobileDirector() : m_main(std::make_unique<MainScreen>(*this)) {
  for (const auto status :
       {Status::RegisterStatus, Status::RegisterFbStatus, Status::LoginStatus, Status::GuestStatus,
        Status::ChooseGenderStatus, Status::EmailStatus, Status::ResetPassStatus, Status::RegisterGoStatus})
    m_statusControllers[status] = MakeStatusController(status, *this);

  auto& bus = Get<core::UiBus>();
  bus.On<core::OnRestartAppEvent>(this, [this](const auto&) { Hide(); });
  bus.On<shell::OnSessionFinished>(this, [this](const auto&) {
    m_autoLoginLoading = automaticLogin = false;
    checkedGender = true;
    autologinError.clear();
  });
  Get<engine::System>().OnBackReleased(this, [this] {
    if (!m_isShown || m_currentStatus != Status::MainStatus || Get<engine::KeyFences>().HadBackKey()) return;
    Get<SignInPopup>().IsThere() ? Get<SignInPopup>().Close() : QuitGame();
  });
  Get<engine::Scenes>().OnGesture(this, [this](engine::Control&, const engine::Gesture& gesture) {
    if (m_isShown && gesture.What == engine::Gesture::Kind::Press)
      Get<shell::SoundService>().Play(shell::ClipType::BUTTON_CLICK);
  });
}

MobileDirector::~MobileDirector() = default;

void MobileDirector::Show() {
  Hide();
  m_isShown = true;
  UpdateCurrentStatusRequested(Status::MainStatus);
  const auto& links = Get<telemetry::DeepLinkManager>();
  if (links.IsLastDeepLinkResetPassword() && !links.GetLastDeepLinkToken().empty()) {
    CloseInfoPopup();
    UpdateCurrentStatusRequested(Status::ResetPassStatus);
  }
  m_main->Enter();
}

void MobileDirector::Hide() {
  if (!std::exchange(m_isShown, false)) return;
  if (auto* controller = ControllerOf(m_lastStatus)) controller->Leave();
  m_main->Leave();
  m_main->ShowLoading(false);
  m_lastStatus = m_currentStatus = Status::IdleStatus;
  m_autoLoginLoading = false;
}

IMobileDirectorStatusController* MobileDirector::ControllerOf(MobileDirectorStatus status) const {
  const auto found = m_statusControllers.find(status);
  return found == m_statusControllers.end() ? nullptr : found->second.get();
}

void MobileDirector::UpdateCurrentStatusRequested(MobileDirectorStatus status) {
  m_currentStatus = status;
  if (!std::exchange(m_isSwitching, true)) SwitchScreen();
}

engine::Routine MobileDirector::SwitchScreen() {
  co_await engine::NextFrame();
  m_isSwitching = false;
  if (!m_isShown || m_currentStatus == m_lastStatus) co_return;
  if (m_lastStatus == Status::MainStatus) m_main->Show(false);
  if (auto* left = ControllerOf(m_lastStatus)) left->Leave();
  m_lastStatus = m_currentStatus;
  if (m_currentStatus == Status::MainStatus) m_main->Show(true);
  if (auto* entered = ControllerOf(m_currentStatus)) entered->Enter();
}

void MobileDirector::ShowLoadingPopup(bool pShow) {
  m_main->ShowLoading(pShow);
  if (m_currentStatus != m_lastStatus) return;  // this screen goes anyway
  if (m_currentStatus == Status::MainStatus)
    m_main->ShowSilent(!pShow);
  else if (auto* current = ControllerOf(m_currentStatus))
    current->ShowSilent(!pShow);
}

void MobileDirector::ShowInfoPopup(const std::string& message) { Get<SignInPopup>().ShowInfo(message); }
void MobileDirector::CloseInfoPopup() { Get<SignInPopup>().Close(); }

void MobileDirector::OnLoginStartedCallback() {
  if (!m_autoLoginLoading) ShowLoadingPopup(true);
}

void MobileDirector::OnLoginCompleteCallback(bool pSuccess, const std::string& pError) {
  qWarning("[MobileDirector]: OnLoginCompleteCallback {pSuccess: '%d', pError: '%s'}", pSuccess, pError.c_str());
  if (pSuccess) {
    Get<telemetry::TrackingService>().TrackEvent(telemetry::TrackingEvents::corvane_login_f7n,
                                                 {{"success", "True"}, {"error", pError}});
    return LoginCompleted();
  }
  Get<ProviderIdentity>().SignOut();
  Get<RememberedAccount>().SetLogged(false);
  if (m_autoLoginLoading) return ShowAutoLoginError(TextKeyOf(ReadAccountProblem(pError)));
  ShowLoadingPopup(false);
}

void MobileDirector::LoginCompleted() {
  if (auto* controller = ControllerOf(m_lastStatus)) controller->Leave();
  m_lastStatus = m_currentStatus = Status::SuccessStatus;
  m_autoLoginLoading = false;
  OnLoginComplete();
}

void MobileDirector::ShowAutoLoginError(const std::string& pError) {
  qWarning("[MobileDirector]: Auto Login Error: %s", pError.c_str());
  if (std::exchange(m_autoLoginLoading, false)) autologinError = pError;
  UpdateCurrentStatusRequested(Status::MainStatus);
  ShowLoadingPopup(false);
  Get<SignInPopup>().ShowError(pError);
}

void MobileDirector::LoginWith(const std::string& loginType, bool isAutomatic) {
  auto* provider = ProviderLoginOf(loginType);
  if (!provider) return;
  ShowLoadingPopup(true);
  provider->Login(isAutomatic, {this, [this, loginType](const engine::Result<engine::Nothing>& ended) {
                                  if (!m_isShown) return;  // the app has started anew meanwhile
                                  if (!ended) return ShowAutoLoginError(ended.Error);
                                  const bool isKnown = Get<UserSessionData>().Gender != profile::UserGender::Invalid;
                                  if (isKnown || checkedGender) return OnLoginCompleteCallback(true, {});
                                  checkedGender = true;
                                  ShowLoadingPopup(false);
                                  UpdateCurrentStatusRequested(loginType == UserSessionData::LOGINTYPE_FB
                                                                   ? Status::RegisterFbStatus
                                                                   : Status::RegisterGoStatus);
                                }});
}

void MobileDirector::ApplyAutoLogin(bool pIsLoggedIn) {
  if (!pIsLoggedIn) return ShowLoadingPopup(false);
  const auto type = Get<RememberedAccount>().Read().Type;
  m_autoLoginLoading = true;
  if (ProviderLoginOf(type)) return LoginWith(type, true);
  automaticLogin = true;
  UpdateCurrentStatusRequested(Status::LoginStatus);
}

void MobileDirector::OnPopupClose(bool skipMain) {
  const auto* current = ControllerOf(m_currentStatus);
  if (skipMain || m_currentStatus == Status::ChooseGenderStatus || (current && current->IsEntering())) return;
  UpdateCurrentStatusRequested(Status::MainStatus);
}

void MobileDirector::QuitGame() {
  Get<core::PlayerPrefService>().Save();
  Get<engine::System>().Quit(0);
}

}  // namespace login
