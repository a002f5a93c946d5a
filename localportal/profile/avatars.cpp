// Players' pictures.
#include "localportal/profile/avatars.h"

#include <QtCore/QBuffer>
#include <QtGui/QImage>
#include <QtGui/QPainter>
#include <map>

#include "localportal/bazaar/bazaar.h"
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

// Side in pixels by the name that the request gives. A name that is not here leaves the picture at
// its own size.
const std::map<std::string, int> Sizes = {{"cabecera", 96}, {"normal", 128}, {"sd", 192},
                                          {"hd", 256},      {"maxi", 256},   {"full", 256},
                                          {"bust", 192},    {"avatar", 192}, {"hud", 256}};

std::string Value(const HttpRequest& request, const std::string& key) {
  for (const auto& [name, value] : request.Query)
    if (name == key) return value;
  return {};
}

// A figure before a wall of its own colour: as far as the waist, or only the face.
QImage Portrait(const QImage& bust, int64_t id, bool isFace) {
  if (bust.isNull()) return {};
  // Shares of the bust's width, which serves for the height too, so the bust has to be square. At
  // 460 pixels the face is the 322 pixels square that begins at (69, 18).
  constexpr QRectF Face(0.15, 0.04, 0.7, 0.7);
  const double side = bust.width();
  const QRect part = isFace
                         ? QRectF(Face.x() * side, Face.y() * side, Face.width() * side, Face.height() * side).toRect()
                         : bust.rect();
  // Neighbouring ids stand 67 degrees apart on the colour circle: 1 gives 67, 6 gives 402 % 360 =
  // 42. The same id keeps its colour at all sizes.
  const int hue = int(id * 67 % 360);
  QLinearGradient wall(0, 0, 0, part.height());
  wall.setColorAt(0, QColor::fromHsv(hue, 110, 235));
  wall.setColorAt(1, QColor::fromHsv(hue, 150, 170));
  QImage portrait(part.size(), QImage::Format_ARGB32_Premultiplied);
  QPainter painter(&portrait);
  painter.fillRect(portrait.rect(), wall);
  painter.drawImage(QPoint(), bust, part);
  return portrait;
}

// An emoji's head, which has no body.
QImage HeadOf(const QImage& face) {
  // 90 + 280 + 90 = 460 centres the head. Portrait's face cut, from (69, 18) to (391, 340), then
  // holds the whole of it, from (90, 40) to (370, 320), with about 20 pixels to spare on each
  // side.
  constexpr int Size = 460, Place = 90, Top = 40, Width = 280;
  QImage bust(Size, Size, QImage::Format_ARGB32_Premultiplied);
  // A new QImage has undefined pixels, and the wall must show through around the head.
  bust.fill(Qt::transparent);
  QPainter painter(&bust);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  painter.drawImage(QRect(Place, Top, Width, Width), face);
  return bust;
}

// What there is to see of somebody, and how it is made into a picture. Null if there is nothing.
std::function<QImage()> PictureOf(Portal& portal, const Account& player, bool isFace) {
  // Takes the id by value, since the picture is drawn after PictureOf has returned.
  const auto portrait = [id = player.Id, isFace](std::function<QImage()> bust) {
    return [id, isFace, bust = std::move(bust)] { return Portrait(bust(), id, isFace); };
  };
  if (const auto* resident = portal.Get<Residents>().Find(player.Id))
    return portrait(
        [key = QString::fromStdString(resident->Key)] { return QImage(QStringLiteral(":/people/%1.png").arg(key)); });
  // A chosen photo gets neither wall nor face cut. Residents were dealt with before, so theirs is
  // not looked at.
  if (const int64_t chosen = portal.Get<Albums>().Chosen(player.Id))
    return [bytes = portal.Get<Albums>().Bytes(chosen)] {
      const QImage photo = QImage::fromData(QByteArray::fromStdString(bytes));
      // The square in the middle: a photo of 300 by 200 is cut from (50, 0) with side 200. Bytes
      // that are no image give a null picture.
      const int side = std::min(photo.width(), photo.height());
      return photo.copy((photo.width() - side) / 2, (photo.height() - side) / 2, side, side);
    };
  auto bust = portal.Get<Bazaar>().BustOf(player);
  if (!bust) return nullptr;
  return portrait(std::move(bust));
}

// An empty function and a null image end alike, in a blank picture that isn't scaled, since its
// smallness is the message.
HttpAnswer Drawn(const std::function<QImage()>& draw, int size) {
  QImage picture = draw ? draw() : QImage();
  if (picture.isNull()) {
    picture = QImage(Nobody, Nobody, QImage::Format_ARGB32);
    picture.fill(Qt::transparent);
  } else if (size > 0) {
    picture = picture.scaled(size, size, Qt::KeepAspectRatio, Qt::SmoothTransformation);
  }
  QByteArray bytes;
  QBuffer buffer(&bytes);
  buffer.open(QIODevice::WriteOnly);
  picture.save(&buffer, "PNG");
  return {.Body = bytes.toStdString(), .Type = "image/png"};
}

HttpAnswer Draw(Portal& portal, const HttpRequest& request) {
  const std::string id = Value(request, "id"), wanted = Value(request, "size"), gender = Value(request, "gender");
  const bool isFace = wanted != "bust";
  std::function<QImage()> draw;
  // A regular's id is tried first, then an account's number, and last the gender, for a newcomer.
  // When none fits, draw stays empty and the answer is blank.
  if (const QImage face = BingoRegulars::FaceOf(id); !face.isNull())
    draw = [face, isFace, wall = int64_t(std::hash<std::string>()(id) % 360)] {
      return Portrait(HeadOf(face), wall, isFace);
    };
  else if (const auto player = portal.Get<Accounts>().Find(std::atoll(id.c_str())))
    draw = PictureOf(portal, *player, isFace);
  else if (gender == "boy" || gender == "girl")
    draw = [path = QStringLiteral(":/people/newcomer-%1.png").arg(QString::fromStdString(gender)), isFace] {
      return Portrait(QImage(path), 0, isFace);
    };
  const auto size = Sizes.find(wanted);
  return {.Later = [draw, side = size == Sizes.end() ? 0 : size->second] { return Drawn(draw, side); }};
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
  // Follows the order in PictureOf: a resident's photo doesn't count, as it isn't drawn.
  const int64_t photo = portal.Get<Residents>().IsResident(who.Id) ? 0 : portal.Get<Albums>().Chosen(who.Id);
  return who.Gender + (photo ? std::to_string(photo) : portal.Get<Bazaar>().LookOf(who));
}

// Draw ignores the hash. It is there to make a new address when the picture changes, so that a
// cached one isn't used.
std::string AvatarOf(Portal& portal, const Account& who) {
  return portal.Get<Http>().Address() + Path + "render?id=" + who.IdText() + "&hash=" + AvatarHashOf(portal, who) +
         "&size=sd";
}

}  // namespace localportal
