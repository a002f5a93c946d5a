#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace bingo {

// Puts "dodo" in the place of words that nobody wants to read. Only what is shown is changed, never what is sent.
class BadWordsModule {
 public:
  using WordsByLanguage = std::map<std::string, std::vector<std::string>>;

  BadWordsModule() = default;
  BadWordsModule(bool filters, WordsByLanguage words) : m_filters(filters), m_words(std::move(words)) {}
  // With the lists that are packed with the app.
  static BadWordsModule Packed(bool filters);

  std::string CheckMessage(const std::string& message, const std::string& language) const;

 private:
  static std::string CheckWords(const std::string& text, const std::vector<std::string>& words);
  static std::string CheckWord(const std::string& word, const std::vector<std::string>& words);

  bool m_filters = false;
  WordsByLanguage m_words;
};

}  // namespace bingo
