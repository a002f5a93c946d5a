#include "core/scene_utils.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "portal/lobby/the_lobby_director.h"
#include "stage/endurance.h"
#include "stage/garbler.h"

using namespace stage::literals;

// A portal whose every third answer, event and file is spoilt, and a player who touches what there is. Once the portal
// is itself again, so is the app.
STORY(Endurance, TheAppOutlivesAPortalThatTalksNonsense) {
  stage::Garbler garble(stage::Endurance::Seed());
  const auto touch = [&] {
    const auto controls = stage.Touchable();
    try {
      if (!controls.empty()) stage.Click(controls[garble.Roll(controls.size())]);
    } catch (const std::runtime_error&) {  // it went at that very moment
    }
    stage.Run({0.3 + 0.1 * double(garble.Roll(20))});
  };
  const auto start = [&] {
    stage.Device().Settings["web"] = stage.Portal().Get<localportal::Http>().Address();
    stage.Restart();
    stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.Run(0.1_s);
  };
  const auto spoil = [&](std::string bytes) { return garble.Roll(3) ? bytes : garble(std::move(bytes)); };

  for (int i = 0; i < stage::Endurance::Times(2); ++i) {
    stage.ChangeDevice();
    stage.Portal().Switches().Garble(spoil);
    start();
    for (int touches = 0; touches < 25; ++touches) {
      touch();
      if (stage.Get<engine::System>().QuitCode()) start();
    }
    stage.Portal().Switches().Clear();
    start();
    // A finger may have signed the player out.
    const auto isThere = [&] { return portal::TheLobbyDirector::Instance() || stage.IsOpen("MobileMainScene"); };
    ASSERT_TRUE(stage.RunUntil(isThere)) << "time " << i;
  }
}
