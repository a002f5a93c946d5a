#pragma once
#include <concepts>
#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <vector>

#include "engine/loop.h"
#include "engine/owner.h"
#include "engine/reply.h"

namespace engine {

// A member function that waits: `Routine Close(double s) { co_await Seconds(s); Unload(); }`.
// It starts at the call and ends with its owner, the object it is a member of. Its parameters are
// values: a reference could be gone before the routine is. To hold it is not needed.
class Routine {
 public:
  struct State;
  struct Promise;

  void Stop() const;
  bool IsDone() const;

  // Another routine can wait for this one; also when it was stopped.
  bool await_ready() const { return IsDone(); }
  void await_suspend(std::coroutine_handle<Promise> waiting) const;
  void await_resume() const {}

  // One that nobody holds, as in `co_await Roll();`, ends with the routine that waits for it.
  struct Awaited;
  Awaited operator co_await() &&;

 private:
  using Held = std::shared_ptr<State>;
  explicit Routine(Held state) : m_held(std::make_shared<Held>(std::move(state))) {}
  State& Its() const { return **m_held; }

  std::shared_ptr<const Held> m_held;  // counts who holds the routine: its state is held by what it waits for, too
};

struct Routine::Awaited : Routine {
  explicit Awaited(Routine routine) : Routine(std::move(routine)) {}
  Awaited(const Awaited&) = delete;
  ~Awaited() {
    if (m_held.use_count() == 1) Stop();
  }
};
inline Routine::Awaited Routine::operator co_await() && { return Awaited(std::move(*this)); }

struct Routine::State : std::enable_shared_from_this<State> {
  std::coroutine_handle<> Handle;
  Owner::Life Life;
  bool IsRunning = true;  // its code is on the stack right now
  bool IsStopped = false;
  std::vector<std::function<void()>> Waiting;

  void Resume();
  void Stop();
  // Last step into each wait. If the routine was stopped while it ran, it is gone after this.
  void Suspend();
  void End();
};

struct Routine::Promise {
  // The compiler hands over the object whose member the routine is, and the routine's parameters.
  template <class Self, class... Given>
  explicit Promise(Self& self, Given&&...) : Promise() {
    Begin(&self);
  }
  ~Promise();
  Promise(const Promise&) = delete;

  Routine get_return_object() { return Routine(This); }
  std::suspend_never initial_suspend() noexcept { return {}; }
  std::suspend_never final_suspend() noexcept { return {}; }
  void return_void() {}
  void unhandled_exception() noexcept;

  std::shared_ptr<State> This;
  Owner* OwnedBy = nullptr;
  uint64_t Ending = 0;

 private:
  Promise() = default;
  void Begin(Owner* owner);
};

// Waits until a frame's phase finds the condition true.
struct Until {
  explicit Until(std::function<bool()> due, Phase phase = Phase::Routines, double when = 0)
      : Due(std::move(due)), At(phase), When(when) {}
  bool await_ready() const { return false; }
  void await_suspend(std::coroutine_handle<Routine::Promise> waiting) const;
  void await_resume() const {}
  std::function<bool()> Due;
  Phase At;
  double When;
};

// The same, but what is so already costs no frame.
struct When : Until {
  using Until::Until;
  // Or until so many seconds have passed, as RealSeconds counts them.
  When(const std::function<bool()>& due, double longest)
      : Until([due, end = Loop::Current().RealTime() + longest] {
          return due() || Loop::Current().RealTime() >= end - 1e-9;
        }) {}
  bool await_ready() const { return Due(); }
};

// Seconds of play: they stand still while the time scale is 0.
inline Until Seconds(double seconds) {
  const double end = Loop::Current().PlayTime() + seconds;
  return Until([end] { return Loop::Current().PlayTime() >= end - 1e-9; }, Phase::Routines,
               Loop::Current().RealTime() + seconds);
}
// Seconds for the network and the backend: they count on whatever the game does.
inline Until RealSeconds(double seconds) {
  const double end = Loop::Current().RealTime() + seconds;
  return Until([end] { return Loop::Current().RealTime() >= end - 1e-9; }, Phase::Routines, end);
}
inline Until NextFrame() { return Until({}); }
inline Until EndOfFrame() { return Until({}, Phase::EndOfFrame); }

// Waits for a call's answer: `const Result<T> answer = co_await Answer<T>([&](Reply<T> reply) { Ask(reply); });`
// `Ask` (engine/ask.h) says it shorter where the reply comes last.
template <class T>
class Answer {
 public:
  explicit Answer(std::function<void(Reply<T>)> ask) : m_ask(std::move(ask)) {}
  bool await_ready() const { return false; }
  bool await_suspend(std::coroutine_handle<Routine::Promise> waiting) {
    const auto state = waiting.promise().This;
    const auto slot = m_slot;
    m_ask(Reply<T>(waiting.promise().OwnedBy, [state, slot](const Result<T>& result) {
      slot->Value = result;
      if (slot->IsWaiting) state->Resume();
    }));
    if (slot->Value) return false;  // answered at once
    slot->IsWaiting = true;
    state->Suspend();
    return true;
  }
  Result<T> await_resume() { return std::move(*m_slot->Value); }

 private:
  struct Slot {
    std::optional<Result<T>> Value;
    bool IsWaiting = false;
  };
  std::function<void(Reply<T>)> m_ask;
  std::shared_ptr<Slot> m_slot = std::make_shared<Slot>();
};

}  // namespace engine

template <class Self, class... Arguments>
struct std::coroutine_traits<engine::Routine, Self&, Arguments...> {
  static_assert(std::derived_from<Self, engine::Owner>,
                "A routine is a member function of an Owner, which it ends with.");
  static_assert((!std::is_reference_v<Arguments> && ...),
                "A routine takes its parameters by value: a reference could be gone before the routine is.");
  using promise_type = engine::Routine::Promise;
};
