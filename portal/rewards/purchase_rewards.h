#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/routine.h"
#include "portal/rewards/reward_model.h"

namespace portal {

// Shows the chips of each purchase once. A screen that will do so claims them for as long as it is open; what nobody
// claims, the shop shows by itself.
class PurchaseRewards : public engine::Service {
 public:
  // Of this product; without one, of any.
  using Claim = std::shared_ptr<const std::string>;
  [[nodiscard]] Claim MakeClaim(std::string productId = {});
  bool IsClaimed(const std::string& productId) const;

  // The reward screen for chips that were bought, after the one that is open.
  void Show(int64_t chips, RewardOrigin origin, const shell::Callback<>& closed = {});
  // The same for chips that come when nobody waits for them.
  void ShowAsNews(int64_t chips);

 private:
  RewardModel ModelOf(int64_t chips, RewardOrigin origin, const shell::Callback<>& closed = {});
  engine::Routine Open(RewardModel model);

  std::vector<std::weak_ptr<const std::string>> m_claims;
};

}  // namespace portal
