#pragma once
#include "shell/module_controller.h"

namespace bingo {

// The room that the player wanted is full: it is tried again after a while, until they look for another one.
class FullRoomController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString room MEMBER m_room NOTIFY changed)  // its id
  Q_PROPERTY(int seconds MEMBER m_seconds NOTIFY changed)

 public:
  static constexpr int Patience = 15;  // seconds
  struct Arguments {
    std::string Room;
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments) { m_room = QString::fromStdString(arguments.Room); }

 private:
  void Awake() override;
  engine::Routine Count();

  QString m_room;
  int m_seconds = Patience;
};

}  // namespace bingo
