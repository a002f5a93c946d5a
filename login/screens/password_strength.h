#pragma once
#include <string_view>

namespace login {

// 1 to 5: one each for a digit, a small letter, a capital letter and a length from 6 to 15. A new password needs all.
int CheckStrength(std::string_view password);
constexpr int MIN_STRENGTH = 5;

}  // namespace login
