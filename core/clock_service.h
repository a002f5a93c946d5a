#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/app.h"
#include "engine/signal.h"

namespace core {

// Ticks once a frame for classes that are no components, until the app quits. What waits inside a member
// function is a Routine instead.
class ClockService : public engine::Service {
 public:
  ClockService();

  // Each frame's seconds of play, before the delayed calls.
  engine::Signal<double> UpdateEvent;

  // Runs the action in the first later frame in which so many seconds of play have passed; in the next one for
  // 0. Of those due in one frame, the last asked for runs first.
  uint32_t DelayCall(engine::Owner* owner, std::function<void()> action, double seconds);
  void RemoveDelayCall(uint32_t id);

 private:
  struct DelayedCall {
    uint32_t Id;
    double Remaining;
    engine::Owner::Life Life;
    std::function<void()> Action;
  };
  void Tick();
  void UpdateDelayedCalls(double seconds);

  std::vector<DelayedCall> m_calls;
  uint32_t m_nextId = 0;
  bool m_hasQuit = false;
};

}  // namespace core
