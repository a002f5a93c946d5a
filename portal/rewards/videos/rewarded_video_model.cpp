#include "portal/rewards/videos/rewarded_video_model.h"

#include "quillongames/api/economy/economy.pb.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "shell/texts/numbers.h"

namespace portal {

RewardedVideoModel::RewardedVideoModel(const quillongames::api::liveops::VideoAdsPopup& popup) {
  for (const auto& packed : popup.stage_rewards()) {
    quillongames::api::economy::Resource resource;
    const bool isResource = packed.UnpackTo(&resource);
    rewards.push_back(
        {.amount = isResource ? int32_t(resource.amount()) : 0, .collected = rewards.size() < popup.stage()});
  }
  pendingVideos = int32_t(std::max<int64_t>(0, int64_t(rewards.size()) - int64_t(popup.stage())));
}

std::vector<StepState> StatesOf(const std::vector<VideoAdReward>& rewards) {
  std::vector<StepState> states;
  for (const auto& reward : rewards) {
    const bool isNext = states.empty() || states.back() == StepState::Collected;
    states.push_back(reward.collected ? StepState::Collected : isNext ? StepState::Today : StepState::NotCollected);
  }
  return states;
}

std::string StepAmount(int32_t amount) { return "+" + shell::ToShortcutFormatString(amount); }

}  // namespace portal
