#pragma once
#include <QtCore/QVariant>

#include "shell/module_controller.h"

namespace bingo {

// Gems turn into cards for this room.
class GemExchangeController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList owned MEMBER m_owned NOTIFY changed)    // blue, green, red
  Q_PROPERTY(QVariantList needed MEMBER m_needed NOTIFY changed)  // for one card
  Q_PROPERTY(int cards MEMBER m_cards NOTIFY changed)
  Q_PROPERTY(int most MEMBER m_most NOTIFY changed)  // 0: too few gems
  Q_PROPERTY(bool isAsking MEMBER m_isAsking NOTIFY changed)

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  void Awake() override;
  void Show();
  void Exchange(int cards);

  QVariantList m_owned, m_needed;
  int m_cards = 1, m_most = 0;
  bool m_isAsking = false;
};

}  // namespace bingo
