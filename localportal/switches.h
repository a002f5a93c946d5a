#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "engine/result.h"

namespace localportal {

// What a test, or a player who wants to see it, lets go wrong. Paths are "/package.Service/Call";
// an empty path means every call.
class Switches {
 public:
  struct Failure {
    engine::Status Code;
    std::string Text;
  };

  void Fail(const std::string& path, engine::Status code, int times = 1, std::string text = {}) {
    m_failures[path] = {{code, std::move(text)}, times};
  }
  // Calls are served, and their answers get lost on the way.
  void LoseAnswer(const std::string& path, int times = 1) { m_losses[path] = times; }
  void Delay(const std::string& path, double seconds) { m_delays[path] = seconds; }
  // Calls arrive and nobody answers, until told otherwise.
  void Silence(const std::string& path, bool silent = true) { m_delays[path] = silent ? Forever : 0; }
  // Whatever is answered or pushed goes through this first, until told otherwise.
  void Garble(std::function<std::string(std::string bytes)> garble) { m_garble = std::move(garble); }
  // What messages leave open is told otherwise at all tables; 0: as usual. Nothing goes wrong by it, so Clear keeps it.
  void Vary(uint64_t seed) { m_varied = seed; }
  uint64_t Varied() const { return m_varied; }
  void Clear() {
    const uint64_t varied = m_varied;
    *this = {};
    m_varied = varied;
  }

  static constexpr double Forever = 1e18;

  std::optional<Failure> TakeFailure(const std::string& path) {
    for (const auto& key : {path, std::string()}) {
      const auto found = m_failures.find(key);
      if (found == m_failures.end() || found->second.second <= 0) continue;
      --found->second.second;
      return found->second.first;
    }
    return std::nullopt;
  }
  bool TakeLoss(const std::string& path) {
    for (const auto& key : {path, std::string()})
      if (const auto found = m_losses.find(key); found != m_losses.end() && found->second > 0)
        return found->second-- > 0;
    return false;
  }
  std::string Garbled(std::string bytes) const { return m_garble ? m_garble(std::move(bytes)) : std::move(bytes); }
  double DelayOf(const std::string& path) const {
    for (const auto& key : {path, std::string()})
      if (const auto found = m_delays.find(key); found != m_delays.end()) return found->second;
    return 0;
  }

 private:
  std::map<std::string, std::pair<Failure, int>> m_failures;
  std::map<std::string, int> m_losses;
  std::map<std::string, double> m_delays;
  std::function<std::string(std::string)> m_garble;
  uint64_t m_varied = 0;
};

}  // namespace localportal
