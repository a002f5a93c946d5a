#pragma once
#include <cstdint>
#include <string>

#include "core/described.h"
#include "shell/callback.h"

namespace portal {

// What the chips are for. It decides the title, and who is told in the end.
enum class RewardOrigin { Undefined = 0, HourlyBonus = 1, InAppPurchase = 2, SlotsHourlyBonus = 3, ConnectAccount = 4 };

// Chips that the player has received, for the reward screen:
//   Get<INavigationService>().Open<RewardController>(SceneUtils::RewardScene,
//       {.RewardAmount = 5000, .RewardOrigin = RewardOrigin::HourlyBonus});
struct RewardModel {
  std::string TitleFirstWordKey, TitleSecondWordKey;  // for those who open it; the screen does not show them
  std::string Description;                            // a text key, or a text; may be empty
  int64_t RewardAmount = -1;
  shell::Callback<> CollectAction;  // once, when the screen ends, however that comes
  portal::RewardOrigin RewardOrigin = portal::RewardOrigin::Undefined;
  float BackgroundAlpha = 1;
  FIELDS(TitleFirstWordKey, TitleSecondWordKey, Description, RewardAmount, RewardOrigin, BackgroundAlpha)
};

}  // namespace portal
