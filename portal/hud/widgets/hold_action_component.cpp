#include "portal/hud/widgets/hold_action_component.h"

#include "engine/system.h"

namespace portal {

void HoldActionComponent::SetPressed(bool isPressed) {
  if (isPressed == m_isPressed) return;
  m_isHolding = false;
  m_heldTime = 0;
  Set(m_isPressed, isPressed);
  if (!isPressed) Q_EMIT unholdAction();
}

void HoldActionComponent::Update(double seconds) {
  if (!m_isPressed || m_isHolding) return;
  m_heldTime += seconds;
  if (m_heldTime < m_timeToHold) return;
  m_isHolding = true;
  Get<engine::System>().Vibrate();
  Q_EMIT holdAction();
}

}  // namespace portal
