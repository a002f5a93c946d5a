#include "economy/store/pending_iap_listener.h"

#include "core/event_bus.h"
#include "core/navigation.h"
#include "portal/events.h"
#include "portal/hud/true_balance.h"
#include "portal/lobby/liveops/client_liveops_controller.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/neighbours.h"
#include "portal/rewards/countdown_texts.h"
#include "portal/rewards/reward_controller.h"
#include "shell/neighbours.h"
#include "shell/texts/numbers.h"

namespace economy {

using core::SceneUtils;

PendingIAPListener::PendingIAPListener() {
  auto& bus = Get<core::UiBus>();
  bus.On<portal::OnIAPResult>(this, [this](const portal::OnIAPResult& result) {
    if (result.success && !IsIAPRewardManagedOutside()) LoadRewardScene(result.chips);
  });
  bus.On<portal::OnIAPRewardCollected>(this, [this](const auto&) { RunAfterPayment(); });
}

bool PendingIAPListener::IsIAPRewardManagedOutside() {
  const auto& scenes = engine::App::Current().Get<engine::Scenes>();
  return scenes.IsLoaded(SceneUtils::PaymentsScene) || scenes.IsLoaded(SceneUtils::LiveOpsPopupScene) ||
         scenes.IsLoaded(SceneUtils::AlternateLiveOpsPopupScene);
}

void PendingIAPListener::OpenReward(int64_t chips, portal::RewardOrigin origin) {
  // The last sign-in may have told these chips already; the portal knows.
  auto& balance = engine::App::Current().Get<portal::TrueBalance>();
  engine::App::Current().Get<core::INavigationService>().Open<portal::RewardController>(
      SceneUtils::RewardScene, {.TitleFirstWordKey = portal::OperationsConsumer::REWARD_PURCHASE_SUCCESS_FIRST,
                                .TitleSecondWordKey = portal::OperationsConsumer::REWARD_PURCHASE_SUCCESS_SECOND,
                                .Description = portal::OperationsConsumer::PURCHASE_SUCCESS_DESCRIPTION,
                                .RewardAmount = chips,
                                .CollectAction = {&balance, [&balance] { balance.Check(); }},
                                .RewardOrigin = origin});
}

void PendingIAPListener::LoadRewardScene(int64_t chips) {
  if (auto* toasts = Find<shell::IToasts>()) {
    std::string text = shell::MobileLocalization::Get("RECOVER_FAILED_PURCHASE");
    portal::Replace(text, "%CHIPS%", shell::ToQuantityFormatString(chips));
    toasts->ShowToast(text, true);
  }
  OpenReward(chips, portal::RewardOrigin::Undefined);
}

// One after the other. After a purchase from the lobby's own popups, the lobby does it.
void PendingIAPListener::RunAfterPayment() {
  if (Get<portal::ShopVisit>().From == portal::ShopVisit::FromLobby) return;
  const portal::ClientLiveopsController afterPayment("AfterPayment");
  afterPayment.CheckResetShownOperations();
  afterPayment.RunOperations();
}

}  // namespace economy
