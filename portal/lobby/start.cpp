#include "portal/lobby/start.h"

#include "engine/scenes.h"
#include "portal/hud/bingo_level.h"
#include "portal/lobby/hubs/popups_manager.h"
#include "portal/lobby/liveops/purchaser.h"

namespace portal {

void Start() {
  auto& app = engine::App::Current();
  app.Get<PopupsManager>();
  app.Get<BingoLevel4EventLauncher>();
  app.Find<IMobilePurchaser>();  // the store delivers at once what was paid for before
  for (const char* scene : {"CurtainScene", "BlockerScene"}) app.Get<engine::Scenes>().Load(scene);
}

}  // namespace portal
