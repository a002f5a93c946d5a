#include "tables/lobby/video_play.h"

#include "core/event_bus.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/purse.h"
#include "portal/chips/true_balance.h"
#include "portal/events.h"
#include "tables/lobby/bets.h"

namespace tables {

namespace api = quillongames::api::liveops;
using liveops::LiveOpsService;

namespace {

constexpr double LongestWait = 5;
constexpr uint32_t UsualStake = 500;  // of an offer that names none

}  // namespace

VideoPlay::VideoPlay(const std::string& gameId, quillongames::api::liveops::GameType type,
                     std::function<void()> renewed)
    : m_type(type),
      m_renewed(std::move(renewed)),
      m_offer(Get<LiveOpsService>().GetWatchVideoToPlay(type)),
      m_ad(gameId + "_bet") {
  if (m_offer) m_ad.Preload();
  Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [this](const auto&) { Renew(); });
  Renew();
}

uint32_t VideoPlay::Stake() const { return m_offer ? StakeOf(*m_offer) : 0; }

uint32_t VideoPlay::StakeOf(const Offer& offer) {
  const int64_t paid = offer.economic_resource().amount();
  return paid > 0 ? uint32_t(paid) : UsualStake;
}

engine::Routine VideoPlay::Renew() {
  const auto refreshed = co_await engine::Answer<api::RefreshResponse>(
      [](const auto& reply) { Get<LiveOpsService>().Refresh<api::OnOpenGame>(reply); });
  if (!refreshed) co_return;
  auto& liveOps = Get<LiveOpsService>();
  for (const auto& entry : refreshed.Data.liveops().ops()) liveOps.RefreshWatchVideoToPlay(entry.value());
  m_offer = liveOps.GetWatchVideoToPlay(m_type);
  m_renewed();
}

void VideoPlay::Show(Paid paid) {
  if (!m_offer || m_ad.IsShowing() || m_waiting.IsRunning()) return;
  m_waiting = ShowWhenReady(std::move(paid));
}

engine::Routine VideoPlay::ShowWhenReady(Paid paid) {
  const Offer offer = *m_offer;  // holds for whoever watches, whatever is offered meanwhile
  m_ad.Preload();
  co_await engine::When([this] { return m_ad.IsReady(); }, LongestWait);
  if (!m_ad.IsReady()) co_return;
  m_ad.Show([this, paid, offer](portal::RewardedAd::Ending how) {
    if (how == portal::RewardedAd::Ending::Rewarded) Claim(offer, paid);
  });
}

engine::Routine VideoPlay::Claim(Offer offer, Paid paid) {
  for (const bool isFirst : {true, false}) {
    const uint32_t stake = StakeOf(offer);
    auto request = offer.callback_request();
    api::GiveEconomicResources grant;
    if (!request.actions().empty() && request.actions(0).UnpackTo(&grant)) {
      grant.mutable_resource()->set_amount(stake);
      request.mutable_actions(0)->PackFrom(grant);
    }
    const auto claimed = co_await engine::Answer<api::CallbackResponse>([&](const auto& reply) {
      Get<LiveOpsService>().SendCallbackRequest(request, Get<portal::TrueBalance>().Heed(reply));
    });
    if (claimed) {
      Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = -int64_t(stake), .IsDelta = true});
      co_return paid(stake);
    }
    // This offer was paid already, here or on another device. The video counts for the next one.
    const bool isPaid = claimed.Code == engine::Status::FailedPrecondition;
    if (isPaid && isFirst) co_await Renew();
    if (isPaid && isFirst && m_offer) {
      offer = *m_offer;
      continue;
    }
    TellFailure(claimed.Error);
    co_return Get<portal::Purse>().Read();  // the chips may have come all the same
  }
}

}  // namespace tables
