#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/rewarded_ads.h"
#include "portal/events.h"
#include "portal/rewards/videos/rewarded_video_controller.h"
#include "profile/user_session_data.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

STORY(RewardedVideo, PaysForEachVideo) {
  stage::SignIn(stage);
  stage.Open<RewardedVideoController>();
  stage.Run(1.5_s);
  stage.Shot("rising");
  stage.Run(2.5_s);
  stage.Click("BTN_FreeChips");
  stage.Run(1_s);
  stage.Shot("watching");
  stage.Run(2.4_s);
  stage.Shot("advancing");
  stage.Run(1.5_s);
  stage.Click("BTN_Collect");
  stage.Run(0.7_s);
  stage.Shot("pouring");
}
