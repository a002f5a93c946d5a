#include "engine/sway.h"

#include <cmath>

#include "engine/key_fence.h"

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

bool Sway::IsCovered() const { return App::IsRunning() && !App::Current().Get<KeyFences>().LetSee(*this); }

Routine Sway::Run() {
  m_isRunning = true;
  auto& loop = Loop::Current();
  const auto beat = [&] { return int64_t(loop.RealTime() * 1000 / m_step); };
  const auto isFree = [this] { return !IsCovered(); };
  double shown = loop.RealTime();
  int64_t last = beat();
  while (Goes()) {
    co_await NextFrame();
    if (const int64_t now = beat(); now == std::exchange(last, now)) continue;
    if (IsCovered()) {
      co_await Until(isFree);
      shown = loop.RealTime();
      continue;
    }
    const double passed = loop.RealTime() - shown;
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
