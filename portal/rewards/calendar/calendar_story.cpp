#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/rewards/calendar/progressive_daily_bonus_controller.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

STORY(Calendar, PaysTodaysPrize) {
  stage::SignIn(stage);
  stage.Open<ProgressiveDailyBonusController>({.delay = 1});
  stage.Run(1.3_s);
  stage.Shot("rising");
  stage.Run(1.3_s);
  stage.Click("BTN_Collect");
  stage.Run(0.9_s);
  stage.Shot("collected");
}
