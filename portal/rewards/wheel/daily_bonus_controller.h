#pragma once
#include "portal/rewards/wheel/wheel_controller.h"

namespace portal {

// The wheel of the day. A new player's welcome bonus turns and collects by itself. Without a bonus that waits for the
// player, the screen closes at once.
class DailyBonusController : public WheelController {
  Q_OBJECT
  QML_ELEMENT

 public:
  using WheelController::WheelController;

 private:
  void Awake() override;
  void Destroyed() override;

  engine::Routine Welcome();
  void Stopped() override;
  engine::Routine CollectSoon();
  void OnCollect();
  engine::Routine CollectLater();
  void OnSkip();
  void Collect();
  void Track(bool isOpening) const;

  bool m_isWelcome = false;
  bool m_welcomeBonus = false;  // it has been spun by itself
  bool m_hasBonus = false;
  bool m_hasCollected = false;
};

}  // namespace portal
