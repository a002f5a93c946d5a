#include "rules/described.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

namespace rules {
namespace {

constexpr int Deepest = 100;

bool IsTooDeep(std::string_view text) {
  int depth = 0;
  bool isInText = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char letter = text[i];
    if (letter == '"') isInText = !isInText;
    if (isInText && letter == '\\') ++i;
    if (isInText) continue;
    if (letter == '[' || letter == '{') ++depth;
    if (letter == ']' || letter == '}') --depth;
    if (depth > Deepest) return true;
  }
  return false;
}

}  // namespace

Json ReadJson(std::string_view text) {
  if (IsTooDeep(text)) return Json(Json::value_t::discarded);
  return Json::parse(text, nullptr, /*allow_exceptions=*/false);
}

}  // namespace rules

namespace rules::described {
namespace {

template <class Number>
bool FromText(std::string_view text, Number& number) {
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  return error == std::errc() && end == text.data() + text.size();
}

}  // namespace

std::string_view NextName(std::string_view& names) {
  const size_t start = std::min(names.find_first_not_of(" ,"), names.size());
  const size_t end = std::min(names.find_first_of(" ,", start), names.size());
  const auto name = names.substr(start, end - start);
  names.remove_prefix(end);
  return name;
}

bool Holds(std::string_view names, std::string_view name) {
  while (!names.empty())
    if (NextName(names) == name) return true;
  return false;
}

void Write(Json& to, bool value) { to = value; }
void Write(Json& to, int64_t value) { to = value; }
void Write(Json& to, uint64_t value) { to = value; }
void Write(Json& to, double value) { to = value; }
void Write(Json& to, std::string_view value) { to = value; }
void MakeObject(Json& to) { to = Json::object(); }
void MakeList(Json& to) { to = Json::array(); }
Json& Member(Json& object, std::string_view name) { return object[std::string(name)]; }
Json& Add(Json& list) { return list.emplace_back(); }

bool Read(const Json& from, bool& value) {
  if (!from.is_boolean()) return false;
  value = from.get<bool>();
  return true;
}

bool Read(const Json& from, double& value) {
  if (from.is_string()) {
    auto text = from.get<std::string>();
    std::replace(text.begin(), text.end(), ',', '.');  // older versions wrote numbers as the device's language does
    return FromText(text, value);
  }
  if (!from.is_number()) return false;
  value = from.get<double>();
  return true;
}

bool Read(const Json& from, int64_t& value) {
  if (from.is_string()) {
    std::string_view text = from.get_ref<const std::string&>();
    const size_t point = std::min(text.find('.'), text.size());  // "15000.00": decimals count no more than in a number
    if (text.find_first_not_of("0123456789", point + 1) == text.npos) text = text.substr(0, point);
    return FromText(text, value);
  }
  if (from.is_number_float()) {
    const double number = from.get<double>();
    if (std::abs(number) >= 0x1p63) return false;
    value = int64_t(number);
    return true;
  }
  if (!from.is_number()) return false;
  value = from.get<int64_t>();
  return true;
}

bool Read(const Json& from, std::string& value) {
  if (from.is_number()) {  // servers also send ids and sums as numbers, and whole ones with decimals
    int64_t whole = 0;
    const bool isWhole = from.is_number_float() && Read(from, whole) && double(whole) == from.get<double>();
    value = isWhole ? std::to_string(whole) : from.dump();
    return true;
  }
  if (!from.is_string()) return false;
  value = from.get<std::string>();
  return true;
}

const Json* MemberIn(const Json& object, std::string_view name) {
  const auto found = object.find(std::string(name));
  return found == object.end() ? nullptr : &*found;
}

bool IsObject(const Json& from) { return from.is_object(); }

bool EachIn(const Json& list, const std::function<void(const std::string&, const Json&)>& take) {
  if (!list.is_structured()) return false;
  for (const auto& [name, item] : list.items()) take(name, item);
  return true;
}

std::string Written(const std::function<void(Json&)>& write) {
  Json json;
  write(json);
  return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool Parsed(std::string_view text, const std::function<bool(const Json&)>& read) {
  const auto json = ReadJson(text);
  return !json.is_discarded() && read(json);
}

}  // namespace rules::described
