#pragma once
#include <algorithm>
#include <vector>

namespace tables {

// The next one in a sorted list, or the one before; the same if there is none.
template <class Value>
Value NextOf(const std::vector<Value>& values, Value now, int by) {
  if (by > 0) {
    const auto more = std::ranges::upper_bound(values, now);
    return more == values.end() ? now : *more;
  }
  const auto same = std::ranges::lower_bound(values, now);
  return same == values.begin() ? now : *std::prev(same);
}

}  // namespace tables
