#include "slots/machine/config.h"

#include <algorithm>
#include <nlohmann/json.hpp>

namespace slots::config {

bool IsNumber(const core::Json& from) { return from.is_number(); }

double NumberIn(const core::Json& from, double otherwise) {
  if (from.is_number()) return from.get<double>();
  double number = 0;
  return otherwise != 0 ? otherwise : from.is_string() && core::described::Read(from, number) ? number : 0;
}

bool FlagIn(const core::Json& from) {
  if (from.is_boolean()) return from.get<bool>();
  if (from.is_null()) return false;
  if (!from.is_string()) return true;
  std::string text = from.get<std::string>();
  std::ranges::transform(text, text.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return !text.empty() && text != "false";
}

std::string TextIn(const core::Json& from) {
  if (from.is_string()) return from.get<std::string>();
  return from.is_number() ? from.dump() : std::string();
}

std::string Capitalised(std::string word) {
  std::ranges::transform(word, word.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  if (!word.empty()) word[0] = char(std::toupper(static_cast<unsigned char>(word[0])));
  return word;
}

std::string Color(std::string text) {
  if (text.size() > 1 && text.front() == '"' && text.back() == '"') text = text.substr(1, text.size() - 2);
  for (const std::string_view before : {"#", "0x"})
    if (text.starts_with(before)) text.erase(0, before.size());
  if (text.empty()) return "#ffffffff";
  const bool isHex = std::ranges::all_of(text, [](unsigned char digit) { return std::isxdigit(digit); });
  if (!isHex || (text.size() != 6 && text.size() != 8)) throw Wrong(text + " is not a valid color string.");
  return "#" + (text.size() == 8 ? text.substr(6) : "ff") + text.substr(0, 6);
}

}  // namespace slots::config
