#include "shell/module_controller.h"

#include "shell/scene_management.h"

namespace shell {
namespace {
// Whatever the panel's own motion takes; whoever opens the next screen counts on it.
constexpr double SecondsToClose = 0.3;
}  // namespace

ModuleController::ModuleController(QObject* parent) : Component(parent) {
  if (engine::App::IsRunning()) Get<SceneManagement>().Add(*this);
}

void ModuleController::Unload() {
  if (std::exchange(m_isClosing, true)) return;
  Close();
}

engine::Routine ModuleController::Close() {
  SetTouchable(false);
  Set(m_isShown, false);
  co_await engine::RealSeconds(SecondsToClose);
  Get<SceneManagement>().Close(*this);
}

void ModuleController::OnModuleClosed(engine::Owner* owner, std::function<void()> action) {
  Get<SceneManagement>().Of(*this).Closed.emplace_back(owner->LifeOf(), std::move(action));
}

}  // namespace shell
