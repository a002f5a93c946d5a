#include "shell/toolkit/player/player_name.h"

#include <QtCore/QString>

#include "net/session_service.h"
#include "shell/toolkit/player/mobile_constants.h"

namespace shell {

std::string PlayerName(std::string_view name) {
  QString text = QString::fromUtf8(name.data(), qsizetype(name.size()));
  const auto goesOn = [](QChar one) {
    return one.isLetterOrNumber() || one.isMark() || one.isSurrogate() || one == u'\'' || one == u'’';
  };
  for (qsizetype begin = 0; begin < text.size(); ++begin) {
    if (!text[begin].isLetter()) continue;
    qsizetype end = begin + 1;
    while (end < text.size() && goesOn(text[end])) ++end;
    const QString word = text.mid(begin, end - begin);
    if (word != word.toUpper()) text.replace(begin, word.size(), word[0].toTitleCase() + word.mid(1).toLower());
    begin = end;
  }
  return text.toStdString();
}

std::string PlayerName(const std::string& userId, std::string_view name) {
  const bool isMe = engine::App::IsRunning() && !userId.empty() &&
                    userId == engine::App::Current().Get<net::SessionService>().UserId();
  const std::string mine = isMe ? MobileConstants::GetDisplayUsername() : std::string();
  return PlayerName(mine.empty() ? name : mine);
}

}  // namespace shell
