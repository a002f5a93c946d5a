#include "portal/lobby/start.h"

#include "engine/scenes.h"
#include "portal/hud/bingo_level.h"
#include "portal/lobby/hubs/popups_manager.h"

namespace portal {

void Start() {
  auto& app = engine::App::Current();
  app.Get<PopupsManager>();
  app.Get<BingoLevel4EventLauncher>();
  for (const char* scene : {"CurtainScene", "BlockerScene"}) app.Get<engine::Scenes>().Load(scene);
}

}  // namespace portal
