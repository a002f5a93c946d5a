#pragma once
#include <QtCore/QEasingCurve>
#include <QtCore/QPointF>
#include <QtGui/QColor>
#include <cstdint>
#include <functional>
#include <memory>
#include <type_traits>

#include "engine/owner.h"
#include "engine/routine.h"

namespace engine {

// How a motion gathers and loses speed. The curves are those of QML's Easing, under the same names.
enum class Ease {
  Linear = QEasingCurve::Linear,
  InQuad = QEasingCurve::InQuad,
  OutQuad = QEasingCurve::OutQuad,
  InOutQuad = QEasingCurve::InOutQuad,
  InCubic = QEasingCurve::InCubic,
  OutCubic = QEasingCurve::OutCubic,
  InOutCubic = QEasingCurve::InOutCubic,
  InQuart = QEasingCurve::InQuart,
  OutQuart = QEasingCurve::OutQuart,
  InOutQuart = QEasingCurve::InOutQuart,
  InQuint = QEasingCurve::InQuint,
  OutQuint = QEasingCurve::OutQuint,
  InOutQuint = QEasingCurve::InOutQuint,
  InSine = QEasingCurve::InSine,
  OutSine = QEasingCurve::OutSine,
  InOutSine = QEasingCurve::InOutSine,
  InExpo = QEasingCurve::InExpo,
  OutExpo = QEasingCurve::OutExpo,
  InOutExpo = QEasingCurve::InOutExpo,
  InCirc = QEasingCurve::InCirc,
  OutCirc = QEasingCurve::OutCirc,
  InOutCirc = QEasingCurve::InOutCirc,
  InElastic = QEasingCurve::InElastic,
  OutElastic = QEasingCurve::OutElastic,
  InOutElastic = QEasingCurve::InOutElastic,
  InBack = QEasingCurve::InBack,
  OutBack = QEasingCurve::OutBack,
  InOutBack = QEasingCurve::InOutBack,
  InBounce = QEasingCurve::InBounce,
  OutBounce = QEasingCurve::OutBounce,
  InOutBounce = QEasingCurve::InOutBounce,
};
// Where nobody names a curve.
inline constexpr Ease DefaultEase = Ease::OutQuad;

// The curve's value at a progress of 0 to 1. It starts at 0 and ends at 1; some curves overshoot between.
double Eased(Ease ease, double progress);

// The value at a part of the way, which may lie a little beyond either end. At 0 and 1 it is exact.
double Between(double from, double to, double part);
int64_t Between(int64_t from, int64_t to, double part);
QColor Between(const QColor& from, const QColor& to, double part);
QPointF Between(const QPointF& from, const QPointF& to, double part);

// Seconds of play stand still at time scale 0; real ones count on, for what moves while the game pauses.
enum class Clock { Play, Real };

// A tween or sequence on its way. It ends with its owner; a copy is the same motion. To hold it is not needed.
class Motion {
 public:
  struct State;
  Motion() = default;  // nothing moves

  bool IsRunning() const;
  // Leaves everything as it stands and calls nobody.
  void Stop() const;
  // Goes to the end at once: last values, pending calls, completion.
  void Finish() const;

  // A routine can wait for it; also when it was stopped.
  bool await_ready() const { return !IsRunning(); }
  void await_suspend(std::coroutine_handle<Routine::Promise> waiting) const;
  void await_resume() const {}

 private:
  friend class Sequence;
  explicit Motion(std::shared_ptr<State> state) : m_state(std::move(state)) {}
  std::shared_ptr<State> m_state;
};

// What `co_await` does with a tween or sequence: it runs with the routine, and ends with it.
class MotionWait {
 public:
  explicit MotionWait(std::function<Motion(Owner*)> begin) : m_begin(std::move(begin)) {}
  ~MotionWait() { m_motion.Stop(); }
  MotionWait(const MotionWait&) = delete;

  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<Routine::Promise> waiting) {
    m_motion = m_begin(waiting.promise().OwnedBy);
    m_motion.await_suspend(waiting);
  }
  void await_resume() const {}

 private:
  std::function<Motion(Owner*)> m_begin;
  Motion m_motion;
};

// A value on its way: `co_await Tween(0.3, [this](double part) { … }, Ease::OutCubic);` in a routine, or
// `m_motion = Tween(0.3, …).Start(this);` elsewhere. It begins in the next frame.
class Tween {
 public:
  // The step gets the eased part of the way, from 0 to 1.
  Tween(double seconds, std::function<void(double part)> step, Ease ease = DefaultEase);
  // The step gets the value: a double (an angle may go beyond a turn), a 64-bit integer, a colour or a point.
  template <class Value>
  Tween(double seconds, Value from, std::type_identity_t<Value> to,
        std::type_identity_t<std::function<void(Value)>> step, Ease ease = DefaultEase)
      : Tween(
            seconds, [from, to, step = std::move(step)](double part) { step(Value(Between(from, to, part))); }, ease) {}

  // Runs after the last step; not if it was stopped.
  Tween& OnComplete(std::function<void()> action);
  Tween& On(Clock clock);

  Motion Start(Owner* owner) const;

  MotionWait operator co_await() const {
    return MotionWait([tween = *this](Owner* owner) { return tween.Start(owner); });
  }

 private:
  friend class Sequence;
  double m_seconds;
  std::function<void(double)> m_step;
  Ease m_ease;
  std::function<void()> m_complete;
  Clock m_clock = Clock::Play;
};

}  // namespace engine
