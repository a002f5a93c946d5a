#pragma once
#include <chrono>
#include <cstdint>
#include <string>
#include <vector>

#include "core/described.h"

namespace quillongames::api::liveops {
class VideoAdsPopup;
}

namespace portal {

// What one video of the ladder pays.
struct VideoAdReward {
  enum class RewardType { COINS = 0 };
  RewardType type = RewardType::COINS;
  int32_t amount = 0;
  bool collected = false;  // the video has been watched
  FIELDS(type, amount, collected)
};

// The ladder of rewarded videos as its screen shows it.
struct RewardedVideoModel {
  std::vector<VideoAdReward> rewards;
  int32_t pendingVideos = -1;
  int32_t rewardsToCollect = 0;  // chips of this visit that the player has not taken yet
  bool banned = false;           // the backend accepts no more of them
  FIELDS(rewards, pendingVideos, rewardsToCollect, banned)

  RewardedVideoModel() = default;
  explicit RewardedVideoModel(const quillongames::api::liveops::VideoAdsPopup& popup);

  bool CanSee() const { return pendingVideos >= 1 && !banned; }
  // The step whose video comes next; all of them if none does.
  int NextStep() const { return int(rewards.size()) - std::max(0, pendingVideos); }
};

// How the row shows a step.
enum class StepState { None = 0, NotCollected = 1, Today = 2, Collected = 3 };
std::vector<StepState> StatesOf(const std::vector<VideoAdReward>& rewards);

// +999, +2.5K
std::string StepAmount(int32_t amount);

}  // namespace portal
