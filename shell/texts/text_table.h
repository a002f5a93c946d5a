#pragma once
#include <array>
#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <variant>
#include <vector>

namespace shell {

// Marks a text's key where it is not read at once but handed on: `{3, "DAY_3_RETENTION_TITLE"_text}`. The build finds
// it by this and names a language that lacks the text.
constexpr const char* operator""_text(const char* key, size_t) { return key; }

// What stands in a text's {0}, {1} …: a number, which is written as the language does, or a text.
struct TextArgument {
  template <std::integral Number>
  TextArgument(Number number) : Value(int64_t(number)) {}
  TextArgument(std::string text) : Value(std::move(text)) {}
  TextArgument(const char* text) : Value(std::string(text)) {}
  std::variant<int64_t, std::string> Value;
};

// Texts by key and language. A text that depends on a number has two forms, for one and for more.
class TextTable {
 public:
  static constexpr size_t Languages = 6;

  // Takes up all tables that are packed with the app.
  void AddPacked();
  // Adds one text if the key has none in this language yet.
  void Add(const std::string& key, size_t language, std::string text);

  bool Has(std::string_view key) const { return m_texts.contains(key); }
  std::vector<std::string> KeysWith(std::string_view beginning) const;
  // Empty if there is none.
  std::string Find(std::string_view key, size_t language, const std::vector<TextArgument>& arguments) const;

 private:
  struct Forms {
    std::string One, Many;
  };
  struct Hash : std::hash<std::string_view> {
    using is_transparent = void;
  };
  std::unordered_map<std::string, std::array<Forms, Languages>, Hash, std::equal_to<>> m_texts;
};

}  // namespace shell
