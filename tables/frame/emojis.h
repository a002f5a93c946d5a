#pragma once
#include <array>
#include <string>
#include <string_view>

namespace tables {

// The small pictures that players send one another. They travel as chat messages: a prefix, then the picture's name.
struct InGameEmojiReferences {
  static constexpr std::string_view InGameEmojiPrefix = "InGameEmoji_";
  static constexpr std::array Codes = {"laugh", "love",  "cool",      "wink", "party",  "clap",
                                       "thumb", "think", "surprised", "sad",  "crying", "angry"};

  static bool IsEmojiCode(std::string_view message) { return message.starts_with(InGameEmojiPrefix); }
  // The picture of such a message; empty if there is none.
  static std::string GetEmojiSprite(std::string_view message);
};

}  // namespace tables
