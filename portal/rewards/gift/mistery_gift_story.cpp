#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/rewarded_ads.h"
#include "portal/events.h"
#include "portal/rewards/gift/mistery_gift_controller.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

STORY(MisteryGift, OpensAfterAVideo) {
  stage::SignIn(stage);
  stage.Open<MisteryGiftController>({.chipsAmount = 10'000});
  stage.Run(1.5_s);
  stage.Click("CollectButton");
  stage.Run(4_s);
  stage.Shot("reward");
}
