#include "bingo/names.h"

#include <QtCore/QRegularExpression>

#include "shell/ui/pictures.h"

namespace bingo {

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
