#include "economy/store/pending_iap_listener.h"

#include "core/event_bus.h"
#include "economy/store/store_purchaser.h"
#include "portal/events.h"
#include "portal/lobby/liveops/client_liveops_controller.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_director.h"
#include "portal/rewards/countdown_texts.h"
#include "portal/rewards/purchase_rewards.h"
#include "shell/neighbours.h"
#include "shell/popup/question.h"
#include "shell/texts/numbers.h"

namespace economy {

using shell::operator""_text;

namespace {

constexpr double SecondsForWhatWaited = 1;  // for the chips: a bet, for example
constexpr const char* AfterPayment = "AfterPayment";

// At home, where nothing else is open.
bool CoversNothing() {
  return portal::TheLobbyController::IsAtHome() && engine::App::Current().Get<portal::OperationsConsumer>().IsCalm();
}

}  // namespace

PendingIAPListener::PendingIAPListener() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const portal::OnIAPResult& result) {
    const bool isAwaited = Get<portal::PurchaseRewards>().IsClaimed(result.productId);
    if (result.success) shell::TakeBack(std::exchange(m_onTheirWay, std::nullopt));
    if (result.success && !isAwaited) LoadRewardScene(result.chips, result.isWanted);
    if (!result.success && isAwaited && Get<StorePurchaser>().IsPendingPurchase())
      m_onTheirWay = shell::Ask({.title = "PURCHASE_PENDING_TITLE"_text,
                                 .description = "PURCHASE_PENDING_DESCRIPTION"_text,
                                 .success = "ACCEPT"});
  });
  bus.On<portal::OnIAPRewardCollected>(this, [this](const auto&) { m_afterPayment = RunAfterPayment(); });
  bus.On<portal::OnHourlyBonusCollectedFinished>(this, [this](const auto&) {
    if (!m_afterPayment.IsRunning()) m_afterPayment = ShowAfterFreeChips();
  });
  bus.On<core::OnSessionFinished>(this, [this](const auto&) { m_afterPayment.Stop(); });
}

void PendingIAPListener::LoadRewardScene(int64_t chips, bool isWanted) {
  if (auto* toasts = Find<shell::IToasts>()) {
    std::string text = shell::MobileLocalization::Get("RECOVER_FAILED_PURCHASE");
    portal::Replace(text, "%CHIPS%", shell::ToQuantityFormatString(chips));
    toasts->ShowToast(text, true);
  }
  auto& rewards = Get<portal::PurchaseRewards>();
  isWanted ? rewards.Show(chips, portal::RewardOrigin::Undefined) : rewards.ShowAsNews(chips);
}

// After a purchase at home the lobby does it, which asks for a rating first.
engine::Routine PendingIAPListener::RunAfterPayment() {
  if (portal::TheLobbyDirector::LeadsOnAfterPurchase()) co_return;
  co_await engine::Seconds(SecondsForWhatWaited);
  co_await engine::Until(CoversNothing);
  const portal::ClientLiveopsController afterPayment(AfterPayment);
  afterPayment.CheckResetShownOperations();
  afterPayment.RunOperations();
}

// Only popups: a question for a rating is for those who have paid.
engine::Routine PendingIAPListener::ShowAfterFreeChips() {
  co_await engine::Seconds(SecondsForWhatWaited);
  const portal::ClientLiveopsController afterPayment(AfterPayment);
  if (!afterPayment.Point()) co_return;
  const auto operations = afterPayment.Point()->Operations();
  for (const auto& one : operations) {
    if (!one->Operation->has_show_popup()) continue;
    co_await engine::Until(CoversNothing);
    co_await engine::Answer<engine::Nothing>([&](const engine::Reply<engine::Nothing>& closed) {
      Get<portal::OperationsConsumer>().ConsumeOperation(one->Operation, {}, {this, [closed] { closed.Succeed({}); }});
    });
  }
}

}  // namespace economy
