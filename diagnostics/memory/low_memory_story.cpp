#include <gmock/gmock.h>

#include "diagnostics/memory/low_memory_handler.h"
#include "engine/system.h"
#include "localportal/tracking/tracking.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "telemetry/start.h"

using namespace stage::literals;

STORY(LowMemory, IsToldToThePlayerNowAndThen) {
  telemetry::Start();
  stage::SignIn(stage);
  stage.Get<diagnostics::LowMemoryHandler>();
  const auto runShort = [&] {
    stage.Get<engine::System>().TellLowMemory();
    stage.Run(2_s);
    return stage.IsOpen("LowMemoryScene");
  };
  EXPECT_FALSE(runShort()) << "the app has just started";
  stage.Run(90_s);
  EXPECT_TRUE(runShort());
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Shot("warning");
  stage.Click("BTN_LowMemoryOk");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("LowMemoryScene"));
  stage.Run(100_s);
  EXPECT_FALSE(runShort()) << "the player has just been warned";
  stage.Run(200_s);
  EXPECT_TRUE(runShort());

  std::vector<std::string> told;
  for (const auto& action : localportal::TrackedActions(stage.Portal()))
    if (action.action_name() == "OnLowMemory") told.push_back(action.meta());
  ASSERT_EQ(told.size(), 4u);
  EXPECT_THAT(told[2], testing::HasSubstr("\"LowMemoryEventsCount\":3"));
}
