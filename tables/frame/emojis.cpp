#include "tables/frame/emojis.h"

#include <QtCore/QLoggingCategory>
#include <algorithm>

namespace tables {

std::string InGameEmojiReferences::GetEmojiSprite(std::string_view message) {
  const auto code = IsEmojiCode(message) ? message.substr(InGameEmojiPrefix.size()) : std::string_view();
  if (std::find(Codes.begin(), Codes.end(), code) != Codes.end()) return std::string(code);
  qInfo("[InGameEmojiReferences] There is no emoji with the code %s", std::string(message).c_str());
  return {};
}

}  // namespace tables
