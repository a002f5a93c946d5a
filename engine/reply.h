#pragma once
#include <functional>
#include <memory>
#include <utility>

#include "engine/guard.h"
#include "engine/loop.h"
#include "engine/owner.h"
#include "engine/result.h"

namespace engine {

// Where an answer goes: `{this, [this](const Result<T>& answer) { … }}`. Called exactly once while its
// owner lives; if everybody who could have answered is gone, it ends as cancelled.
template <class T>
class Reply {
 public:
  using Handler = std::function<void(const Result<T>&)>;

  Reply() = default;  // nobody waits
  Reply(Owner* owner, Handler handler) : m_state(std::make_shared<State>(owner->LifeOf(), std::move(handler))) {}

  void operator()(const Result<T>& result) const {
    if (m_state) m_state->Answer(result);
  }
  void Succeed(T data) const { (*this)(Result<T>::Success(std::move(data))); }
  void Fail(Status code, std::string error) const { (*this)(Result<T>::Failure(code, std::move(error))); }
  template <class Other>
  void Fail(const Result<Other>& failure) const {
    (*this)(Result<T>::Failure(failure));
  }

  // Whether somebody still waits for this answer.
  bool IsWanted() const { return m_state && m_state->Call && !m_state->Life.Ended(); }
  // Whether somebody has waited for it, and does no longer.
  bool IsGivenUp() const { return m_state && !IsWanted(); }

 private:
  struct State {
    State(Owner::Life life, Handler call) : Life(std::move(life)), Call(std::move(call)) {}
    ~State() {
      if (!Call || Life.Ended()) return;
      // Not on the stack of whoever let go last: that may be in the middle of anything.
      Loop::PostIfRunning([life = Life, call = std::move(Call)] {
        if (!life.Ended()) Guarded("Reply", [&] { call(Result<T>::Failure(Status::Cancelled, "Cancelled")); });
      });
    }
    void Answer(const Result<T>& result) {
      if (!Call) return;
      const auto call = std::exchange(Call, nullptr);
      if (!Life.Ended()) Guarded("Reply", [&] { call(result); });
    }
    Owner::Life Life;
    Handler Call;
  };
  std::shared_ptr<State> m_state;
};

}  // namespace engine
