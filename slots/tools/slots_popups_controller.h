#pragma once
#include <QtCore/QStringList>

#include "shell/module_controller.h"

namespace slots {

// Shows testers what opens by itself at the slots, with made-up values: the console's command "popups" opens it.
class SlotsPopupsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QStringList names READ Names CONSTANT)

 public:
  using ModuleController::ModuleController;

 private:
  QStringList Names() const;
  void Awake() override;
  engine::Routine TurnWheel(bool isStrip);

  int m_slice = 5;  // where the wheel stops next
};

}  // namespace slots
