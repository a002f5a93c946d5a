#pragma once
#include "portal/rewards/wheel/wheel_controller.h"

namespace slots {

struct SlotsWheel {
  std::vector<int64_t> Prizes;  // chips or free spins, clockwise
  int Winner = -1;
  std::string Note;         // a text's key
  std::string World, Host;  // addresses of the machine's pictures
  bool TurnsByItself = false, AreSpins = false;
  bool IsStrip = false;  // no disc
};

// A wheel that has been won at the slots. Nobody has to touch it: it turns after a while, tells the prize, and goes.
class SlotsWheelController : public portal::WheelController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString note MEMBER m_note NOTIFY changed)
  Q_PROPERTY(QString world MEMBER m_world NOTIFY changed)
  Q_PROPERTY(QString host MEMBER m_host NOTIFY changed)
  Q_PROPERTY(bool areSpins MEMBER m_areSpins NOTIFY changed)
  Q_PROPERTY(bool isStrip READ IsStrip NOTIFY changed)

 public:
  static constexpr double SecondsToLook = 2, SecondsToTouch = 10, SecondsOfPrize = 4;

  using Arguments = SlotsWheel;
  using WheelController::WheelController;
  void Given(const SlotsWheel& wheel) { m_given = wheel; }

 private:
  void Awake() override;
  bool IsStrip() const { return m_given.IsStrip; }
  void Stopped() override { End(); }
  engine::Routine Begin();
  engine::Routine End();

  SlotsWheel m_given;
  QString m_note, m_world, m_host;
  bool m_areSpins = false;
};

}  // namespace slots
