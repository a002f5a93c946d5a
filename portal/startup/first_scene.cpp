#include "portal/startup/first_scene.h"

#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "engine/secrets.h"
#include "shell/texts/mobile_localization.h"
#include "shell/ui/fonts.h"

namespace portal {

void OpenFirstScene() {
  auto& app = engine::App::Current();
  app.Get<engine::Scenes>().Load(core::SceneUtils::VeltraAppMainScene);
  app.Get<engine::Secrets>();
  app.Get<engine::Device>();
  app.Get<shell::MobileLocalization>();
  shell::OpenFonts();
}

}  // namespace portal
