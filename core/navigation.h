#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "core/scene_utils.h"
#include "engine/app.h"
#include "engine/reply.h"
#include "engine/routine.h"
#include "engine/scenes.h"

namespace core {

// Whoever keeps a reference to the current one always reads the latest name.
struct SceneModel {
  std::string SceneName;
};

// The one way from screen to screen. It moves the game state with them, which engine::Scenes alone does not.
class INavigationService : public engine::Service {
 public:
  using Preparation = engine::Scenes::Preparation;

  // The scene that was asked for last, also when it is gone again.
  virtual const SceneModel& CurrentScene() const = 0;

  // Opens the scene beside the others. The preparation runs before its components awake.
  virtual engine::SceneOperation LoadScene(const std::string& sceneName, Preparation prepare = {}) = 0;
  // The same, with the arguments of the controller that the scene holds:
  //   Get<INavigationService>().Open<GiftController>({.Chips = 500});
  template <class Controller>
  engine::SceneOperation Open(const std::string& sceneName, typename Controller::Arguments arguments) {
    return LoadScene(sceneName, [arguments = std::move(arguments)](engine::Scene& scene) {
      if (auto* controller = engine::Scenes::FindIn<Controller>(&scene)) controller->Given(arguments);
    });
  }
  // FooController's scene is "FooScene".
  template <class Controller>
  engine::SceneOperation Open(typename Controller::Arguments arguments) {
    return Open<Controller>(engine::Scenes::SceneNameOf(Controller::staticMetaObject), std::move(arguments));
  }
  // Opens a screen in the middle of a round, which awaits it. It goes with the round, and the round goes on when it is
  // gone, or if it never came:
  //   co_await core::ShowOver<BigWinController>({.Chips = 5000});
  template <class Controller>
  engine::Routine ShowOver(typename Controller::Arguments arguments) {
    const ScreenOver screen{engine::Scenes::SceneNameOf(Controller::staticMetaObject)};
    Open<Controller>(screen.Scene, std::move(arguments));
    co_await engine::Until([&] { return !SceneExists(screen.Scene); });
  }
  // Nothing if no scene of this name is loaded or on its way.
  virtual std::optional<engine::SceneOperation> UnloadScene(const std::string& sceneName) = 0;
  // True from the moment it is asked for until it is gone.
  virtual bool SceneExists(const std::string& sceneName) const = 0;

  // Unloads every scene but the main one, then sends OnRestartAppEvent. Call GameManager::ReLaunchApp instead.
  virtual void ReLaunchApp() = 0;

 private:
  struct ScreenOver {
    std::string Scene;
    ~ScreenOver() {
      if (engine::App::IsRunning()) engine::App::Current().Get<engine::Scenes>().Unload(Scene);
    }
  };
};

template <class Controller>
engine::Routine ShowOver(typename Controller::Arguments arguments) {
  return engine::App::Current().Get<INavigationService>().ShowOver<Controller>(std::move(arguments));
}

}  // namespace core
