#include "shell/scene_management.h"

#include <algorithm>

#include "core/event_bus.h"
#include "engine/guard.h"

namespace shell {

SceneManagement::SceneManagement() {
  auto& scenes = Get<engine::Scenes>();
  scenes.OnLoaded(this, [this](engine::Scene& scene) { Announce(scene); });
  scenes.OnUnloaded(this, [this](const std::string&) { CountOut(); });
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

void SceneManagement::Announce(engine::Scene& scene) {
  for (const auto* module : engine::Scenes::AllIn<ModuleController>(&scene)) {
    Of(*module).Scene = scene.Name();
    Get<core::UiBus>().Send(OnModuleOpen{scene.Name()});
  }
}

// A screen is counted out once, however it ended.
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
  Get<engine::Scenes>().Load(scene);
}

}  // namespace shell
