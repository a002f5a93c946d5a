#include "login/screens/mobile_popups.h"

#include "core/configuration/ferronide_core.h"
#include "engine/system.h"
#include "login/patience.h"
#include "login/remembered_account.h"
#include "telemetry/tracking/tracking_service.h"

namespace login {

void MobilePopupInformationController::Init() {
  On("BTN_Accept", [this] {
    OnClose(false);
    if (m_isForceUpdate) GoToStore();
  });
}

void MobilePopupInformationController::GoToStore() {
  const auto& config = Get<core::FerronideCore>().GetConfiguration();
  Get<telemetry::TrackingService>().TrackEvent(
      telemetry::TrackingEvents::corvane_force_update_store,
      {{"force_update_code", config.versionAndroid}, {"force_update_url", config.androidStoreUrl}});
  Get<RememberedAccount>().SetLogged(false);  // the new version asks who is there
  Get<engine::System>().OpenUrl(config.androidStoreUrl);
}

void MobilePopupLoadingController::Show(bool pShow, bool pHidden, bool pSilent) {
  MobileScreen::Show(pShow, pHidden, pSilent);
  if (!pShow) ResetTimeOut();
}

void MobilePopupLoadingController::SetDescription(const std::string& pDescription, bool pTimeOut,
                                                  std::function<void()> pAction) {
  Set(m_description, pDescription);
  ResetTimeOut();
  if (pTimeOut && pAction) m_timeOut = TimeOut(std::move(pAction));
}

void MobilePopupLoadingController::ResetTimeOut() { m_timeOut.Stop(); }

engine::Routine MobilePopupLoadingController::TimeOut(std::function<void()> action) {
  co_await engine::RealSeconds(Patience::TIME_OUT_DELAY);
  action();
}

}  // namespace login
