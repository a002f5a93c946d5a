#pragma once
#include "portal/rewards/wheel/wheel_controller.h"

namespace videobingo {

// The bonus bar is full: the wheel gives a part of it, or more than all.
struct BonusWheel {
  std::vector<int64_t> Prizes;
  size_t Index = 0;
  int64_t Bar = 0;  // what lies in it
};

class VideoBingoWheelController : public portal::WheelController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(double sum MEMBER m_sum NOTIFY changed)  // what lies in the bar; then what was won, as it counts

 public:
  using Arguments = BonusWheel;
  using WheelController::WheelController;
  void Given(const BonusWheel& wheel) { m_wheel = wheel; }

 private:
  void Awake() override;
  void Stopped() override { End(); }
  engine::Routine End();

  BonusWheel m_wheel;
  double m_sum = 0;
};

}  // namespace videobingo
