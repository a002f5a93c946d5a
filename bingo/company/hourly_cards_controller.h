#pragma once
#include "shell/module_controller.h"

namespace bingo {

// The cards that are free each hour: to collect, or with a clock until then.
class HourlyCardsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)
  Q_PROPERTY(qlonglong price MEMBER m_price NOTIFY changed)
  Q_PROPERTY(int seconds MEMBER m_seconds NOTIFY changed)  // until there are any; 0: now
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)
  Q_PROPERTY(bool isCollected MEMBER m_isCollected NOTIFY changed)

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  void Awake() override;
  engine::Routine Count();

  int m_cards = 0, m_seconds = 0;
  qlonglong m_price = 0;
  bool m_isAsking = false, m_isCollected = false;
};

}  // namespace bingo
