#pragma once
#include "shell/module_controller.h"

namespace tables {

// On the UI bus: how the popup ended. Whoever waited for the player's chips lets go, or tries again after the shop.
struct OnOutOfChipsPopupClosed {};
struct OnOutOfChipsPopupClosedByOpeningShop {};

// Whether the shop has some to give away.
bool AreFreeChipsReady();

// The player has fewer chips than the play costs: it offers the way to the shop.
class OutOfChipsPopupController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool hasFreeChips MEMBER m_hasFreeChips NOTIFY changed)  // in the shop
  Q_PROPERTY(bool hasVideos MEMBER m_hasVideos NOTIFY changed)        // at home, which bring some

 public:
  using ModuleController::ModuleController;

 private:
  void Awake() override;
  void Start() override;

  bool m_hasFreeChips = false, m_hasVideos = false;
};

}  // namespace tables
