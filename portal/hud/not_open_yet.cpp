#include "portal/hud/not_open_yet.h"

#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/scenes.h"
#include "shell/popup/popup_controller.h"

namespace portal {

void OpenScene(const std::string& sceneName) {
  auto& app = engine::App::Current();
  if (!app.Get<engine::Scenes>().Knows(sceneName)) return TellNotOpenYet();
  app.Get<core::INavigationService>().LoadScene(sceneName);
}

void TellNotOpenYet() {
  engine::App::Current().Get<core::INavigationService>().Open<shell::PopupController>(
      core::SceneUtils::PopupScene,
      {.title = "NOT_OPEN_YET_TITLE", .description = "NOT_OPEN_YET", .mainButtonText = "NOT_OPEN_YET_FINE"});
}

}  // namespace portal
