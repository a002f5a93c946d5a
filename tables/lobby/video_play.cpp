#include "tables/lobby/video_play.h"

#include "core/event_bus.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "tables/lobby/bets.h"

namespace tables {

using liveops::LiveOpsService;

namespace {

constexpr double LongestWait = 5;
constexpr uint32_t UsualStake = 500;  // of an offer that names none

}  // namespace

VideoPlay::VideoPlay(const std::string& gameId, quillongames::api::liveops::GameType type)
    : m_type(type), m_offer(Get<LiveOpsService>().GetWatchVideoToPlay(type)), m_ad(gameId + "_bet") {
  if (m_offer) m_ad.Preload();
}

uint32_t VideoPlay::Stake() const {
  if (!m_offer) return 0;
  const int64_t paid = m_offer->economic_resource().amount();
  return paid > 0 ? uint32_t(paid) : UsualStake;
}

void VideoPlay::Show(std::function<void()> paid) {
  if (!m_offer || m_ad.IsShowing() || m_waiting.IsRunning()) return;
  m_waiting = ShowWhenReady(std::move(paid));
}

engine::Routine VideoPlay::ShowWhenReady(std::function<void()> paid) {
  const double latest = engine::Loop::Current().RealTime() + LongestWait;
  m_ad.Preload();
  co_await engine::When([this, latest] { return m_ad.IsReady() || engine::Loop::Current().RealTime() >= latest; });
  if (!m_ad.IsReady()) co_return;
  m_ad.Show([this, paid, stake = Stake()](portal::RewardedAd::Ending how) {
    if (how == portal::RewardedAd::Ending::Rewarded) Claim(stake, paid);
  });
}

void VideoPlay::Claim(uint32_t stake, std::function<void()> paid) {
  auto request = m_offer->callback_request();
  quillongames::api::liveops::GiveEconomicResources grant;
  if (!request.actions().empty() && request.actions(0).UnpackTo(&grant)) {
    grant.mutable_resource()->set_amount(stake);
    request.mutable_actions(0)->PackFrom(grant);
  }
  const auto claimed = [this, stake, paid = std::move(paid)](const liveops::OnSendCallbackResponse& answer) {
    if (!answer) return TellFailure(answer.Error);
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = -int64_t(stake), .IsDelta = true});
    paid();
    // The next video may pay something else, or there is none.
    Get<LiveOpsService>().Refresh<quillongames::api::liveops::OnOpenGame>(
        {this, [this](const liveops::OnSendRefreshResponse& refreshed) {
           if (!refreshed) return;
           auto& liveOps = Get<LiveOpsService>();
           for (const auto& entry : refreshed.Data.liveops().ops()) liveOps.RefreshWatchVideoToPlay(entry.value());
           m_offer = liveOps.GetWatchVideoToPlay(m_type);
         }});
  };
  Get<LiveOpsService>().SendCallbackRequest(request, {this, claimed});
}

}  // namespace tables
