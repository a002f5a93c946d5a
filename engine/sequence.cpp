/*
 * Lays tweens out on a time line and plays them frame by frame. The building methods keep entries
 * sorted by start, and Start copies them into a shared state that asks the loop for one callback
 * at a time. On each one Step hands the elapsed time to Play, then begins another round, completes
 * or waits for the next frame. Callbacks may stop or finish their own motion, so the script is
 * cleared only when none of them is on the stack.
 */
#include "engine/sequence.h"

#include <algorithm>
#include <limits>

#include "engine/guard.h"
#include "engine/loop.h"

namespace engine {
namespace {

double Now(Clock clock) {
  const auto& loop = Loop::Current();
  return clock == Clock::Play ? loop.PlayTime() : loop.RealTime();
}

}  // namespace

struct Motion::State : std::enable_shared_from_this<Motion::State> {
  Sequence Script;
  Owner::Life Life;
  double Started = 0;
  int Round = 1;
  bool Runs = true;
  bool IsStepping = false;  // its callbacks are on the stack

  // In the updates' turn, so that a routine that waits for the end goes on in the same frame.
  void WaitForFrame() {
    // The callback holds the state, so a motion plays on when nobody keeps its Motion.
    Loop::Current().Once(Phase::Updates, Life, {}, [self = shared_from_this()] { self->Step(); });
  }

  void Step() {
    if (!Runs) return;
    double passed = Now(Script.m_clock) - Started;
    const bool isEndless = Script.m_times == 0;
    // One late frame may cover several rounds: with a length of 0.5, three rounds and 1.2 seconds
    // passed, Play gets 1.2, 0.7 and then 0.2.
    while (Play(passed) && passed >= Script.m_length - 1e-9) {
      if (!isEndless && Round >= Script.m_times) return Complete();
      ++Round;
      Started += Script.m_length;
      passed -= Script.m_length;
      for (auto& entry : Script.m_entries) entry.IsDone = false;
      if (Script.m_length <= 0) break;  // an empty one goes round once a frame
    }
    if (Runs) WaitForFrame();
  }

  // Brings everything to this moment; false if it was stopped on the way.
  bool Play(double passed) {
    // A callback may drop the last other reference to this state.
    const auto keep = shared_from_this();
    const bool isOutermost = !std::exchange(IsStepping, true);
    for (size_t i = 0; i < Script.m_entries.size() && IsAlive(); ++i) {
      auto& entry = Script.m_entries[i];
      const double since = passed - entry.Start;
      if (entry.IsDone || since < -1e-9) continue;
      const double progress = since >= entry.Seconds - 1e-9 ? 1 : since / entry.Seconds;
      // Set before the callbacks, so that a Finish from within one does not run this entry again.
      entry.IsDone = progress >= 1;
      if (entry.Step && !Guarded("Tween", [&] { entry.Step(Eased(entry.Curve, progress)); })) entry.IsDone = true;
      if (progress >= 1 && entry.End && IsAlive()) Guarded("Tween", entry.End);
    }
    if (isOutermost) IsStepping = false;
    // A Stop from a callback left the script in place, for the loop above still used its entries.
    if (!Runs && isOutermost) Script = {};
    return IsAlive();
  }

  void Complete() {
    const auto keep = shared_from_this();
    // Taken out first, because Stop may clear the script that holds it.
    const auto complete = std::move(Script.m_complete);
    Stop();
    if (complete) Guarded("Tween", complete);
  }

  void Stop() {
    Runs = false;
    if (!IsStepping) Script = {};  // lets go of what the callbacks hold
  }

  bool IsAlive() const { return Runs && !Life.Ended(); }
};

bool Motion::IsRunning() const { return m_state && m_state->IsAlive(); }

void Motion::Stop() const {
  if (m_state) m_state->Stop();
}

void Motion::Finish() const {
  if (!IsRunning()) return;
  // At infinity each entry left in this round gets progress 1; further rounds are skipped, so an
  // endless motion ends too.
  if (m_state->Play(std::numeric_limits<double>::infinity())) m_state->Complete();
}

void Motion::await_suspend(std::coroutine_handle<Routine::Promise> waiting) const {
  Until([motion = *this] { return !motion.IsRunning(); }).await_suspend(waiting);
}

void Sequence::Add(double at, Tween tween) {
  Entry entry{at, tween.m_seconds, std::move(tween.m_step), tween.m_ease, std::move(tween.m_complete)};
  // Among equal starts the new one goes last, so entries due together run in the order in which
  // they were added.
  const auto later = std::upper_bound(m_entries.begin(), m_entries.end(), at,
                                      [](double start, const Entry& other) { return start < other.Start; });
  m_length = std::max(m_length, at + entry.Seconds);
  m_entries.insert(later, std::move(entry));
}

Sequence& Sequence::Append(Tween tween) {
  m_last = m_length;
  Add(m_last, std::move(tween));
  return *this;
}

Sequence& Sequence::Join(Tween tween) {
  Add(m_last, std::move(tween));
  return *this;
}

Sequence& Sequence::Insert(double at, Tween tween) {
  Add(std::max(0., at), std::move(tween));
  return *this;
}

Sequence& Sequence::Wait(double seconds) {
  // A Join after this begins with the pause, not after it.
  m_last = m_length;
  m_length += std::max(0., seconds);
  return *this;
}

Sequence& Sequence::Call(std::function<void()> action) { return Append(Tween(0, {}).OnComplete(std::move(action))); }

Sequence& Sequence::Repeat(int times) {
  // Step takes 0 for endless, and so a negative count is endless too.
  m_times = std::max(0, times);
  return *this;
}

Sequence& Sequence::OnComplete(std::function<void()> action) {
  m_complete = std::move(action);
  return *this;
}

Sequence& Sequence::On(Clock clock) {
  m_clock = clock;
  return *this;
}

Motion Sequence::Start(Owner* owner) const {
  const auto state = std::make_shared<Motion::State>();
  // A copy, so one sequence can be started several times, each with its own IsDone marks.
  state->Script = *this;
  state->Life = owner->LifeOf();
  state->Started = Now(m_clock);
  state->WaitForFrame();
  return Motion(state);
}

}  // namespace engine
