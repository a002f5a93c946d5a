#pragma once
#include <QtCore/QPointer>
#include <functional>
#include <memory>
#include <string>

#include "core/navigation.h"
#include "engine/scenes.h"
#include "login/director/state_provider.h"

namespace login {

// One status of the director: the scene that shows it, and where its screen's wishes lead.
class IMobileDirectorStatusController {
 public:
  virtual ~IMobileDirectorStatusController() = default;
  virtual void Enter() = 0;
  virtual void Leave() = 0;
  virtual bool IsEntering() const = 0;  // its scene is still on its way
  // Covers the screen, or brings it back, without leaving the status.
  virtual void ShowSilent(bool pShow) = 0;
};

// Opens the scene that holds a screen of this type, and knows the screen while it is there: a restart of the app
// unloads scenes without asking.
template <class Screen>
class MobileDirectorStatusController : public IMobileDirectorStatusController, public engine::Piece {
 public:
  MobileDirectorStatusController(IMobileDirectorStateProvider& director, const char* sceneId)
      : m_director(director), m_sceneId(sceneId) {}

  void Enter() override {
    m_visit = std::make_unique<Visit>();
    m_isEntering = true;
    const auto operation = Get<core::INavigationService>().LoadScene(m_sceneId);
    operation.Then(this, [this, operation, visit = m_visit->LifeOf()] {
      if (!visit.Ended())
        Arrived(operation.Loaded());
      else if (operation.Loaded())  // left meanwhile
        Get<engine::Scenes>().Unload(*operation.Loaded());
    });
  }
  void Leave() override {
    m_visit.reset();
    m_isEntering = false;
    if (m_scene) Get<engine::Scenes>().Unload(*m_scene);
    m_scene.clear();
  }
  bool IsEntering() const override { return m_isEntering; }
  void ShowSilent(bool pShow) override {
    if constexpr (requires(Screen & screen) { screen.Show(true, true, true); })
      if (Screen* screen = controller()) screen->Show(pShow, m_director.autologinLoading(), true);
  }

 protected:
  // The screen stands. Says what to do at its signals, for as long as the visit lasts, then shows it.
  virtual void ExecuteLoadedController(Screen& screen, engine::Owner* visit) = 0;

  Screen* controller() const { return m_scene ? engine::Scenes::FindIn<Screen>(m_scene) : nullptr; }

  IMobileDirectorStateProvider& m_director;

 private:
  struct Visit : engine::Owner {};

  void Arrived(engine::Scene* scene) {
    m_isEntering = false;
    m_scene = scene;
    if (Screen* screen = controller())
      ExecuteLoadedController(*screen, m_visit.get());
    else
      engine::ReportFault(m_sceneId, "The scene holds no screen of the sign-in");
  }

  const char* const m_sceneId;
  std::unique_ptr<Visit> m_visit;
  QPointer<engine::Scene> m_scene;
  bool m_isEntering = false;
};

// None for a status that no scene of its own shows.
std::unique_ptr<IMobileDirectorStatusController> MakeStatusController(MobileDirectorStatus status,
                                                                      IMobileDirectorStateProvider& director);

}  // namespace login
