#include "core/scene_utils.h"
#include "localportal/http.h"
#include "net/session_service.h"
#include "portal/startup/startup_sequencer.h"
#include "stage/stage.h"

using namespace stage::literals;

// Somebody starts Veltra for the first time.
STORY(Newcomer, SeesTheFairOpen) {
  stage.Device().Settings["web"] = stage.Portal().Get<localportal::Http>().Address();
  stage.Restart();
  stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::VeltraAppMainScene); });
  stage.Run(0.1_s);
  stage.Shot("start");
  auto* startup = stage.Scenes().FindComponent<portal::StartupSequencer>();
  bool hasStarted = false;
  startup->OnStartupSequenceCompleted.Add(startup, [&] { hasStarted = true; });
  stage.RunUntil([&] { return hasStarted; });
  EXPECT_FALSE(stage.Get<net::SessionService>().UserId().empty());  // a guest, without having been asked anything
  stage.Run(0.5_s);
  stage.Shot("lobby");
  stage.Run(2_s);
  stage.Shot("welcome");
}
