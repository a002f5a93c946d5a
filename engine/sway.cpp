#include "engine/sway.h"

#include <cmath>

namespace engine {
namespace {
constexpr double LongestRound = 3;  // seconds in which what rests still comes to the end of its way
}

void Sway::Want(bool isWanted) {
  m_isWanted = isWanted;
  GoOn();
}

double Sway::Wave() const { return -std::cos(2 * M_PI * m_phase); }

void Sway::componentComplete() {
  QQuickItem::componentComplete();
  GoOn();
}

void Sway::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickItem::itemChange(change, data);
  if (change == ItemVisibleHasChanged) GoOn();
}

void Sway::GoOn() {
  if (isComponentComplete() && !m_isRunning && Goes() && Loop::IsRunning()) Run();
}

Routine Sway::Run() {
  m_isRunning = true;
  auto& loop = Loop::Current();
  double shown = loop.RealTime();
  while (Goes()) {
    co_await NextFrame();
    const double passed = loop.RealTime() - shown;
    if (passed * 1000 < m_step - 4) continue;
    shown += passed;
    const double phase = m_phase + std::min(passed * 1000 / m_duration, 1.);
    const bool isRound = phase >= 1, rests = loop.IsResting();
    m_phase = !isRound ? phase : rests ? 0 : phase - 1;
    Q_EMIT changed();
    if (isRound) Q_EMIT cameRound();
    if (!rests || (!isRound && loop.SecondsUntouched() < Loop::SecondsAwake + LongestRound)) continue;
    co_await Until([&loop] { return !loop.IsResting(); });
    shown = loop.RealTime();
  }
  m_isRunning = false;
}

}  // namespace engine
