#include "shell/ui/countdown.h"

#include <cmath>

namespace shell {
namespace {
constexpr double Step = 1.0 / 30;  // for all at the same moments: each picture costs the drawing of what lies around
}

// It wakes nobody: a resting loop has fewer frames, and the ring fewer steps.
engine::Routine Countdown::Run(double seconds) {
  const auto& loop = engine::Loop::Current();
  const double end = loop.RealTime() + seconds;
  for (;;) {
    const double now = loop.RealTime();
    m_rest = std::max(0.0, end - now);
    Q_EMIT changed();
    if (m_rest == 0) co_return;
    co_await engine::RealSeconds(Step - std::fmod(now, Step));
  }
}

}  // namespace shell
