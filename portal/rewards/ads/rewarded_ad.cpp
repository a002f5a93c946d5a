#include "portal/rewards/ads/rewarded_ad.h"

#include <quillongames/events/core/application/events.pb.h>

#include "core/described.h"
#include "engine/loop.h"
#include "net/session_service.h"
#include "portal/rewards/ads/ads_service.h"
#include "telemetry/tracking/tracking_service.h"

namespace portal {

using namespace quillongames::events::application;

namespace {

constexpr const char* KEY_REWARD = "rewarded";  // the ad format

struct AdError {
  std::string ErrorCode;
  FIELDS(ErrorCode)
};

std::string SecondsSince1970() {
  const auto now = engine::Loop::Current().Utc().time_since_epoch();
  return std::to_string(std::chrono::duration_cast<std::chrono::seconds>(now).count());
}

IAdsService& Ads() { return AdsServiceProvider::GetAdsServiceInstance(); }

}  // namespace

RewardedAd::RewardedAd(std::string placement) : m_placement(std::move(placement)), m_id(SecondsSince1970()) {
  auto& ads = Ads();
  ads.AdLoaded.Add(this, [this] { Track<AdLoadedEvent>(); });
  ads.AdDisplayed.Add(this, [this] {
    m_isDisplayed = true;
    Track<AdDisplayedEvent>();
  });
  ads.AdClicked.Add(this, [this] { Track<AdClickedEvent>(); });
  ads.AdLoadedFailed.Add(this, [this](const std::string& code) {
    const std::string meta = core::ToJson(AdError{code});
    // It may be about the next one, while this one is on its way to the screen.
    const bool isStillOn = m_isDisplayed || IsReady();
    isStillOn ? Track<AdLoadingFailedEvent>(meta) : End<AdLoadingFailedEvent>(Ending::LoadFailed, meta);
  });
  ads.AdDisplayedFailed.Add(this, [this] { End<AdDisplayFailedEvent>(Ending::DisplayFailed); });
  ads.AdDismissed.Add(this, [this] { End<AdDismissedEvent>(Ending::Dismissed); });
  ads.AdCompleted.Add(this, [this] { End<AdRewardedEvent>(Ending::Rewarded); });
}

bool RewardedAd::IsReady() const { return Ads().IsReady(AdsStuff::PLACEMENT_ID()); }
void RewardedAd::Preload() const { Ads().Preload(AdsStuff::PLACEMENT_ID()); }

void RewardedAd::Show(std::function<void(Ending)> ended) {
  if (IsShowing()) return;
  m_ended = std::move(ended);
  m_isDisplayed = false;
  Track<AdRequestedEvent>();
  Ads().Show(AdsStuff::PLACEMENT_ID(), Get<net::SessionService>().UserId(), m_placement);
}

template <class Event>
void RewardedAd::Track(const std::string& meta) const {
  if (!IsShowing()) return;  // another screen's
  Event event;
  event.set_id(m_id);
  event.set_adformat(KEY_REWARD);
  event.set_placement(m_placement);
  event.set_meta(meta);
  Get<telemetry::TrackingService>().TrackEvent(event);
}

template <class Event>
void RewardedAd::End(Ending how, const std::string& meta) {
  Track<Event>(meta);
  if (const auto ended = std::exchange(m_ended, nullptr)) ended(how);
}

}  // namespace portal
