#include "tables/chat/emoji_conversor.h"

#include <QtCore/QString>
#include <algorithm>
#include <cctype>

#include "shell/texts/emojis.h"
#include "shell/texts/strings.h"

namespace tables {
namespace {

// The characters of the emoji that the chat offers.
const std::vector<std::string>& EmojiLetters() {
  static const std::vector<std::string> letters = [] {
    std::vector<std::string> all;
    for (const auto& one : shell::Emojis) all.push_back(QString::fromUcs4(&one.Letter, 1).toStdString());
    return all;
  }();
  return letters;
}

}  // namespace

EmojiConversor::EmojiConversor(std::vector<EmojiConversion> conversions) : m_emojiConversions(std::move(conversions)) {
  for (const auto& one : m_emojiConversions)
    m_rawData.insert(m_rawData.end(), one.m_inputCodes.begin(), one.m_inputCodes.end());
  std::ranges::stable_sort(m_rawData, {}, &std::string::size);
  std::ranges::reverse(m_rawData);
}

const EmojiConversor& EmojiConversor::Instance() {
  static const EmojiConversor one({{{":D", ":-D", "xD"}, "laugh"},
                                   {{"B-)"}, "cool"},
                                   {{";)", ";-)"}, "wink"},
                                   {{":*", ":-*"}, "kiss"},
                                   {{":O", ":-O"}, "surprised"},
                                   {{":'(", ":'-("}, "crying"},
                                   {{">:("}, "angry"},
                                   {{"(y)"}, "thumb"},
                                   {{"<3"}, "heart"}});
  return one;
}

std::optional<std::string> EmojiConversor::ConvertToRichText(const std::string& textCode) const {
  for (const auto& one : m_emojiConversions)
    if (std::ranges::find(one.m_inputCodes, textCode) != one.m_inputCodes.end())
      return "<sprite=\"" + one.atlas + "\" name=\"" + one.m_name + "\">";
  return std::nullopt;
}

std::string EmojiConversor::ToMessage(const std::string& text) const {
  std::string message;
  for (size_t at = 0; at < text.size();) {
    const auto stands = [&](const std::string& sign) { return text.compare(at, sign.size(), sign) == 0; };
    // "10:Otto" and "<30" hold none.
    const auto isCode = [&](const std::string& code) {
      const size_t end = at + code.size();
      return stands(code) && (end >= text.size() || !std::isalnum(static_cast<unsigned char>(text[end])));
    };
    if (const auto code = std::ranges::find_if(m_rawData, isCode); code != m_rawData.end()) {
      message += *ConvertToRichText(*code);
      at += code->size();
    } else if (const auto sign = std::ranges::find_if(EmojiLetters(), stands); sign != EmojiLetters().end()) {
      message += "<sprite=" + std::to_string(sign - EmojiLetters().begin()) + ">";
      at += sign->size();
    } else {
      message += text[at++];
    }
  }
  return shell::GetEmojiText(message);
}

}  // namespace tables
