#include "shell/scene_management.h"

#include <algorithm>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/navigation_events.h"
#include "engine/guard.h"
#include "telemetry/triggers/action_triggers_tracker.h"

namespace shell {

SceneManagement::SceneManagement() {
  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](engine::Scene& scene) { Announce(scene); });
  scenes.OnUnloaded(this, [this](const std::string&) { CountOut(); });
  Get<core::UiBus>().On<core::OnRestartAppEvent>(this, [this](const auto&) { m_requests.clear(); });
}

int SceneManagement::OpenModulesCount() const {
  return int(std::count_if(m_modules.begin(), m_modules.end(), [](const auto& one) { return !one.Life.Ended(); }));
}

void SceneManagement::OpenSceneWhenAllPopupsClosed(const std::string& toOpenScene,
                                                   const std::string& withLastSceneClosed) {
  m_requests.push_back({toOpenScene, withLastSceneClosed});
}

SceneManagement::Module& SceneManagement::Of(const ModuleController& module) {
  return *std::find_if(m_modules.begin(), m_modules.end(),
                       [life = module.LifeOf()](const auto& one) { return one.Life == life; });
}

void SceneManagement::Close(const ModuleController& module) {
  Of(module).WasUnloaded = true;
  auto& scenes = Get<engine::Scenes>();
  auto& scene = *module.InScene();
  // Navigation knows scenes by name and takes the last one opened; this may be one below it.
  if (scenes.Named(scene.Name()) == &scene)
    Get<core::INavigationService>().UnloadScene(scene.Name());
  else
    scenes.Unload(scene);
}

void SceneManagement::Announce(engine::Scene& scene) {
  for (auto* module : engine::Scenes::AllIn<ModuleController>(&scene)) {
    Of(*module).Scene = scene.Name();
    Get<core::UiBus>().Send(OnModuleOpen{scene.Name()});
    if (module->m_showsByItself) module->Show();
  }
}

// Counts each screen out once, however it ended.
void SceneManagement::CountOut() {
  const auto ended =
      std::stable_partition(m_modules.begin(), m_modules.end(), [](const auto& one) { return !one.Life.Ended(); });
  const std::vector<Module> gone(std::make_move_iterator(ended), std::make_move_iterator(m_modules.end()));
  m_modules.erase(ended, m_modules.end());
  for (const auto& module : gone) {
    if (!module.Scene.empty()) Get<core::UiBus>().Send(OnModuleClose{module.Scene});
    if (!module.WasUnloaded) continue;
    if (OpenModulesCount() == 0) {
      m_allClosed(module.Scene);
      Reopen(module.Scene);
    }
    for (const auto& [life, action] : module.Closed)
      if (!life.Ended()) engine::Guarded(module.Scene, action);
  }
}

void SceneManagement::Reopen(const std::string& lastClosed) {
  const auto request =
      std::find_if(m_requests.begin(), m_requests.end(), [&](const auto& one) { return one.LastClosed == lastClosed; });
  if (request == m_requests.end()) return;
  const std::string scene = request->ToOpen;
  m_requests.erase(request);
  Get<telemetry::ActionTriggersTracker>().ForceNextTriggerToAuto();  // it is the app that opens it, not the player
  Get<core::INavigationService>().LoadScene(scene);
}

}  // namespace shell
