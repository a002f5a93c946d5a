#pragma once
#include "core/navigation.h"
#include "core/popup_manager_module.h"
#include "core/scene_manager_module.h"

namespace core {

// INavigationService on the engine's scenes.
class NavigationService : public INavigationService {
 public:
  NavigationService() : m_popupManagerModule(m_sceneManagerModule) {}

  const SceneModel& CurrentScene() const override { return m_sceneManagerModule.CurrentScene(); }
  engine::SceneOperation LoadScene(const std::string& sceneName, Preparation prepare) override {
    return m_sceneManagerModule.LoadScene(sceneName, std::move(prepare));
  }
  std::optional<engine::SceneOperation> UnloadScene(const std::string& sceneName) override {
    return m_sceneManagerModule.UnloadScene(sceneName);
  }
  bool SceneExists(const std::string& sceneName) const override { return m_sceneManagerModule.SceneExists(sceneName); }
  void ReLaunchApp() override {
    m_popupManagerModule.ForgetPopups();
    m_sceneManagerModule.UnloadAllScenes();
  }

  void OpenPopup(std::shared_ptr<PopupModel> model, engine::Reply<engine::Nothing> onPopupLoaded) override {
    m_popupManagerModule.OpenPopup(std::move(model), std::move(onPopupLoaded));
  }
  void ClosePopup(const PopupModel& model) override { m_popupManagerModule.ClosePopup(model); }

 private:
  SceneManagerModule m_sceneManagerModule;
  PopupManagerModule m_popupManagerModule;
};

}  // namespace core
