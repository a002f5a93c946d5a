#pragma once
#include <optional>
#include <string>
#include <vector>

namespace tables {

// What players type for an emoji: ":D" for the picture "laugh".
struct EmojiConversion {
  std::vector<std::string> m_inputCodes;
  std::string m_name;
  std::string atlas = "AtlasEmojis";
};

// Writes a message as chats send it. shell::GetPlainText reads it again.
class EmojiConversor {
 public:
  explicit EmojiConversor(std::vector<EmojiConversion> conversions);
  // With the codes that everybody knows.
  static const EmojiConversor& Instance();

  // The longest first.
  const std::vector<std::string>& AllSpriteAssetsTextCodes() const { return m_rawData; }
  // The tag that stands for a code.
  std::optional<std::string> ConvertToRichText(const std::string& textCode) const;
  // Codes and emoji become tags, each once: what stands in a tag is no code.
  std::string ToMessage(const std::string& text) const;

 private:
  const std::vector<EmojiConversion> m_emojiConversions;
  std::vector<std::string> m_rawData;
};

}  // namespace tables
