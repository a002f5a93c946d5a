#pragma once
#include <string>

namespace localportal {

// Words that open an account are kept as what cannot be turned back into them.
class Passwords {
 public:
  // Salted, and slow on purpose: the more rounds, the longer each guess takes.
  static std::string Hash(const std::string& password, int rounds);
  static bool Matches(const std::string& password, const std::string& hash);

  // For what is long and random already, such as a session's token: the same text gives the same hash.
  static std::string Digest(const std::string& secret);
  // As many random bytes, written in hexadecimal.
  static std::string Random(int bytes);
};

}  // namespace localportal
