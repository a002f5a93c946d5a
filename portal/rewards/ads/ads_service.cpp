#include "portal/rewards/ads/ads_service.h"

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "net/introduction.h"
#include "net/login_event.h"
#include "net/session_service.h"

namespace portal {

using Keys = core::PlayerPrefUtils;
using Moment = engine::RewardedAds::Moment;

IAdsService& AdsServiceProvider::GetAdsServiceInstance() {
  auto& app = engine::App::Current();
  if (net::IsBrowser()) return app.Get<DummyAdsService>();
  return app.Get<AdsMediationService>();
}

AdsMediationService::AdsMediationService() : m_sdk(Get<engine::RewardedAds>()) {
  const auto& preferences = Get<core::PlayerPrefService>();
  if (preferences.GetInt(Keys::DebugModeKey) && preferences.GetInt(Keys::AdsDebugPanelKey)) m_sdk.SetDebug(true);

  m_sdk.SetUser(Get<net::SessionService>().UserId());
  Get<core::F7nBus>().On<net::OnLoginEvent>(this, [this](const auto& event) { m_sdk.SetUser(event.UserId); });
  m_sdk.OnNotice(this, [this](const auto& notice) { Hear(notice); });
  if (m_sdk.IsStarted()) return;
  m_sdk.SetKey(engine::App::Current().Setting("ads-key"));
  m_sdk.Start();
}

bool AdsMediationService::IsReady(const std::string& adId) {
  if (adId != m_rewardedAdId) {
    m_rewardedAdId = adId;
    m_sdk.Load(adId);
  }
  return m_sdk.IsReady(adId);
}

void AdsMediationService::Preload(const std::string& adId, std::function<void()> adReadyCallback) {
  if (IsReady(adId)) {
    if (adReadyCallback) adReadyCallback();
    return;
  }
  if (adReadyCallback && !m_loadAdCallbacks.emplace(adId, std::move(adReadyCallback)).second)
    throw std::logic_error("Somebody waits for a video of this ad unit already");
  m_sdk.Load(adId);
}

void AdsMediationService::Show(const std::string& adId, const std::string&, const std::string& trackId) {
  m_rewardReceived = false;
  ++m_shown;
  AdLoaded();
  m_sdk.Show(adId, trackId);
}

void AdsMediationService::Hear(const engine::RewardedAds::Notice& notice) {
  switch (notice.What) {
    case Moment::Loaded:
      return Loaded(notice.AdUnit);
    case Moment::LoadFailed:
      return AdLoadedFailed(notice.Error);
    case Moment::Displayed:
      return AdDisplayed();
    case Moment::DisplayFailed:
      return AdDisplayedFailed();
    case Moment::Clicked:
      return AdClicked();
    case Moment::Rewarded:
      m_rewardReceived = true;
      return AdCompleted();
    case Moment::Hidden:
      Hidden();
  }
}

void AdsMediationService::Loaded(const std::string& adId) {
  if (const auto waiting = m_loadAdCallbacks.extract(adId)) waiting.mapped()();
}

engine::Routine AdsMediationService::Hidden() {
  if (m_rewardReceived) {
    AdCompleted();
    co_return;
  }
  const int shown = m_shown;
  co_await engine::When([this, shown] { return m_rewardReceived || m_shown != shown; }, SecondsForReward);
  if (!m_rewardReceived && m_shown == shown) AdDismissed();
}

}  // namespace portal
