#pragma once
#include <cmath>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "core/described.h"

// Reads what the makers of slot machines have written. They may write more loosely than the portal's records:
//   a number   also stands as text; whole ones are cut. If its default isn't 0, only a real number replaces it.
//   a flag     is set by anything but false, "false", "", null and nothing, so 0 sets it. An optional one only by true
//   or false. an enum    is a word, listed in Words(Enum). a list     of numbers may be one number for all.
namespace slots::config {

// Members in the order in which they were written.
template <class Item>
using Ordered = std::vector<std::pair<std::string, Item>>;

// What can't be right, told to whoever wrote it.
struct Wrong : std::invalid_argument {
  using invalid_argument::invalid_argument;
};
// A word that means nothing to this app, though perhaps to a newer one.
struct Unknown : Wrong {
  using Wrong::Wrong;
};

bool IsNumber(const core::Json& from);
double NumberIn(const core::Json& from, double otherwise);
bool FlagIn(const core::Json& from);
std::string TextIn(const core::Json& from);
std::string Capitalised(std::string word);  // "Prefab"

template <class Value>
inline constexpr bool IsOrdered = false;
template <class Item>
inline constexpr bool IsOrdered<Ordered<Item>> = true;

template <class Value>
void Read(const core::Json& from, Value& value) {
  namespace described = core::described;
  if constexpr (core::Described<Value>) {
    if (!described::IsObject(from)) return;
    described::EachField(value, [&](std::string_view name, auto& field) {
      if (name.ends_with('_')) name.remove_suffix(1);  // the language has taken the word
      if (const core::Json* member = described::MemberIn(from, name)) Read(*member, field);
    });
    if constexpr (requires { value.Derive(); }) value.Derive();
  } else if constexpr (IsOrdered<Value>) {
    if (!described::IsObject(from)) return;
    value.clear();
    described::EachIn(from, [&](const std::string& name, const core::Json& item) {
      Read(item, value.emplace_back(name, typename Value::value_type::second_type{}).second);
    });
  } else if constexpr (described::IsList<Value>) {
    Value items;
    const auto take = [&](const std::string&, const core::Json& item) { Read(item, items.emplace_back()); };
    // One stands for a list of one.
    if (described::IsObject(from) || !described::EachIn(from, take)) take({}, from);
    value = std::move(items);
  } else if constexpr (std::same_as<Value, std::optional<bool>>) {
    if (bool isOn = false; described::Read(from, isOn)) value = isOn;
  } else if constexpr (std::same_as<Value, std::optional<int>>) {
    if (IsNumber(from)) value = int(NumberIn(from, 0));
  } else if constexpr (described::IsOptional<Value>) {
    if (described::IsObject(from)) Read(from, value.emplace());
  } else if constexpr (std::is_enum_v<Value>) {
    std::string word = TextIn(from);
    if (word.empty()) return;
    if constexpr (requires { AnyCase(Value()); }) word = Capitalised(word);
    int number = 0;
    for (std::string_view words = Words(Value()); !words.empty(); ++number)
      if (described::NextName(words) == word) return void(value = Value(number));
    throw Unknown("\"" + word + "\" is none of " + std::string(Words(Value())));
  } else if constexpr (std::same_as<Value, bool>) {
    value = FlagIn(from);
  } else if constexpr (std::is_arithmetic_v<Value>) {
    const double number = NumberIn(from, double(value));
    if (!(std::abs(number) < 1e9)) throw Wrong("a number is out of all bounds");
    value = Value(number);
  } else {
    value = TextIn(from);
  }
}

// Colours are written RRGGBB or RRGGBBAA, perhaps with a # or 0x before. Comes back as #AARRGGBB; nothing is white.
std::string Color(std::string text);

}  // namespace slots::config
