#pragma once
#include "shell/module_controller.h"

namespace tables {

// A game's tutorial in pages, with its rules on the other face. It takes down what the player reads of it;
// TutorialPopup.qml turns the pages.
class TutorialPopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString game MEMBER m_game NOTIFY changed)
  Q_PROPERTY(int steps MEMBER m_steps NOTIFY changed)
  Q_PROPERTY(int step MEMBER m_step NOTIFY changed)  // from 0
  Q_PROPERTY(bool isRules MEMBER m_isRules NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Start() override;
  void Turn(int step);
  void Track(const char* what) const;

  QString m_game;
  int m_steps = 0, m_step = 0;
  bool m_isRules = false, m_isCompleted = false;
};

}  // namespace tables
