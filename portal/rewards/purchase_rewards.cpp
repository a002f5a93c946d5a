#include "portal/rewards/purchase_rewards.h"

#include <algorithm>

#include "core/navigation.h"
#include "portal/hud/true_balance.h"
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
  // The last sign-in may have told these chips already; the portal knows.
  auto& balance = Get<TrueBalance>();
  model.CollectAction.Add(&balance, [&balance] { balance.Check(); });
  return model;
}

void PurchaseRewards::Show(int64_t chips, RewardOrigin origin, const shell::Callback<>& closed) {
  Open(ModelOf(chips, origin, closed));
}

void PurchaseRewards::ShowAsNews(int64_t chips) {
  Get<shell::News>().Show<RewardController>(this, ModelOf(chips, RewardOrigin::Undefined));
}

engine::Routine PurchaseRewards::Open(RewardModel model) {
  auto& navigation = Get<core::INavigationService>();
  co_await engine::When([&navigation] { return !navigation.SceneExists(core::SceneUtils::RewardScene); });
  navigation.Open<RewardController>(core::SceneUtils::RewardScene, model);
}

}  // namespace portal
