#include "shell/module_controller.h"

#include "engine/scenes.h"
#include "shell/scene_management.h"
#include "shell/showeable.h"

namespace shell {
namespace {
// Whatever the panel's own motion takes; whoever opens the next screen counts on it.
constexpr double SecondsToClose = 0.3;
}  // namespace

ModuleController::ModuleController(QObject* parent) : Component(parent) {
  if (engine::App::IsRunning()) Get<SceneManagement>().Add(*this);
}

const std::string& ModuleController::SceneName() const {
  static const std::string none;
  const auto* scene = InScene();
  return scene ? scene->Name() : none;
}

void ModuleController::Unload() {
  if (std::exchange(m_isClosing, true)) return;
  Close();
}

engine::Routine ModuleController::Close() {
  if (auto* panel = engine::Scenes::FindIn<Showeable>(InScene())) panel->Show(false);
  co_await engine::RealSeconds(SecondsToClose);
  Get<SceneManagement>().Of(*this).WasUnloaded = true;
  Get<engine::Scenes>().Unload(*InScene());
}

void ModuleController::OnModuleClosed(engine::Owner* owner, std::function<void()> action) {
  Get<SceneManagement>().Of(*this).Closed.emplace_back(owner->LifeOf(), std::move(action));
}

void ModuleController::Show() {
  if (auto* panel = engine::Scenes::FindIn<Showeable>(InScene())) panel->Show(true);
}

}  // namespace shell
