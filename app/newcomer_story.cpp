#include "core/scene_utils.h"
#include "localportal/http.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "portal/startup/startup_sequencer.h"
#include "shell/texts/mobile_localization.h"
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

struct SignedUp : portal::LobbyStory {};

// The next start, which asks for it, is too late.
TEST_F(SignedUp, ReadsThatNothingKeepsThePassword) {
  stage.Device().Settings["keyring"] = "none";
  Enter();
  const std::string why = shell::MobileLocalization::Get("NO_KEYRING");
  stage.Run(5_s);
  EXPECT_FALSE(stage.Shows(why)) << "a guest has no password";
  stage.Scenes().Load(core::SceneUtils::GuestToUserScene);
  stage.Run(0.5_s);
  stage.Click("TGL_Terms");
  stage.Click("BTN_Register");
  stage.Run(0.5_s);
  stage.Type("INP_Username", "ana2024");
  stage.Type("INP_Password", "Secreto1");
  stage.Type("INP_Email", "ana@example.com");
  stage.Click("BTN_Register");
  stage.RunUntil([&] { return stage.Shows(why); });
  stage.Run(0.5_s);
  stage.Shot("no keyring");
}
