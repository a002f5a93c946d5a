#pragma once
#include <functional>
#include <vector>

#include "engine/tween.h"

namespace engine {

// Tweens, waits and calls one after another or together:
//   m_motion = Sequence().Append(Tween(…)).Join(Tween(…)).Wait(0.5).Call([this] { … }).Start(this);
// In a routine, `co_await` it.
class Sequence {
 public:
  // Begins when all before it has ended.
  Sequence& Append(Tween tween);
  // Begins together with what was appended last.
  Sequence& Join(Tween tween);
  // Begins so many seconds after the sequence does, whatever else runs.
  Sequence& Insert(double at, Tween tween);
  Sequence& Wait(double seconds);
  Sequence& Call(std::function<void()> action);
  // Plays all of it so many times; 0 for ever.
  Sequence& Repeat(int times = 0);
  // Runs once, at the very end; not if it was stopped.
  Sequence& OnComplete(std::function<void()> action);
  Sequence& On(Clock clock);

  double Length() const { return m_length; }

  Motion Start(Owner* owner) const;

  MotionWait operator co_await() const {
    return MotionWait([sequence = *this](Owner* owner) { return sequence.Start(owner); });
  }

 private:
  friend struct Motion::State;
  struct Entry {
    double Start;
    double Seconds;
    std::function<void(double)> Step;
    Ease Curve;
    std::function<void()> End;
    bool IsDone = false;
  };
  void Add(double at, Tween tween);

  std::vector<Entry> m_entries;
  double m_length = 0;
  double m_last = 0;  // where the last appended one begins
  int m_times = 1;
  std::function<void()> m_complete;
  Clock m_clock = Clock::Play;
};

}  // namespace engine
