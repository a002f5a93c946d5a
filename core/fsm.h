#pragma once
#include <deque>
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/signal.h"

namespace core {

// A state machine that remembers where it has been. States are told apart by a value, for example an enum's,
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
  // The state that InitFsm activates. The history stays.
  void SetFirstState(Value value) {
    if (const State* state = GetState(value)) m_history.push_back(state);
  }
  void InitFsm() {
    if (m_history.empty()) return qWarning("FirstState not defined");
    Call(m_history.back()->OnActivate);
  }

  // Must not be asked before there is a first state.
  Value Current() const { return m_history.back()->Is; }
  bool IsIn(Value value) const { return !m_history.empty() && Current() == value; }
  size_t HistoryLength() const { return m_history.size(); }

  // Once a frame: at most one transition is taken.
  void Update(double seconds) {
    if (m_history.empty()) return qWarning("There is no current state for the FSM");
    const State* state = m_history.back();
    if (state->Update) state->Update(seconds);
    for (const auto& transition : state->Transitions)
      if (transition.CanNavigateToNextState && transition.CanNavigateToNextState())
        return SetState(transition.NextState);
  }

  // Goes to any known state; no transition needs to lead there.
  void SetState(Value next) {
    if (IsIn(next)) return qWarning("The FSM is already in the state: %s", std::string(NameOf(next)).c_str());
    const State* old = m_history.empty() ? nullptr : m_history.back();
    if (old) Call(old->OnDeactivate);
    const State* state = GetState(next);
    if (!state) return qWarning("There is no state %s in FSM", std::string(NameOf(next)).c_str());
    m_history.push_back(state);
    Call(state->OnActivate);
    if (old) OnFSMStateChanged(old->Is, next);
  }

  // Back to the state before this one, which is then forgotten.
  void ReturnToLastState() {
    if (m_history.size() < 2)
      return qWarning("[FsmController] There is no more than 1 state history, cannot return to last state");
    const State* old = m_history.back();
    m_history.pop_back();
    const State* last = m_history.back();
    Call(old->OnDeactivate);
    Call(last->OnActivate);
    OnFSMStateChanged(old->Is, last->Is);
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
  std::vector<const State*> m_history;
};

}  // namespace core
