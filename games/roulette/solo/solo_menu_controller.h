#pragma once
#include "roulette/solo/solo_user.h"
#include "shell/module_controller.h"

namespace roulette {

// The scenes of the game alone take one another's place, and lie over whatever the portal shows.
void GoOn(const std::string& from, const std::string& to);

class SoloLoadingController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT

 public:
  using ModuleController::ModuleController;

 private:
  void Start() override { Wait(); }
  engine::Routine Wait();
};

class SoloMenuController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(int language MEMBER m_language NOTIFY changed)  // 1: English, 2: Spanish
  Q_PROPERTY(bool choosesLanguage MEMBER m_choosesLanguage NOTIFY changed)
  Q_PROPERTY(bool hasZoom MEMBER m_hasZoom NOTIFY changed)

 public:
  using ModuleController::ModuleController;
  Q_INVOKABLE QString say(const QString& key) const;

 private:
  void Awake() override;
  void Take(SoloLanguage language);

  qlonglong m_chips = 0;
  int m_language = 0;
  bool m_choosesLanguage = false, m_hasZoom = false;
};

}  // namespace roulette
