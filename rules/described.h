#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <map>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <tuple>
#include <type_traits>
#include <vector>

// Lists the fields of a struct, so that it can be logged, and written and read as JSON under their names:
//   struct OnLogin {
//     std::string User, Password;
//     FIELDS(User, Password)
//     SECRETS(Password)  // written in records, never in a log
//   };
#define FIELDS(...)                                            \
  static constexpr std::string_view FieldNames = #__VA_ARGS__; \
  auto Fields() { return std::tie(__VA_ARGS__); }              \
  auto Fields() const { return std::tie(__VA_ARGS__); }
#define SECRETS(...) static constexpr std::string_view SecretNames = #__VA_ARGS__;

namespace rules {

using Json = nlohmann::ordered_json;

// Reads JSON from outside. What is none comes back as discarded, and so does what is nested deeper than any file of
// ours: the library goes down a level on the stack for each.
Json ReadJson(std::string_view text);

template <class T>
concept Described = requires {
  T::FieldNames;
};

namespace described {

enum class For { Record, Log };

// Takes the first name off a list such as "User, Password".
std::string_view NextName(std::string_view& names);
bool Holds(std::string_view names, std::string_view name);

void Write(Json& to, bool value);
void Write(Json& to, int64_t value);
void Write(Json& to, uint64_t value);
void Write(Json& to, double value);
void Write(Json& to, std::string_view value);
void MakeObject(Json& to);
void MakeList(Json& to);
Json& Member(Json& object, std::string_view name);
Json& Add(Json& list);

// Each leaves the value alone and answers false if the JSON holds nothing of the kind. A number may also
// stand as text, with a point or a comma whatever the device's language is.
bool Read(const Json& from, bool& value);
bool Read(const Json& from, int64_t& value);
bool Read(const Json& from, double& value);
bool Read(const Json& from, std::string& value);
const Json* MemberIn(const Json& object, std::string_view name);
bool IsObject(const Json& from);
bool EachIn(const Json& list, const std::function<void(const std::string& name, const Json&)>& take);

std::string Written(const std::function<void(Json&)>& write);
bool Parsed(std::string_view text, const std::function<bool(const Json&)>& read);

template <class Value>
inline constexpr bool IsList = false;
template <class Item>
inline constexpr bool IsList<std::vector<Item>> = true;
template <class Value>
inline constexpr bool IsMap = false;
template <class Item>
inline constexpr bool IsMap<std::map<std::string, Item>> = true;
template <class Value>
inline constexpr bool IsOptional = false;
template <class Item>
inline constexpr bool IsOptional<std::optional<Item>> = true;

template <Described Record, class Visit>
void EachField(Record& record, Visit&& visit) {
  std::string_view names = std::remove_const_t<Record>::FieldNames;
  std::apply([&](auto&... field) { (visit(NextName(names), field), ...); }, record.Fields());
}

template <class Value>
void WriteAny(Json& to, const Value& value, For reader) {
  if constexpr (Described<Value>) {
    MakeObject(to);
    EachField(value, [&](std::string_view name, const auto& field) {
      if constexpr (requires { Value::SecretNames; })
        if (reader == For::Log && Holds(Value::SecretNames, name)) return;
      WriteAny(Member(to, name), field, reader);
    });
  } else if constexpr (IsList<Value>) {
    MakeList(to);
    for (const auto& item : value) WriteAny(Add(to), item, reader);
  } else if constexpr (IsMap<Value>) {
    MakeObject(to);
    for (const auto& [name, item] : value) WriteAny(Member(to, name), item, reader);
  } else if constexpr (IsOptional<Value>) {
    if (value) WriteAny(to, *value, reader);
  } else if constexpr (std::is_enum_v<Value>) {
    Write(to, int64_t(value));
  } else if constexpr (std::same_as<Value, bool>) {
    Write(to, value);
  } else if constexpr (std::floating_point<Value>) {
    Write(to, double(value));
  } else if constexpr (std::unsigned_integral<Value>) {
    Write(to, uint64_t(value));
  } else if constexpr (std::integral<Value>) {
    Write(to, int64_t(value));
  } else {
    Write(to, std::string_view(value));
  }
}

template <class Value>
bool ReadAny(const Json& from, Value& value) {
  if constexpr (Described<Value>) {
    if (!IsObject(from)) return false;
    EachField(value, [&](std::string_view name, auto& field) {
      if (const Json* member = MemberIn(from, name)) ReadAny(*member, field);
    });
    return true;
  } else if constexpr (IsList<Value>) {
    Value items;
    if (!EachIn(from, [&](const std::string&, const Json& item) { ReadAny(item, items.emplace_back()); })) return false;
    value = std::move(items);
    return true;
  } else if constexpr (IsMap<Value>) {
    if (!IsObject(from)) return false;
    return EachIn(from, [&](const std::string& name, const Json& item) { ReadAny(item, value[name]); });
  } else if constexpr (IsOptional<Value>) {
    typename Value::value_type inner{};
    if (!ReadAny(from, inner)) return false;
    value = std::move(inner);
    return true;
  } else if constexpr (std::same_as<Value, bool> || std::same_as<Value, std::string>) {
    return Read(from, value);
  } else if constexpr (std::floating_point<Value>) {
    double number = 0;
    if (!Read(from, number)) return false;
    value = Value(number);
    return true;
  } else {
    int64_t number = 0;
    if (!Read(from, number) || int64_t(Value(number)) != number) return false;  // none that would become another
    value = Value(number);
    return true;
  }
}

}  // namespace described

// The record as JSON, its fields in the order in which they are listed.
template <class Value>
std::string ToJson(const Value& value) {
  return described::Written([&](Json& json) { described::WriteAny(json, value, described::For::Record); });
}

// The same for a log: without secrets.
template <class Value>
std::string ToLog(const Value& value) {
  return described::Written([&](Json& json) { described::WriteAny(json, value, described::For::Log); });
}

// Reads what the text holds under the fields' names; the others keep their values. False if it is no JSON of
// this shape at all.
template <class Value>
bool FromJson(std::string_view text, Value& value) {
  return described::Parsed(text, [&](const Json& json) { return described::ReadAny(json, value); });
}

}  // namespace rules
