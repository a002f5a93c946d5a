#include "portal/rewards/gift/mistery_gift_controller.h"

#include "core/navigation.h"
#include "portal/rewards/reward_controller.h"
#include "shell/notices/toast.h"
#include "shell/texts/mobile_localization.h"

namespace portal {

using shell::operator""_text;

MisteryGiftController::MisteryGiftController(QObject* parent) : ModuleController(parent), m_ad("mistery_gift") {}

void MisteryGiftController::Awake() {
  On("CollectButton", [this] { ShowVideo(); });
  On("BTN_Close", [this] { Unload(); });
}

engine::Routine MisteryGiftController::ShowVideo() {
  if (m_isLoading || m_isOpening) co_return;
  Set(m_isLoading, true);
  for (double waited = 0; !m_ad.IsReady(); waited += engine::Loop::Current().FrameTime()) {
    m_ad.Preload();
    if (waited > MAX_TIME_TRYING_SHOW_AD) {
      Set(m_isLoading, false);
      shell::Toast("VIDEO_ERROR_DESCRIPTION"_text, false);
      co_return;
    }
    co_await engine::NextFrame();
  }
  m_isLoading = false;
  Set(m_isOpening, true);
  m_ad.Show([this](auto how) { Ended(how); });
}

void MisteryGiftController::Ended(RewardedAd::Ending how) {
  Unload();
  if (how != RewardedAd::Ending::Rewarded) return;
  m_data.CollectAction();
  Get<core::INavigationService>().Open<RewardController>(core::SceneUtils::RewardScene,
                                                         {.RewardAmount = m_data.chipsAmount});
}

}  // namespace portal
