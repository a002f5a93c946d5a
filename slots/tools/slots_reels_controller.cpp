#include "slots/tools/slots_reels_controller.h"

#include <random>

namespace slots {

void SlotsReelsController::Awake() {
  m_chance = rules::Chance(std::random_device()());
  On("BTN_Close", [this] { Unload(); });
  On("BTN_MiniSpin", [this] {
    for (int reel = 0; reel < Reels; ++reel) Turn(reel);
  });
}

// One that turns already goes on as it was told.
engine::Routine SlotsReelsController::Turn(int reel) {
  constexpr double First = 1, Between = 0.35;
  if (std::exchange(m_turning[reel], true)) co_return;
  Q_EMIT changed();
  co_await engine::Seconds(First + Between * reel);
  m_figures[reel] = int(m_chance.Below(Figures));
  m_turning[reel] = false;
  Q_EMIT changed();
}

}  // namespace slots
