#pragma once
#include <QtQml/QQmlEngine>
#include <QtQuick/QQuickWindow>
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/component.h"
#include "engine/control.h"
#include "engine/routine.h"
#include "engine/scene.h"
#include "engine/signal.h"

namespace engine {

class Focus;
class Hands;

// The loading or unloading of a scene, which ends in a later frame. Wait for it or leave it.
class SceneOperation {
 public:
  SceneOperation() : m_state(std::make_shared<State>()) {}

  bool IsDone() const { return m_state->IsDone; }
  // The scene that was loaded; none if that failed or it is gone.
  Scene* Loaded() const { return m_state->Loaded; }
  // Calls back at the end, also when asked after it.
  void Then(Owner* owner, std::function<void()> action) const;

  bool await_ready() const { return IsDone(); }
  void await_suspend(std::coroutine_handle<Routine::Promise> waiting) const {
    Until([state = m_state] { return state->IsDone; }).await_suspend(waiting);
  }
  Scene* await_resume() const { return Loaded(); }

 private:
  friend class Scenes;
  struct State {
    bool IsDone = false;
    QPointer<Scene> Loaded;
    std::vector<std::pair<Owner::Life, std::function<void()>>> Actions;
  };
  void Finish(Scene* loaded) const;
  std::shared_ptr<State> m_state;
};

// The window and the scenes in it. A scene is asked for by its file's name, for example "LobbyScene",
// which must be one that the app was built with.
class Scenes : public Service {
 public:
  enum class Mode { Beside, Alone };
  using Preparation = std::function<void(Scene&)>;

  Scenes();
  ~Scenes() override;

  // A scene that is on its way already comes once, though a touch and a timer have asked for it in one frame. Whoever
  // prepares one gets their own.
  SceneOperation Load(const std::string& name, Mode mode = Mode::Beside, Preparation prepare = {});
  // Unloads the scene of this name that was loaded last, or lets none come that is on its way; nothing if there is
  // none.
  std::optional<SceneOperation> Unload(const std::string& name);
  SceneOperation Unload(Scene& scene);
  // Reads what the scene is made of beside the main thread, so that it opens sooner when it is asked for.
  void Prepare(const std::string& name);

  // Opens the scene of a controller: GiftController's is "GiftScene". It gets its arguments before Awake.
  template <class Controller>
  SceneOperation Open(typename Controller::Arguments arguments) {
    return Load(SceneNameOf(Controller::staticMetaObject), Mode::Beside,
                [arguments = std::move(arguments)](Scene& scene) {
                  if (auto* controller = FindIn<Controller>(&scene)) controller->Given(arguments);
                });
  }
  template <class Controller>
  SceneOperation Open() {
    return Load(SceneNameOf(Controller::staticMetaObject));
  }

  // The scene of a controller's class: FooController's is "FooScene".
  static std::string SceneNameOf(const QMetaObject& controller);

  // Makes one more item of a QML type of the app below another, for example a card on a table. Its components are
  // awake at the return. `deleteLater` takes it away at the frame's end. Where a model can say what there is, let a
  // Repeater make the items.
  QQuickItem* Spawn(const std::string& type, QQuickItem& under, const QVariantMap& properties = {});

  bool Knows(const std::string& name) const { return m_files.contains(name); }
  bool IsLoaded(const std::string& name) const { return Named(name) != nullptr; }
  bool IsLoading(const std::string& name) const;
  // The one of this name that was loaded last.
  Scene* Named(const std::string& name) const;
  // In the order in which they were loaded, without those that persist.
  std::vector<Scene*> Loaded() const;
  // The last one that was loaded alone, or the first there was.
  Scene* Active() const { return m_active; }

  // The first active component of a type, in all scenes or below an object.
  template <class T>
  T* FindComponent() const {
    for (Component* component : m_components)
      if (auto* found = dynamic_cast<T*>(component); found && component->IsActive())
        return found;  // a null one is no T
    return nullptr;
  }
  // All of a type below an object, in the order of the scene's text: parents first.
  template <class T>
  static std::vector<T*> AllIn(const QObject* root) {
    std::vector<T*> found;
    Walk(root, [&](QObject* object) {
      if (auto* one = dynamic_cast<T*>(object)) found.push_back(one);
    });
    return found;
  }
  template <class T>
  static T* FindIn(const QObject* root) {
    const auto all = AllIn<T>(root);
    return all.empty() ? nullptr : all.front();
  }

  // Notices for whoever follows the screens: every scene come and gone, and every gesture.
  void OnLoaded(Owner* owner, std::function<void(Scene&)> action) { m_onLoaded.Add(owner, std::move(action)); }
  void OnUnloaded(Owner* owner, std::function<void(const std::string&)> action) {
    m_onUnloaded.Add(owner, std::move(action));
  }
  void OnGesture(Owner* owner, std::function<void(Control&, const Gesture&)> action) {
    m_onGesture.Add(owner, std::move(action));
  }

  QQuickWindow& Window() { return *m_window; }
  QQmlEngine& Qml() { return *m_qml; }
  // The size in which scenes are laid out.
  QSizeF Units() const;

 private:
  friend class Component;
  friend class Control;
  friend class Scene;
  struct Request {
    std::string Name;
    Mode How;
    Preparation Prepare;
    SceneOperation Operation;
  };
  static void Walk(const QObject* root, const std::function<void(QObject*)>& visit);
  void ArriveAndLeave();
  Scene* Create(const Request& request);
  void Remove(Scene& scene);
  void AwakeNew();
  void StartNew();
  void StepAll(bool late);
  void Layout();
  void Arrived(Component* component);
  void Forget(Component* component);
  void Tell(Control& control, const Gesture& gesture);

  std::map<std::string, QUrl> m_files;  // the scenes
  std::map<std::string, QUrl> m_types;  // all QML types, once one is asked for
  std::set<std::string> m_prepared;
  std::unique_ptr<QQmlEngine> m_qml;
  std::unique_ptr<QQuickWindow> m_window;
  std::unique_ptr<Hands> m_hands;
  std::unique_ptr<Focus> m_focus;
  QQuickItem* m_world = nullptr;  // all scenes, in units
  std::vector<Scene*> m_scenes;
  QPointer<Scene> m_active;
  std::vector<Request> m_arriving;
  std::vector<std::pair<QPointer<Scene>, SceneOperation>> m_leaving;
  std::vector<Component*> m_new;         // complete, not yet awake
  std::vector<Component*> m_components;  // awake, in order
  Signal<Scene&> m_onLoaded;
  Signal<const std::string&> m_onUnloaded;
  Signal<Control&, const Gesture&> m_onGesture;
  bool m_isLoading = false;
};

}  // namespace engine
