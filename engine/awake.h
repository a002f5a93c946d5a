#pragma once
#include "engine/routine.h"

namespace engine {

// While one lives, frames come as fast as ever, though nobody touches the screen: a wheel turns, a series of spins goes
// on by itself. Who waits for each frame, as a tween does, needs none.
//   const engine::Awake awake;  // at the beginning of a routine
class Awake : public Owner {
 public:
  Awake() { Go(); }
  ~Awake() { EndLife(); }

 private:
  Routine Go() {
    while (true) co_await NextFrame();
  }
};

}  // namespace engine
