#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "liveops/live_ops_service.h"
#include "portal/events.h"
#include "portal/rewards/wheel/daily_bonus_controller.h"
#include "portal/rewards/wheel/roulette_controller.h"
#include "profile/user_session_data.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;
using testing::ElementsAre;
using testing::IsEmpty;

STORY(PrizeWheel, WelcomesANewPlayerByItself) {
  stage::SignIn(stage);
  stage.Open<DailyBonusController>();
  stage.Run(1_s);
  stage.Shot("open");
  stage.Run(2_s);
  stage.Shot("turning");
  stage.Run(2.8_s);
  stage.Shot("won");
  stage.Run(2.8_s);
  stage.Shot("pouring");
  stage.Run(2_s);
  stage.Shot("end");
}
