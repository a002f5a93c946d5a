#include "bingo/names.h"

#include <QtCore/QRegularExpression>
#include <algorithm>

#include "shell/ui/pictures.h"

namespace bingo {

std::string Nickname(const std::string& name) {
  const QString given = QString::fromStdString(name);
  QString shown;
  for (qsizetype at = 0; at < given.size();) {
    qsizetype end = at;
    while (end < given.size() && (given[end].isLetter() || (end > at && given[end] == u'\''))) ++end;
    const QString word = given.mid(at, end - at);
    shown += word == word.toUpper() ? word : word.left(1).toUpper() + word.mid(1).toLower();
    if (end < given.size()) shown += given[end];
    at = end + 1;
  }
  return shown.toStdString();
}

std::string Alias(const std::string& name, const std::string& device) {
  constexpr size_t Longest = 15;
  std::string madeUp = device.substr(0, Longest);
  std::erase(madeUp, '-');
  std::ranges::transform(madeUp, madeUp.begin(), [](unsigned char letter) { return char(std::tolower(letter)); });
  return name.empty() || name != madeUp ? Nickname(name) : ("Guest_" + name).substr(0, Longest);
}

std::string PictureOf(const rules::bingo::Avatar& avatar, const std::string& player, const std::string& size) {
  if (avatar.avatar_url.empty()) return {};
  return avatar.avatar_url + "?id=" + player + (avatar.hash.empty() ? "" : "&hash=" + avatar.hash) + "&size=" + size;
}

std::string RoomPictureOf(const std::string& scheme, const std::string& name, const std::string& image) {
  if (scheme == "turbo" || scheme == "supervip") return {};
  static const QRegularExpression between(QStringLiteral("[^a-z]+"));
  QString found;
  for (const auto& word : QString::fromStdString(name + ' ' + image).toLower().split(between, Qt::SkipEmptyParts))
    if (const QString picture = QStringLiteral("room-") + word; shell::Pictures::Knows(picture)) found = picture;
  return found.toStdString();
}

}  // namespace bingo
