// Players' pictures.
#include "localportal/profile/avatars.h"

#include <QtCore/QBuffer>
#include <QtGui/QImage>
#include <QtGui/QPainter>
#include <map>

#include "localportal/bingo/regulars.h"
#include "localportal/content/albums.h"
#include "localportal/http.h"
#include "localportal/people/residents.h"
#include "quillongames/api/bazaar/bazaar.pb.h"
#include "quillongames/api/settings/settings.pb.h"

namespace localportal {
namespace {

constexpr const char* Path = "/bazaar/avatar/";
constexpr int Nobody = 8;  // a picture so small says that there is none

const std::map<std::string, int> Sizes = {{"cabecera", 96}, {"normal", 128}, {"sd", 192},
                                          {"hd", 256},      {"maxi", 256},   {"full", 256},
                                          {"bust", 192},    {"avatar", 192}, {"hud", 256}};

std::string Value(const HttpRequest& request, const std::string& key) {
  for (const auto& [name, value] : request.Query)
    if (name == key) return value;
  return {};
}

// Four faces for each gender; a player keeps the same one.
QImage Face(const std::string& gender, int64_t player) {
  const bool isBoy = gender == "boy" || gender == "m";
  if (!isBoy && gender != "girl" && gender != "h") return {};
  return QImage(QStringLiteral(":/art/face%1.png").arg(player % 4 * 2 + (isBoy ? 2 : 1)));
}

// A photo, as far as these people have any: each before a wall of their own colour.
QImage Photo(const QImage& face, int64_t id) {
  constexpr int Size = 256, Room = 20;
  const int hue = int(id * 67 % 360);
  QLinearGradient wall(0, 0, 0, Size);
  wall.setColorAt(0, QColor::fromHsv(hue, 110, 235));
  wall.setColorAt(1, QColor::fromHsv(hue, 150, 170));
  QImage photo(Size, Size, QImage::Format_ARGB32_Premultiplied);
  QPainter painter(&photo);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  painter.fillRect(photo.rect(), wall);
  painter.drawImage(photo.rect().adjusted(Room, Room + 6, -Room, -Room + 6), face);
  return photo;
}

QImage PictureOf(Portal& portal, const Account& player) {
  if (const auto* resident = portal.Get<Residents>().Find(player.Id)) {
    const QImage face(QStringLiteral(":/people/%1.png").arg(QString::fromStdString(resident->Key)));
    return Photo(face, player.Id);
  }
  if (const int64_t chosen = portal.Get<Albums>().Chosen(player.Id)) {
    const QImage photo = QImage::fromData(QByteArray::fromStdString(portal.Get<Albums>().Bytes(chosen)));
    const int side = std::min(photo.width(), photo.height());
    return photo.copy((photo.width() - side) / 2, (photo.height() - side) / 2, side, side);
  }
  return Face(player.Gender, player.Id);
}

HttpAnswer Draw(Portal& portal, const HttpRequest& request) {
  const std::string id = Value(request, "id");
  const auto player = portal.Get<Accounts>().Find(std::atoll(id.c_str()));
  QImage picture = player ? PictureOf(portal, *player) : Face(Value(request, "gender"), 0);
  if (const QImage face = BingoRegulars::FaceOf(id); !face.isNull())
    picture = Photo(face, int64_t(std::hash<std::string>()(id) % 360));
  const auto size = Sizes.find(Value(request, "size"));
  if (picture.isNull()) {
    picture = QImage(Nobody, Nobody, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
  } else if (size != Sizes.end()) {
    picture = picture.scaled(size->second, size->second, Qt::KeepAspectRatio, Qt::SmoothTransformation);
  }
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  picture.save(&buffer, "PNG");
  return {.Body = bytes.toStdString(), .Type = "image/png"};
}

const Serves avatars([](Portal& portal) {
  portal.Get<Http>().On(Path, [&portal](const HttpRequest& request) { return Draw(portal, request); });
  portal.Get<Accounts>().AtSignIn([&portal](const Account& who, Accounts::SignInData& data) {
    quillongames::api::bazaar::Avatar avatar;
    avatar.set_url(AvatarOf(portal, who));
    data.Add(avatar);
    quillongames::api::settings::Assets assets;
    assets.set_url(portal.Get<Http>().Address());
    data.Add(assets);
  });
});

}  // namespace

std::string AvatarHashOf(Portal& portal, const Account& who) {
  const int64_t photo = portal.Get<Residents>().IsResident(who.Id) ? 0 : portal.Get<Albums>().Chosen(who.Id);
  return who.Gender + (photo ? std::to_string(photo) : "");
}

std::string AvatarOf(Portal& portal, const Account& who) {
  return portal.Get<Http>().Address() + Path + "render?id=" + who.IdText() + "&hash=" + AvatarHashOf(portal, who) +
         "&size=sd";
}

}  // namespace localportal
