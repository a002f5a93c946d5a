#include "bingo/company/bad_words.h"

#include <algorithm>
#include <regex>

#include "bingo/company/emoticons.h"
#include "core/described.h"
#include "engine/packed.h"

namespace bingo {
namespace {

constexpr std::string_view Mask = "dodo";

// Runs of one letter, cut to so many.
std::string WithRunsOf(const std::string& word, size_t most) {
  std::string cut;
  for (const char letter : word)
    if (cut.size() < most || cut.substr(cut.size() - most) != std::string(most, letter)) cut += letter;
  return cut;
}

}  // namespace

BadWordsModule BadWordsModule::Packed(bool filters) {
  WordsByLanguage words;
  if (const auto file = engine::Packed::Read("badwords.json")) core::FromJson(file.Data, words);
  return {filters, std::move(words)};
}

std::string BadWordsModule::CheckMessage(const std::string& message, const std::string& language) const {
  const auto words = m_words.find(language);
  if (!m_filters || words == m_words.end()) return message;
  // What stands in the tag of an emoji is no word.
  static const std::regex tag("<sprite[^<>]*>");
  std::string checked;
  auto end = message.begin();
  for (std::sregex_iterator one(message.begin(), message.end(), tag), none; one != none; ++one) {
    checked += CheckWords({end, (*one)[0].first}, words->second) + one->str();
    end = (*one)[0].second;
  }
  return checked + CheckWords({end, message.end()}, words->second);
}

std::string BadWordsModule::CheckWords(const std::string& text, const std::vector<std::string>& words) {
  std::string checked;
  for (size_t at = 0; at <= text.size();) {
    const size_t end = std::min(text.find(' ', at), text.size());
    checked += (at > 0 ? " " : "") + CheckWord(text.substr(at, end - at), words);
    at = end + 1;
  }
  return checked;
}

// A bad word counts at the beginning of a longer one, too, but not within it: there, harmless ones hide many. One that
// ends with a blank in the list counts only by itself: "cock ", but no cocktail.
std::string BadWordsModule::CheckWord(const std::string& word, const std::vector<std::string>& words) {
  std::string letters;
  for (const unsigned char letter : word)
    if (letter < 128 && std::isalpha(letter)) letters += char(std::tolower(letter));
  if (IsEmoticon(word) || letters.empty()) return word;
  for (const auto& bad : words) {
    const size_t typed = word.find(bad);
    if (!(letters + ' ').starts_with(bad) && typed != 0) continue;
    return typed == word.npos ? std::string(Mask) : std::string(word).replace(typed, bad.size(), Mask);
  }
  const auto isListed = [&](const std::string& cut) {
    return std::ranges::count(words, cut) + std::ranges::count(words, cut + ' ') > 0;
  };
  return isListed(WithRunsOf(letters, 2)) || isListed(WithRunsOf(letters, 1)) ? std::string(Mask) : word;
}

}  // namespace bingo
