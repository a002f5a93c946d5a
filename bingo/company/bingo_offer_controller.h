#pragma once
#include "shell/module_controller.h"

namespace bingo {

// An offer's picture, in the player's language; a touch leads to the shop.
class BingoOfferController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString picture MEMBER m_picture NOTIFY changed)

 public:
  struct Arguments {};
  using ModuleController::ModuleController;
  void Given(const Arguments&) {}

 private:
  void Awake() override;

  QString m_picture;
};

}  // namespace bingo
