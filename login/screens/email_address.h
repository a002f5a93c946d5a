#pragma once
#include <algorithm>
#include <string_view>

namespace login {

// Whether it can be an address: one "@", and a point behind it.
inline bool IsEmailAddress(std::string_view text) {
  const size_t at = text.find('@');
  return at != text.npos && std::count(text.begin(), text.end(), '@') == 1 && text.find('.', at) != text.npos;
}

}  // namespace login
