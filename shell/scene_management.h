#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/app.h"
#include "engine/scenes.h"
#include "engine/signal.h"
#include "shell/module_controller.h"

namespace shell {

// Knows which screens are open over the others, however they come and go, and opens a screen again once the last
// of them has closed.
class SceneManagement : public engine::Service {
 public:
  SceneManagement();

  int OpenModulesCount() const;
  // The last open screen has closed; tells its scene's name. Not if the app's restart took it away.
  void AllModulesClosedAction(engine::Owner* owner, std::function<void(const std::string& sceneName)> action) {
    m_allClosed.Add(owner, std::move(action));
  }

  // Opens a scene when the other one was the last to close. Each request is served once, one at a time.
  void OpenSceneWhenAllPopupsClosed(const std::string& toOpenScene, const std::string& withLastSceneClosed);

 private:
  friend class ModuleController;
  struct Module {
    engine::Owner::Life Life;
    std::string Scene = {};  // once it stands
    bool WasUnloaded = false;
    std::vector<std::pair<engine::Owner::Life, std::function<void()>>> Closed = {};
  };
  struct Request {
    std::string ToOpen;
    std::string LastClosed;
  };
  void Add(const ModuleController& module) { m_modules.push_back({module.LifeOf()}); }
  Module& Of(const ModuleController& module);
  void Close(const ModuleController& module);
  void Announce(engine::Scene& scene);
  void CountOut();
  void Reopen(const std::string& lastClosed);

  std::vector<Module> m_modules;
  std::vector<Request> m_requests;
  engine::Signal<const std::string&> m_allClosed;
};

}  // namespace shell
