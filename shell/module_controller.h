#pragma once
#include <functional>
#include <string>

#include "core/described.h"
#include "engine/component.h"

namespace shell {

// On the UI bus: a screen has opened, and is gone.
struct OnModuleOpen {
  std::string moduleSceneName;
  FIELDS(moduleSceneName)
};
struct OnModuleClose {
  std::string moduleSceneName;
  FIELDS(moduleSceneName)
};

class SceneManagement;

// The base of every screen that opens over the lobby or a game. It counts the screen among the open ones, tells
// the UI bus of it and moves its Showeable in and out. The screen adds its own steps as any component does: Given
// and Awake for what it shows and its controls, Destroyed for the end. It has no base step to call.
class ModuleController : public engine::Component {
  Q_OBJECT
  QML_ANONYMOUS

 public:
  explicit ModuleController(QObject* parent = nullptr);

  const std::string& SceneName() const;

  // Closes the screen: the panel goes out, then the scene. A second call does nothing.
  void Unload();
  bool IsClosing() const { return m_isClosing; }

  // Runs once, when the screen has gone through Unload and its controller with it; the first to ask is the first
  // to be told. Not if the screen ends another way, for example with the app's restart.
  void OnModuleClosed(engine::Owner* owner, std::function<void()> action);

 protected:
  // Plays the panel's way in once more, for a screen whose picture came late.
  void Show();

 private:
  friend class SceneManagement;
  engine::Routine Close();

  bool m_isClosing = false;
};

}  // namespace shell
