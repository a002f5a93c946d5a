#pragma once
#include <QtCore/QList>

#include "rules/chance.h"
#include "shell/module_controller.h"

namespace slots {

// Reels that spin without a portal, for testers to look at: they stop one after another on any figures.
class SlotsReelsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QList<int> figures MEMBER m_figures NOTIFY changed)   // by reel
  Q_PROPERTY(QList<bool> turning MEMBER m_turning NOTIFY changed)  // by reel

 public:
  using ModuleController::ModuleController;

 private:
  static constexpr int Reels = 5, Figures = 7;

  void Awake() override;
  engine::Routine Turn(int reel);

  QList<int> m_figures{0, 1, 2, 3, 4};
  QList<bool> m_turning = QList<bool>(Reels);
  rules::Chance m_chance;
};

}  // namespace slots
