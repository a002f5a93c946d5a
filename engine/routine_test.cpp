#include "engine/routine.h"

#include "engine/latest.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

struct Walker : engine::Owner {
  int Steps = 0;
  std::optional<engine::Routine> Shared;

  engine::Routine Walk() {
    for (;; ++Steps) co_await engine::Seconds(1);
  }
  engine::Routine WalkAlone() { co_await Walk(); }
  engine::Routine WalkFar() { co_await WalkAlone(); }
  engine::Routine WalkWithOthers() {
    Shared = Walk();
    co_await engine::Routine(*Shared);
  }
};

}  // namespace

STORY(Routine, EndsWhatItAwaitsUnlessOthersHoldIt) {
  Walker you;
  engine::Latest walk;
  walk = you.WalkFar();
  stage.Run(2.5_s);
  EXPECT_EQ(you.Steps, 2);
  walk.Stop();
  stage.Run(2_s);
  EXPECT_EQ(you.Steps, 2);

  walk = you.WalkWithOthers();
  stage.Run(1.5_s);
  walk.Stop();
  stage.Run(2_s);
  EXPECT_EQ(you.Steps, 5);
}
