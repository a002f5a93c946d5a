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

// The base of every screen that opens over the lobby or a game. It counts the screen among the open ones, tells
// the UI bus of it, and says when its Showeable comes and goes. The screen adds its own steps as any component does:
// Given and Awake for what it shows and its controls, Destroyed for the end. There is no base step to call.
class ModuleController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of screens")
  // What the Showeable goes by.
  Q_PROPERTY(bool isShown MEMBER m_isShown NOTIFY changed)
  Q_PROPERTY(bool isTouchable MEMBER m_isTouchable NOTIFY changed)

 public:
  explicit ModuleController(QObject* parent = nullptr);

  // Closes the screen: the panel goes out, then the scene. A second call does nothing.
  void Unload();
  bool IsClosing() const { return m_isClosing; }

  // Runs once, when the screen has gone through Unload, and its controller with it; the first to ask is the first to
  // be told. Not if the screen ends another way, for example with the app's restart.
  void OnModuleClosed(engine::Owner* owner, std::function<void()> action);

 protected:
  // The panel comes in by itself as soon as the screen stands. A screen that waits for something first calls
  // ShowLater in Awake, and Show when it has come.
  void ShowLater() { m_showsByItself = false; }
  void Show() { Set(m_isShown, !m_isClosing); }
  // While it is not, nothing in the panel can be pressed, though the buttons keep their look: an answer is on its way.
  void SetTouchable(bool isTouchable) { Set(m_isTouchable, isTouchable); }

 private:
  friend class SceneManagement;
  engine::Routine Close();

  bool m_isShown = false;
  bool m_isTouchable = true;
  bool m_isClosing = false;
  bool m_showsByItself = true;
};

}  // namespace shell
