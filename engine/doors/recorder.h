#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// Named texts in the order in which they were given.
using TextPairs = std::vector<std::pair<std::string, std::string>>;

// Writes down what a stand-in was asked to do, for example "SetUser 42". It never reaches the log.
class Recorder {
 public:
  const std::vector<std::string>& Calls() const { return m_calls; }
  bool WasAsked(std::string_view start) const {
    for (const auto& call : m_calls)
      if (std::string_view(call).substr(0, start.size()) == start) return true;
    return false;
  }
  void ForgetCalls() { m_calls.clear(); }

 protected:
  ~Recorder() = default;
  void Record(std::string call, const TextPairs& with = {}) {
    for (const auto& [name, value] : with) call += " " + name + "=" + value;
    if (m_calls.size() >= LongestMemory) m_calls.erase(m_calls.begin(), m_calls.begin() + LongestMemory / 2);
    m_calls.push_back(std::move(call));
  }

 private:
  static constexpr size_t LongestMemory = 10'000;
  std::vector<std::string> m_calls;
};

}  // namespace engine
