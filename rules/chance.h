#pragma once
#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

// What both sides of a table must agree on. Plain C++: neither Qt nor messages.
namespace rules {

// A generator whose numbers are the same everywhere and for ever: a kept match is dealt again from its seed.
// std::shuffle and the distributions of <random> may change with the library.
class Chance {
 public:
  explicit Chance(uint64_t seed = 0) : m_state(seed) {}
  uint64_t Next();
  int Below(int end);                         // 0 <= x < end, each as likely
  double Between(double least, double most);  // for what no rule depends on

  template <class T>
  void Shuffle(std::vector<T>& list) {
    for (size_t i = list.size(); i > 1; --i) std::swap(list[i - 1], list[size_t(Below(int(i)))]);
  }
  template <class T>
  const T& OneOf(const std::vector<T>& list) {
    return list[size_t(Below(int(list.size())))];
  }

 private:
  uint64_t m_state;
};

}  // namespace rules
