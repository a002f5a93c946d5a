#include "login/screens/password_strength.h"

#include <algorithm>

namespace login {
namespace {

constexpr size_t PASS_MIN_LENGTH = 5, PASS_MAX_LENGTH = 16;  // both too much already

}  // namespace

int CheckStrength(std::string_view password) {
  const auto holds = [&](char first, char last) {
    return std::any_of(password.begin(), password.end(), [=](char c) { return c >= first && c <= last; });
  };
  return 1 + holds('0', '9') + holds('a', 'z') + holds('A', 'Z') +
         (password.size() > PASS_MIN_LENGTH && password.size() < PASS_MAX_LENGTH);
}

}  // namespace login
