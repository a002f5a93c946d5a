#include <gmock/gmock.h>

#include "core/game_manager.h"
#include "core/scene_utils.h"
#include "localportal/http.h"
#include "portal/startup/startup_sequencer.h"
#include "stage/stage.h"

using namespace stage::literals;
using core::GameState;

namespace {

// The whole app on a new device, with the local portal's files.
struct Startup : stage::Story {
  Startup() {
    stage.Device().Settings["web"] = Web.Address();
    stage.Restart();
  }
  void Open() {
    const auto main = stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([&] { return main.IsDone(); });
  }
  localportal::Http& Web = stage.Portal().Get<localportal::Http>();
};

}  // namespace

TEST_F(Startup, LeadsThroughAllStepsBehindTheLoadingScreen) {
  Open();
  stage.Shot("start");
  stage.Run(0.2_s);
  stage.Shot("later");
  stage.Run(5_s);
}
