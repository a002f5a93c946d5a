#include "tables/pieces/travelling_chips_controller.h"

#include <QtCore/QRandomGenerator>

#include "core/event_bus.h"
#include "portal/events.h"

namespace tables {

void TravellingChipsController::Awake() {
  auto& bus = Get<core::UiBus>();
  bus.On<SetupChipsPosition>(this, [this](const SetupChipsPosition& event) {
    if (event.position && Holder())
      Set(m_from, Holder()->mapFromItem(event.position, event.position->boundingRect().center()));
  });
  bus.On<portal::OnBalanceUpdated>(this, [this](const portal::OnBalanceUpdated& event) {
    if (event.UseTravellingChips && !m_isFlying) Fly();
  });
}

engine::Routine TravellingChipsController::Fly() {
  m_amount = 1 + int(QRandomGenerator::global()->bounded(Most));
  m_isFlying = true;
  Q_EMIT changed();
  co_await engine::Seconds(SecondsBetween);
  Set(m_isFlying, false);
}

}  // namespace tables
