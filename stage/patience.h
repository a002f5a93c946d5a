#pragma once
#include <chrono>
#include <stdexcept>
#include <string>

namespace stage {

// Ends a test if what travels has stood still for so long, by the real clock. An answer may bring the next call, dozens
// of times, but not for ever.
class Patience {
 public:
  void Wait(const std::string& travelling) {
    const auto now = std::chrono::steady_clock::now();
    if (travelling != m_before) {
      m_before = travelling;
      m_since = now;
    }
    if (now - m_since > Longest || now - m_start > 10 * Longest)
      throw std::runtime_error("It never arrived: " + travelling);
  }

 private:
  static constexpr auto Longest = std::chrono::seconds(20);
  const std::chrono::steady_clock::time_point m_start = std::chrono::steady_clock::now();
  std::chrono::steady_clock::time_point m_since = m_start;
  std::string m_before;
};

}  // namespace stage
