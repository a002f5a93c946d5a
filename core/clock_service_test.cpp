#include "core/clock_service.h"

#include <gmock/gmock.h>

#include "stage/stage.h"

using testing::ElementsAre;
using namespace stage::literals;

STORY(Clock, CallsBackAfterItsTimeTheLastAskedForFirst) {
  auto& clock = stage.Get<core::ClockService>();
  std::vector<std::string> heard;
  const auto say = [&](std::string what) { return [&heard, what] { heard.push_back(what); }; };
  EXPECT_EQ(clock.DelayCall(&clock, say("A"), 1), 0u);
  const auto removed = clock.DelayCall(&clock, say("removed"), 1);
  clock.DelayCall(
      &clock, [&] { clock.RemoveDelayCall(removed), heard.push_back("B"); }, 1);
  clock.DelayCall(&clock, say("at once"), 0);
  EXPECT_THAT(heard, ElementsAre());
  stage.Run(0.5_s);
  EXPECT_THAT(heard, ElementsAre("at once"));
  stage.Run(0.6_s);
  EXPECT_THAT(heard, ElementsAre("at once", "B", "A"));
}

STORY(Clock, StandsStillOnceTheAppHasQuit) {
  auto& clock = stage.Get<core::ClockService>();
  double seconds = 0;
  clock.UpdateEvent.Add(&clock, [&](double passed) { seconds += passed; });
  stage.Run(1_s);
  EXPECT_NEAR(seconds, 1, 0.02);
  stage.App().Quit();
  stage.Run(1_s);
  EXPECT_NEAR(seconds, 1, 0.02);
}
