#include "tables/lobby/video_play.h"

#include "core/event_bus.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "tables/lobby/bets.h"

namespace tables {

using liveops::LiveOpsService;

namespace {

constexpr double LongestWait = 5;

}  // namespace

VideoPlay::VideoPlay(const std::string& gameId, quillongames::api::liveops::GameType type)
    : m_type(type), m_offer(Get<LiveOpsService>().GetWatchVideoToPlay(type)), m_ad(gameId + "_bet") {
  if (m_offer) m_ad.Preload();
}

uint32_t VideoPlay::Stake() const { return m_offer ? uint32_t(m_offer->economic_resource().amount()) : 0; }

void VideoPlay::Show(std::function<void()> paid) {
  if (!m_offer || m_ad.IsShowing() || m_waiting.IsRunning()) return;
  m_waiting = ShowWhenReady(std::move(paid));
}

engine::Routine VideoPlay::ShowWhenReady(std::function<void()> paid) {
  const double latest = engine::Loop::Current().RealTime() + LongestWait;
  m_ad.Preload();
  co_await engine::When([this, latest] { return m_ad.IsReady() || engine::Loop::Current().RealTime() >= latest; });
  if (!m_ad.IsReady()) co_return;
  m_ad.Show([this, paid](portal::RewardedAd::Ending how) {
    if (how == portal::RewardedAd::Ending::Rewarded) Claim(paid);
  });
}

void VideoPlay::Claim(std::function<void()> paid) {
  const auto claimed = [this, paid = std::move(paid)](const liveops::OnSendCallbackResponse& answer) {
    if (!answer) return TellFailure(answer.Error);
    Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = -int64_t(Stake()), .IsDelta = true});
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
  Get<LiveOpsService>().SendCallbackRequest(m_offer->callback_request(), {this, claimed});
}

}  // namespace tables
