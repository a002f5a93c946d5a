#pragma once
#include "core/navigation.h"
#include "core/scene_manager_module.h"

namespace core {

// INavigationService on the engine's scenes.
class NavigationService : public INavigationService {
 public:
  const SceneModel& CurrentScene() const override { return m_sceneManagerModule.CurrentScene(); }
  engine::SceneOperation LoadScene(const std::string& sceneName, Preparation prepare) override {
    return m_sceneManagerModule.LoadScene(sceneName, std::move(prepare));
  }
  std::optional<engine::SceneOperation> UnloadScene(const std::string& sceneName) override {
    return m_sceneManagerModule.UnloadScene(sceneName);
  }
  bool SceneExists(const std::string& sceneName) const override { return m_sceneManagerModule.SceneExists(sceneName); }
  void ReLaunchApp() override { m_sceneManagerModule.UnloadAllScenes(); }

 private:
  SceneManagerModule m_sceneManagerModule;
};

}  // namespace core
