#pragma once

namespace tables {

// A part of a state that is of no concern to the match: two who came at different times still know the same.
template <class Value>
struct Aside {
  Value Is = {};
  bool operator==(const Aside&) const { return true; }
};

}  // namespace tables
