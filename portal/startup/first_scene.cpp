#include "portal/startup/first_scene.h"

#include <quillongames/events/core/application/events.pb.h>

#include <QtCore/QCoreApplication>
#include <QtCore/QThreadPool>

#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/scenes.h"
#include "engine/secrets.h"
#include "quillongames/api/liveops/operation.pb.h"
#include "shell/texts/mobile_localization.h"
#include "shell/ui/fonts.h"

namespace portal {
namespace {

// The scene is read by another thread, which stands still at Qt's own types until this one has answered it.
void HelpReading() { QCoreApplication::sendPostedEvents(nullptr, QEvent::User); }

// Messages are described when somebody first asks for it, and these two bring most of the others along.
void DescribeMessages() {
  QThreadPool::globalInstance()->start([] {
    quillongames::events::application::NotificationSetEvent::descriptor();
    quillongames::api::liveops::Operation::descriptor();
  });
}

}  // namespace

void OpenFirstScene() {
  DescribeMessages();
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
