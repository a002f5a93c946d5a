#pragma once
#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/signal.h"

namespace core {

// A state machine. States are told apart by a value, for example an enum's,
// for which `NameOf(value)` gives the name in the log.
template <class Value>
class FsmController {
 public:
  struct Transition {
    Value NextState;
    // Asked at each update, and taken when true. Without it only SetState makes this move.
    std::function<bool()> CanNavigateToNextState;
  };
  struct State {
    Value Is;
    std::vector<Transition> Transitions;
    std::function<void()> OnActivate, OnDeactivate;
    std::function<void(double)> Update;
  };

  // After each move, with the old and the new state.
  engine::Signal<Value, Value> OnFSMStateChanged;

  // Of two states with one value the last is entered.
  void AddState(State state) { m_states.push_back(std::move(state)); }
  // The state that InitFsm activates.
  void SetFirstState(Value value) {
    if (const State* state = GetState(value)) m_current = state;
  }
  void InitFsm() {
    if (!m_current) return qWarning("FirstState not defined");
    Call(m_current->OnActivate);
  }

  // Must not be asked before there is a first state.
  Value Current() const { return m_current->Is; }
  bool IsIn(Value value) const { return m_current && Current() == value; }

  // Once a frame: at most one transition is taken.
  void Update(double seconds) {
    if (!m_current) return qWarning("There is no current state for the FSM");
    const State* state = m_current;
    if (state->Update) state->Update(seconds);
    for (const auto& transition : state->Transitions)
      if (transition.CanNavigateToNextState && transition.CanNavigateToNextState())
        return SetState(transition.NextState);
  }

  // Goes to any known state; no transition needs to lead there.
  void SetState(Value next) {
    if (IsIn(next)) return qWarning("The FSM is already in the state: %s", std::string(NameOf(next)).c_str());
    const State* old = m_current;
    if (old) Call(old->OnDeactivate);
    const State* state = GetState(next);
    if (!state) return qWarning("There is no state %s in FSM", std::string(NameOf(next)).c_str());
    m_current = state;
    Call(state->OnActivate);
    if (old) OnFSMStateChanged(old->Is, next);
  }

 private:
  static void Call(const std::function<void()>& step) {
    if (step) step();
  }
  const State* GetState(Value value) const {
    for (auto state = m_states.rbegin(); state != m_states.rend(); ++state)
      if (state->Is == value) return &*state;
    return nullptr;
  }

  std::deque<State> m_states;  // they stay where they are
  const State* m_current = nullptr;
};

}  // namespace core
