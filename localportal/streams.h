#pragma once
#include <functional>

#include "engine/routine.h"
#include "localportal/portal.h"

namespace localportal {

// Looks after streams that stay open for long.
class Streams : public engine::Owner {
 public:
  explicit Streams(Portal&) {}

  // Calls `beat` now and every 20 seconds, with the stream's age, and `ended` when it has ended on either side.
  engine::Routine Attend(Line stream, std::function<void(double age)> beat, std::function<void()> ended) {
    constexpr double Pause = 20;
    const double begin = engine::Loop::Current().RealTime();
    double next = begin;
    const auto due = [&] { return !stream.IsOpen() || engine::Loop::Current().RealTime() >= next; };
    while (stream.IsOpen()) {
      beat(next - begin);
      next += Pause;
      co_await engine::Until(due);
    }
    ended();
  }
};

}  // namespace localportal
