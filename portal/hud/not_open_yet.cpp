#include "portal/hud/not_open_yet.h"

#include "core/navigation.h"
#include "engine/scenes.h"
#include "shell/popup/question.h"

namespace portal {

void OpenScene(const std::string& sceneName) {
  auto& app = engine::App::Current();
  if (!app.Get<engine::Scenes>().Knows(sceneName)) return TellNotOpenYet();
  app.Get<core::INavigationService>().LoadScene(sceneName);
}

void TellNotOpenYet() {
  shell::Ask({.title = "NOT_OPEN_YET_TITLE", .description = "NOT_OPEN_YET", .success = "NOT_OPEN_YET_FINE"});
}

}  // namespace portal
