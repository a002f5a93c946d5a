#include "slots/wins/slots_wheel_controller.h"

#include "shell/texts/numbers.h"
#include "slots/machine/events.h"

namespace slots {

void SlotsWheelController::Awake() {
  if (!SetWheel(m_given.Prizes, m_given.Winner)) {
    qWarning("[SlotsWheel] None of the %zu prizes has won: %d", m_given.Prizes.size(), m_given.Winner);
    ShowLater();
    return Unload();
  }
  constexpr int64_t Long = 1'000'000;
  for (const int64_t prize : m_given.Prizes)
    m_prizes.append(QString::fromStdString(prize < Long ? shell::ToQuantityFormatString(prize)
                                                        : shell::ToShortcutFormatString(prize)));
  m_note = QString::fromStdString(m_given.Note);
  m_world = QString::fromStdString(m_given.World);
  m_host = QString::fromStdString(m_given.Host);
  m_areSpins = m_given.AreSpins;
  m_canSpin = !m_given.TurnsByItself;
  SetManner({.Seconds = 5, .Spins = 7});
  On("BTN_Spin", [this] {
    Get<SlotsBus>().Send(OnWheelSpinButtonClick{});
    Spin();
  });
  connect(this, &WheelController::pegPassed, this, [this] { Get<SlotsBus>().Send(OnWheelClick{}); });
  Begin();
}

engine::Routine SlotsWheelController::Begin() {
  co_await engine::Seconds(m_given.TurnsByItself ? SecondsToLook : SecondsToTouch);
  Spin();  // nothing if it turns already
}

engine::Routine SlotsWheelController::End() {
  Get<SlotsBus>().Send(OnWheelPrizeShown{});
  if (!m_areSpins) PourChips();
  co_await engine::Seconds(SecondsOfPrize);
  StopSound();
  Unload();
}

}  // namespace slots
