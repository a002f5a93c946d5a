#pragma once
#include <memory>

#include "shell/module_controller.h"

namespace engine {
class Awake;
}

namespace diagnostics {

// Shows testers what the app is made of and how it is doing, and lets them choose on which backend the next start
// plays.
class GruskSpyController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList facts MEMBER m_facts NOTIFY changed)
  Q_PROPERTY(QString scenes MEMBER m_scenes NOTIFY changed)  // the names of those that are open
  Q_PROPERTY(QStringList environments MEMBER m_environments CONSTANT)
  Q_PROPERTY(int environment MEMBER m_environment NOTIFY changed)
  Q_PROPERTY(QStringList bingoEnvironments MEMBER m_bingoEnvironments CONSTANT)
  Q_PROPERTY(int bingoEnvironment MEMBER m_bingoEnvironment NOTIFY changed)
  Q_PROPERTY(QString remoteConfig MEMBER m_remoteConfig NOTIFY changed)  // rich text; empty while it is hidden

 public:
  using ModuleController::ModuleController;
  ~GruskSpyController() override { EndLife(); }

 private:
  void Awake() override;
  void Update(double seconds) override;
  void ListenToChoices();
  void ShowFacts();

  QVariantList m_facts;
  QStringList m_environments{QStringLiteral("Develop"), QStringLiteral("Staging"), QStringLiteral("Production")};
  QStringList m_bingoEnvironments{QStringLiteral("Production"), QStringLiteral("Staging")};
  int m_environment = 0, m_bingoEnvironment = 0;
  QString m_scenes, m_remoteConfig;
  std::shared_ptr<engine::Awake> m_awake;  // else the frames would be those of a screen left alone
  double m_since = 0;                      // seconds in which so many frames were drawn
  int m_frames = 0;
  int m_framesPerSecond = 0;
};

}  // namespace diagnostics
