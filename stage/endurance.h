#pragma once
#include <cstdio>
#include <cstdlib>
#include <random>

#include "stage/stage.h"

namespace stage {

// Stories named Endurance try the same again and again at random moments: `./test --times 1000 Endurance` runs them
// longer, and VELTRA_SEED=… repeats a run that failed.
struct Endurance {
  static int Times(int usual) {
    const char* times = std::getenv("VELTRA_TIMES");
    return times ? std::atoi(times) : usual;
  }
  static unsigned Seed() {
    const char* given = std::getenv("VELTRA_SEED");
    const unsigned seed = given ? unsigned(std::strtoul(given, nullptr, 10)) : std::random_device()();
    testing::Test::RecordProperty("seed", std::to_string(seed));
    std::printf("VELTRA_SEED=%u\n", seed);
    return seed;
  }
};

}  // namespace stage
