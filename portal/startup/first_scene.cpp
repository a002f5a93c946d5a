#include "portal/startup/first_scene.h"

#include <QtCore/QCoreApplication>

#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "engine/secrets.h"
#include "shell/texts/mobile_localization.h"
#include "shell/ui/fonts.h"

namespace portal {
namespace {

// The scene is read by another thread, which stands still at Qt's own types until this one has answered it.
void HelpReading() { QCoreApplication::sendPostedEvents(nullptr, QEvent::User); }

}  // namespace

void OpenFirstScene() {
  auto& app = engine::App::Current();
  app.Get<engine::Scenes>().Load(core::SceneUtils::VeltraAppMainScene);
  HelpReading();
  app.Get<engine::Secrets>();
  app.Get<engine::Device>();
  HelpReading();
  app.Get<shell::MobileLocalization>();
  HelpReading();
  shell::OpenFonts();
}

}  // namespace portal
