#pragma once
#include <string_view>

namespace profile {

enum class UserGender { Invalid = 0, Male = 1, Female = 2 };

// As the backend writes it: "m" or "BOY", "h" or "GIRL".
constexpr UserGender ParseGender(std::string_view gender) {
  if (gender == "m" || gender == "BOY") return UserGender::Male;
  if (gender == "h" || gender == "GIRL") return UserGender::Female;
  return UserGender::Invalid;
}

}  // namespace profile
