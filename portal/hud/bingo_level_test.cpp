#include "portal/hud/bingo_level.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/doors/attribution.h"
#include "portal/events.h"
#include "stage/stage.h"

STORY(BingoLevel, FourIsToldWhenItIsReached) {
  stage.Get<portal::BingoLevel4EventLauncher>();
  auto& bus = stage.Get<core::UiBus>();
  bus.Send(portal::OnBingoUserDataReady{4});  // on another day
  for (const int level : {4, 3, 4, 4, 5}) bus.Send(portal::OnExperienceUpdated{.Level = level});
  EXPECT_THAT(stage.Get<engine::PlayAttribution>().Calls(), testing::ElementsAre("SendEvent bingo_level_4"));
}
