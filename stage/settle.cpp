#include "stage/settle.h"

#include <QtCore/QCoreApplication>
#include <chrono>
#include <stdexcept>
#include <thread>

#include "engine/transit.h"

namespace stage {

void Settle(const engine::Loop& loop) {
  using Clock = std::chrono::steady_clock;
  constexpr auto Patience = std::chrono::seconds(20);
  const auto start = Clock::now();
  auto moved = start;
  std::string before;
  while (true) {
    QCoreApplication::processEvents();
    const std::string travelling = engine::Transit::Watch().Travelling();
    if (travelling.empty() && !loop.HasPosted()) return;
    const auto now = Clock::now();
    if (travelling != before) {
      before = travelling;
      moved = now;
    }
    if (now - moved > Patience || now - start > 10 * Patience)
      throw std::runtime_error("It never arrived: " + travelling);
    std::this_thread::sleep_for(std::chrono::microseconds(20));
  }
}

}  // namespace stage
