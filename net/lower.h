#pragma once
#include <string>

namespace net {

// The text with its Latin capitals as small letters: names of headers, types and platforms.
inline std::string Lower(std::string text) {
  for (char& letter : text)
    if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
  return text;
}

}  // namespace net
