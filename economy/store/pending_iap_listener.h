#pragma once
#include <cstdint>

#include "engine/app.h"
#include "portal/rewards/reward_model.h"

namespace economy {

// Shows the chips of a purchase that no open screen shows: one that an earlier run of the app has left behind.
class PendingIAPListener : public engine::Service {
 public:
  PendingIAPListener();

  // The reward screen for chips that were bought.
  static void OpenReward(int64_t chips, portal::RewardOrigin origin);

 private:
  static bool IsIAPRewardManagedOutside();
  void LoadRewardScene(int64_t chips);
  void RunAfterPayment();
};

}  // namespace economy
