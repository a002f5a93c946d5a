#pragma once
#include <cstdint>
#include <string>

#include "portal/rewards/ads/rewarded_ad.h"
#include "portal/rewards/videos/rewarded_video_model.h"
#include "shell/callback.h"
#include "shell/module_controller.h"

namespace portal {

// Chips that a player gets for one video:
//   Get<INavigationService>().Open<MisteryGiftController>(SceneUtils::MisteryGiftScene, {.chipsAmount = 10'000, …});
struct MisteryGiftModel {
  std::string Title;  // for those who open it; the gift does not tell what it is
  int64_t chipsAmount = 0;
  VideoAdReward::RewardType rewardType = VideoAdReward::RewardType::COINS;
  shell::Callback<> CollectAction;  // the video has been watched: claims the chips
  shell::Callback<> DeniedAction;   // not called here
};

class MisteryGiftController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool isLoading MEMBER m_isLoading NOTIFY changed)
  Q_PROPERTY(bool isOpening MEMBER m_isOpening NOTIFY changed)  // the video is on

 public:
  static constexpr double MAX_TIME_TRYING_SHOW_AD = 5;

  using Arguments = MisteryGiftModel;
  explicit MisteryGiftController(QObject* parent = nullptr);
  void Given(const MisteryGiftModel& model) { m_data = model; }

 private:
  void Awake() override;
  engine::Routine ShowVideo();
  void Ended(RewardedAd::Ending how);

  RewardedAd m_ad;
  MisteryGiftModel m_data;
  bool m_isLoading = false, m_isOpening = false;
};

}  // namespace portal
