#pragma once
#include <optional>
#include <utility>

#include "engine/routine.h"

namespace engine {

// Holds the routine that does one thing: a new one ends the one before it.
//   m_hint = Hint("BURACO_DRAW_FIRST");
class Latest {
 public:
  Latest& operator=(Routine next) {
    const auto before = std::exchange(m_routine, std::move(next));
    if (before) before->Stop();
    return *this;
  }
  void Stop() {
    if (const auto routine = std::exchange(m_routine, std::nullopt)) routine->Stop();
  }
  bool IsRunning() const { return m_routine && !m_routine->IsDone(); }

 private:
  std::optional<Routine> m_routine;
};

}  // namespace engine
