// The client as players start it, but with every authored wait at 0. Prints a line when its lobby is seen and takes a
// tap.
#include <QtCore/QCommandLineParser>
#include <QtGui/QGuiApplication>
#include <cstdio>

#include "core/configuration/settings.h"
#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/scene_utils.h"
#include "engine/app.h"
#include "engine/control.h"
#include "engine/loop.h"
#include "engine/pointer.h"
#include "engine/scenes.h"
#include "portal/lobby/the_lobby_director.h"
#include "portal/startup/first_scene.h"
#include "portal/startup/startup_sequencer.h"

namespace {

constexpr double NoWaits = 1000;  // so much faster than real time do pauses pass

// Whether a finger on the middle of the control would reach it.
bool TakesTaps(const engine::Control& control) {
  const QPointF middle = control.mapToItem(control.parentItem(), {control.width() / 2, control.height() / 2});
  const QQuickItem* world = engine::Scene::Of(&control)->parentItem();
  for (auto* item =
           engine::App::Current().Get<engine::Pointer>().ItemAt(control.parentItem()->mapToItem(world, middle));
       item; item = item->parentItem())
    if (item == &control) return true;
  return false;
}

class Waiting : public engine::Piece {
 public:
  Waiting() {
    Get<engine::Scenes>().OnLoaded(this, [](engine::Scene& scene) {
      auto* startup = engine::Scenes::FindIn<portal::StartupSequencer>(&scene);
      if (!startup) return;
      for (const char* wait : {"initDelay", "waitTimeBeforeFadingOut", "fadeOutDuration"})
        startup->setProperty(wait, 0.0);
    });
    engine::Loop::Current().SetTimeScale(NoWaits);
    Get<core::UiBus>().On<core::OnLobbyInitialized>(this, [](const auto&) {
      engine::Loop::Current().SetTimeScale(1);
      portal::TheLobbyDirector::Instance()->PauseShowLiveOpsPopups();  // nothing shall open over the lobby
    });
    engine::Loop::Current().Each(engine::Phase::EndOfFrame, this, [this] { Look(); });
  }
  ~Waiting() { EndLife(); }

 private:
  void Look() {
    auto* lobby = Get<engine::Scenes>().Named(core::SceneUtils::LobbyScene);
    if (m_isReady || !lobby) return;
    const auto controls = engine::Scenes::AllIn<engine::Control>(lobby);
    if (controls.empty() || !TakesTaps(*controls.front())) return;
    m_isReady = true;
    auto& window = Get<engine::Scenes>().Window();
    window.update();
    QObject::connect(
        &window, &QQuickWindow::frameSwapped, &window,
        [] {
          std::puts("ready");
          std::fflush(stdout);
        },
        Qt::SingleShotConnection);
  }
  bool m_isReady = false;
};

}  // namespace

int main(int argc, char** argv) {
  QGuiApplication::setApplicationName(QStringLiteral("veltra"));
  QGuiApplication application(argc, argv);
  const auto arguments = QGuiApplication::arguments();
  if (arguments.size() < 4) return std::fprintf(stderr, "lobby_window PORTAL WEB FOLDER\n"), 2;

  engine::Loop loop(engine::Loop::Pace::Real);
  engine::AppOptions options;
  options.Settings = {{"portal", arguments[1].toStdString()}, {"web", arguments[2].toStdString()}};
  options.Settings["first-scene"] = core::SceneUtils::VeltraAppMainScene;
  core::AddPackedSettings(options.Settings);
  options.DataFolder = arguments[3].toStdString();
  engine::App app(options);
  auto& scenes = app.Get<engine::Scenes>();
  {
    Waiting waiting;
    portal::OpenFirstScene();
    loop.Start();
    scenes.Window().show();
    QGuiApplication::exec();
  }
  app.Quit();
}
