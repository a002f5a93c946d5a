#include "engine/doors/rewarded_ads.h"

namespace engine {
namespace {
const Provides<RewardedAds, PlayRewardedAds> rewardedAds;
}

void PlayRewardedAds::SetKey(const std::string&) { Record("SetKey"); }
void PlayRewardedAds::SetUser(const std::string& userId) { Record("SetUser " + userId); }
void PlayRewardedAds::SetDebug(bool debug) { Record(debug ? "SetDebug on" : "SetDebug off"); }

void PlayRewardedAds::Start() {
  Record("Start");
  if (!m_isScripted) TellStarted();
}

void PlayRewardedAds::TellStarted() {
  m_isStarted = true;
  m_onStarted();
}

void PlayRewardedAds::Load(const std::string& adUnit) {
  Record("Load " + adUnit);
  m_lastUnit = adUnit;
  if (!m_isScripted && m_isStarted) Tell(Moment::Loaded, adUnit);
}

void PlayRewardedAds::Show(const std::string& adUnit, const std::string& placement) {
  Record("Show " + adUnit + " " + placement);
  m_lastUnit = adUnit;
  if (m_isScripted) return;
  if (m_ready.contains(adUnit))
    PlayVideo(adUnit);
  else
    Tell(Moment::DisplayFailed, adUnit, "NotReady");
}

void PlayRewardedAds::Tell(Moment what, const std::string& adUnit, const std::string& error) {
  const Notice notice{what, adUnit.empty() ? m_lastUnit : adUnit, error};
  if (what == Moment::Loaded) m_ready.insert(notice.AdUnit);
  if (what == Moment::Displayed) m_ready.erase(notice.AdUnit);  // one video is shown once
  m_onNotice(notice);
}

Routine PlayRewardedAds::PlayVideo(std::string adUnit) {
  Tell(Moment::Displayed, adUnit);
  co_await RealSeconds(VideoSeconds);
  Tell(Moment::Rewarded, adUnit);
  Tell(Moment::Hidden, adUnit);
}

}  // namespace engine
