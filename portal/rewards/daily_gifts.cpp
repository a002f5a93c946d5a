#include "portal/rewards/daily_gifts.h"

#include "core/event_bus.h"
#include "liveops/live_ops_manager.h"
#include "portal/events.h"
#include "portal/rewards/videos/rewarded_video_controller.h"

namespace portal {

using engine::Answer;
using liveops::LiveOpsManager, liveops::LiveOpsService;
using liveops_api::RefreshResponse;

namespace {

constexpr double SecondsBetweenLooks = 10;
constexpr double SecondsToClaim = 0.5;  // what was just collected arrives first

template <class DecisionPoint>
Answer<RefreshResponse> Refreshed() {
  return Answer<RefreshResponse>(
      [](const auto& reply) { engine::App::Current().Get<LiveOpsManager>().Refresh<DecisionPoint>(reply); });
}

}  // namespace

DailyGifts::DailyGifts() {
  auto& bus = Get<core::UiBus>();
  // Only the answer after that tells when it comes back.
  bus.On<OnDailyBonusCollected>(this, [this](const auto&) { AskAfterCollecting<liveops_api::OnLogin>(); });
  bus.On<OnProgressiveDailyBonusCollected>(this, [this](const auto&) { AskAfterCollecting<liveops_api::OnShowPDB>(); });
  Get<LiveOpsService>().OnNewLiveopsProcessed(this, [this](const auto&) { m_next.reset(); });
  Watch();
}

template <class DecisionPoint>
engine::Routine DailyGifts::AskAfterCollecting() {
  co_await engine::RealSeconds(SecondsToClaim);
  Get<LiveOpsManager>().Refresh<DecisionPoint>();
}

std::optional<liveops::Countdown> DailyGifts::Next() const {
  const auto& liveOps = Get<LiveOpsService>();
  std::optional<liveops::Countdown> next;
  const auto consider = [&](const liveops_api::RecurrentTimer& timer) {
    const auto countdown = liveOps.CountdownOf(timer);
    if (!countdown.IsOver() && (!next || countdown.SecondsLeft() < next->SecondsLeft())) next = countdown;
  };
  if (const auto wheel = liveOps.GetTimerDailyBonusData()) consider(wheel->timer().behaviour().recurrent_timer());
  if (const auto calendar = liveOps.GetProgressiveBonusData(); calendar && calendar->CollectButton)
    consider(calendar->CollectButton->behaviour().recurrent_timer());
  if (const auto videos = liveOps.GetVideoAdPopup()) consider(videos->recurrent_timer());
  return next;
}

engine::Routine DailyGifts::Watch() {
  for (;;) {
    co_await engine::RealSeconds(SecondsBetweenLooks);
    if (m_isInDoubt || (m_next && m_next->IsOver()))
      co_await Renew();
    else
      m_next = Next();
  }
}

// A line that is lost just then is no reason to wait for another day.
engine::Routine DailyGifts::Renew() {
  const bool wasInDoubt = std::exchange(m_isInDoubt, false);
  const auto wheel = co_await Refreshed<liveops_api::OnLogin>();
  const auto calendar = co_await Refreshed<liveops_api::OnShowPDB>();
  const auto paidWheel = co_await Refreshed<liveops_api::AfterDailyBonus>();
  const auto videos = co_await Answer<RefreshResponse>(
      [](const auto& reply) { Get<LiveOpsService>().Refresh<liveops_api::AfterVideoAd>(reply); });
  if (!wheel || !calendar || !paidWheel || !videos) {
    m_isInDoubt |= wasInDoubt;
    co_return;
  }
  if (Get<LiveOpsService>().RefreshVideoAdPopup(videos.Data.liveops())) RewardedVideoController::TellWatched();
  m_next.reset();
  OnRenewed();
}

}  // namespace portal
