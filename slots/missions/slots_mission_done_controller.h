#pragma once
#include <string>

#include "shell/module_controller.h"

namespace slots {

struct SlotsMissionDone {
  std::string Machine, Picture;  // its name, and the address of its host
};

// All goals of a machine are reached. From here the player goes back to the missions.
class SlotsMissionDoneController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString machine MEMBER m_machine NOTIFY changed)
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)

 public:
  using Arguments = SlotsMissionDone;
  using ModuleController::ModuleController;
  void Given(const SlotsMissionDone& mission);

 private:
  void Awake() override;

  QString m_machine, m_picture;
};

}  // namespace slots
