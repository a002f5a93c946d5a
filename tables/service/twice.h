#pragma once
#include <deque>
#include <functional>

#include "engine/app.h"
#include "engine/routine.h"
#include "engine/system.h"
#include "tables/service/gate.h"

namespace tables {

// A game's state twice: as it is, which decides what the player may do, and as the screen shows it, which follows
// motion by motion. `State` has a `Take` for each of `State::Pushed`, and a `Motion` for those that take time to see.
// Whoever comes back to a screen that stood still for minutes is shown the last seconds, not all that they have missed;
// and nothing of it if the device slept, since the portal tells it all at once.
template <class State>
class Twice : public engine::Piece {
 public:
  std::function<void()> Changed;            // what is shown
  std::function<void(const Any&)> Showing;  // the event whose motion begins, before it is shown
  std::function<void()> Rested;             // every motion has been seen

  Twice() {
    Get<engine::System>().OnUnseen(this, [this] { m_unseen = engine::Loop::Current().RealTime(); });
  }
  ~Twice() { EndLife(); }
  const State& Now() const { return m_now; }
  const State& Shown() const { return m_shown; }
  bool IsMoving() const { return m_isMoving; }
  bool IsLate() const { return m_isLate; }  // what is shown at this moment was heard long ago

  // The player has asked for a move. Its answer may come before the event that shows it, so only an event, a snapshot
  // or a refusal ends the wish, and nothing else may be asked for until then. What is in `State::OfOthers` comes at any
  // time, and ends none.
  void Ask() { m_isAsked = true; }
  void Refuse() { m_isAsked = false; }
  // Whether the player sees what is, and has nothing under way.
  template <class Question>
  bool May(Question question) const {
    return !m_isAsked && std::invoke(question, m_now) && std::invoke(question, m_shown);
  }

  void Reset(State fresh) {
    m_isAsked = false;
    m_motions.clear();
    m_isMoving = false;
    ++m_run;
    m_shown = m_now = std::move(fresh);
    if (Changed) Changed();
  }
  void Take(const Any& pushed) {
    State::Pushed::Read(pushed, [this, &pushed](const auto& event) {
      m_now.Take(event);
      bool isOfOthers = false;
      if constexpr (requires { typename State::OfOthers; })
        isOfOthers = State::OfOthers::Read(pushed, [](const auto&) {});
      m_isAsked &= isOfOthers;
      const auto begin = [this, event, pushed] {
        if (Showing) Showing(pushed);
        double seconds = 0;
        if constexpr (requires { m_shown.Motion(event); }) seconds = m_shown.Motion(event);
        m_shown.Take(event);
        return seconds;
      };
      const double now = engine::Loop::Current().RealTime();
      m_motions.push_back({now < m_unseen + SecondsToTellMissed ? LongAgo : now, begin});
      if (!m_isMoving) Move();
    });
  }

 private:
  static constexpr double Latest = 10;     // seconds
  static constexpr double AtOnce = 0.008;  // of a frame, for what is late
  static constexpr double SecondsToTellMissed = 1, LongAgo = -1e9;

  struct Event {
    double Heard;
    std::function<double()> Begin;
  };
  engine::Routine Move() {
    const auto& loop = engine::Loop::Current();
    const int run = ++m_run;
    m_isMoving = true;
    while (run == m_run && !m_motions.empty()) {
      auto event = std::move(m_motions.front());
      m_motions.pop_front();
      m_isLate = loop.RealTime() > event.Heard + Latest;
      const double seconds = event.Begin();
      if (Changed) Changed();
      if (!std::exchange(m_isLate, false)) {
        if (seconds > 0) co_await engine::Seconds(seconds);
      } else if (loop.SinceFrame() > AtOnce) {
        co_await engine::NextFrame();
      }
    }
    if (run != m_run) co_return;
    m_isMoving = false;
    if (Rested) Rested();
  }

  State m_now, m_shown;
  bool m_isAsked = false, m_isMoving = false, m_isLate = false;
  int m_run = 0;  // a snapshot ends the one under way
  double m_unseen = LongAgo;
  std::deque<Event> m_motions;
};

}  // namespace tables
