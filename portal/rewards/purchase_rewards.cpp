#include "portal/rewards/purchase_rewards.h"

#include <algorithm>

#include "core/navigation.h"
#include "portal/chips/true_balance.h"
#include "portal/rewards/reward_controller.h"
#include "shell/popup/news.h"

namespace portal {

PurchaseRewards::Claim PurchaseRewards::MakeClaim(std::string productId) {
  std::erase_if(m_claims, [](const auto& claim) { return claim.expired(); });
  auto claim = std::make_shared<const std::string>(std::move(productId));
  m_claims.push_back(claim);
  return claim;
}

bool PurchaseRewards::IsClaimed(const std::string& productId) const {
  return std::any_of(m_claims.begin(), m_claims.end(), [&](const auto& one) {
    const auto claim = one.lock();
    return claim && (claim->empty() || *claim == productId);
  });
}

RewardModel PurchaseRewards::ModelOf(int64_t chips, RewardOrigin origin, const shell::Callback<>& closed) {
  RewardModel model{.TitleFirstWordKey = "REWARD_PURCHASE_SUCCESS_FIRST",
                    .TitleSecondWordKey = "REWARD_PURCHASE_SUCCESS_SECOND",
                    .Description = "PURCHASE_SUCCESS_DESCRIPTION",
                    .RewardAmount = chips,
                    .CollectAction = closed,
                    .RewardOrigin = origin};
  // A sign-in or a table may have told these chips already; the portal knows.
  auto& balance = Get<TrueBalance>();
  model.CollectAction.Add(&balance, [&balance] { balance.CheckAnywhere(); });
  return model;
}

void PurchaseRewards::Show(int64_t chips, RewardOrigin origin, const shell::Callback<>& closed) {
  Open(ModelOf(chips, origin, closed));
}

// The bar has them at once, so that the player can use them; the screen takes them out again, and adds them.
void PurchaseRewards::ShowAsNews(int64_t chips) {
  const auto isInBar = std::make_shared<std::optional<bool>>();
  Get<Purse>().Read({this, [isInBar](const engine::Result<engine::Nothing>& read) { *isInBar = read.Ok; }});
  const auto prepare = [isInBar, model = ModelOf(chips, RewardOrigin::Undefined)](engine::Scene& scene) {
    if (**isInBar) engine::App::Current().Get<TrueBalance>().LeaveOut(model.RewardAmount);
    engine::Scenes::FindIn<RewardController>(&scene)->Given(model);
  };
  Get<shell::News>().Show(this, core::SceneUtils::RewardScene, prepare,
                          {.When = [isInBar] { return isInBar->has_value(); }});
}

engine::Routine PurchaseRewards::Open(RewardModel model) {
  auto& navigation = Get<core::INavigationService>();
  co_await engine::When([&navigation] { return !navigation.SceneExists(core::SceneUtils::RewardScene); });
  navigation.Open<RewardController>(core::SceneUtils::RewardScene, model);
}

}  // namespace portal
