#pragma once
#include "engine/component.h"

namespace portal {

// Tells a long press from a click, and lets the device vibrate when it is one:
//   HoldActionComponent { pressed: tile.down; onHoldAction: tile.isHeld = true }
class HoldActionComponent : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(bool pressed MEMBER m_isPressed WRITE SetPressed NOTIFY changed)
  Q_PROPERTY(double timeToHold MEMBER m_timeToHold)  // seconds

 public:
  using Component::Component;
  void SetPressed(bool isPressed);

 Q_SIGNALS:
  void holdAction();
  void unholdAction();  // the finger is up again, also after a click

 private:
  void Update(double seconds) override;

  bool m_isPressed = false;
  bool m_isHolding = false;
  double m_timeToHold = 0.75;
  double m_heldTime = 0;
};

}  // namespace portal
