#pragma once
#include "shell/module_controller.h"

namespace bingo {

// The server begins anew: the player waits a while, and then comes back by themselves.
class BingoRestartController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int seconds MEMBER m_seconds NOTIFY changed)
  Q_PROPERTY(int most MEMBER m_most CONSTANT)

 public:
  static constexpr int MAX_SECONDS = 30;
  struct Arguments {
    int Seconds = 0;  // as the server says
  };
  using ModuleController::ModuleController;
  void Given(const Arguments& arguments);

 private:
  void Awake() override { Count(); }
  engine::Routine Count();

  int m_seconds = 7, m_most = 7;
};

}  // namespace bingo
