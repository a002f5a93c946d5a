#include "engine/tween.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "engine/sequence.h"

namespace engine {

double Eased(Ease ease, double progress) {
  if (progress <= 0) return 0;
  if (progress >= 1) return 1;
  return QEasingCurve(QEasingCurve::Type(ease)).valueForProgress(progress);
}

double Between(double from, double to, double part) { return part == 1 ? to : from + (to - from) * part; }

int64_t Between(int64_t from, int64_t to, double part) {
  if (part == 1) return to;
  // Amounts above 2^53 keep their last digits, and an overshoot beyond the type's range stays at its end.
  const long double value = from + (static_cast<long double>(to) - from) * part;
  constexpr auto Least = std::numeric_limits<int64_t>::min(), Most = std::numeric_limits<int64_t>::max();
  if (value <= static_cast<long double>(Least)) return Least;
  if (value >= static_cast<long double>(Most)) return Most;
  return int64_t(std::llroundl(value));
}

QColor Between(const QColor& from, const QColor& to, double part) {
  const auto channel = [part](float a, float b) {
    return float(std::clamp(Between(double(a), double(b), part), 0., 1.));
  };
  const QColor a = from.toRgb(), b = to.toRgb();
  return QColor::fromRgbF(channel(a.redF(), b.redF()), channel(a.greenF(), b.greenF()), channel(a.blueF(), b.blueF()),
                          channel(a.alphaF(), b.alphaF()));
}

QPointF Between(const QPointF& from, const QPointF& to, double part) {
  return {Between(from.x(), to.x(), part), Between(from.y(), to.y(), part)};
}

Tween::Tween(double seconds, std::function<void(double)> step, Ease ease)
    : m_seconds(std::max(0., seconds)), m_step(std::move(step)), m_ease(ease) {}

Tween& Tween::OnComplete(std::function<void()> action) {
  m_complete = std::move(action);
  return *this;
}

Tween& Tween::On(Clock clock) {
  m_clock = clock;
  return *this;
}

Motion Tween::Start(Owner* owner) const { return Sequence().Append(*this).On(m_clock).Start(owner); }

}  // namespace engine
