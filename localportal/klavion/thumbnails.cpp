// The machines' tiles, by their GameId: the host before the machine's world, and its name.
#include <QtCore/QBuffer>
#include <QtCore/QFile>
#include <QtCore/QFileInfo>
#include <QtGui/QPainter>

#include "localportal/http.h"
#include "localportal/klavion/machines.h"

namespace localportal {
namespace {

constexpr QSize TileSize(412, 556);

QImage PartOfTile(const std::string& name) {
  return QImage(QStringLiteral(":/machines/%1.png").arg(QString::fromStdString(name)));
}

QImage TileOf(const SlotMachine& machine) {
  const QImage world = PartOfTile(machine.World), host = PartOfTile(machine.Host), sign = PartOfTile(machine.Sign);
  if (world.isNull() || host.isNull() || sign.isNull()) return {};
  QImage tile(TileSize, QImage::Format_RGB32);
  QPainter painter(&tile);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  const double high = 0.85 * world.height(), wide = high * TileSize.width() / TileSize.height();
  painter.drawImage(QRectF(QPointF(), TileSize), world,
                    QRectF(world.width() - wide, 0.02 * world.height(), wide, high));
  const auto draw = [&painter](const QImage& picture, double width, double y, double height) {
    const QSizeF size = QSizeF(picture.size()).scaled({width, height}, Qt::KeepAspectRatio);
    painter.drawImage(QRectF(QPointF((TileSize.width() - size.width()) / 2, y), size), picture);
  };
  draw(host, 0.78 * TileSize.width(), 24, 410);
  draw(sign, TileSize.width() + 8, TileSize.height() - 190, 120);
  return tile;
}

HttpAnswer ThumbnailOf(const std::string& path) {
  static std::map<std::string, std::string> drawn;
  const int gameId = std::atoi(path.substr(path.rfind('/') + 1).c_str());
  const bool isHost = path.find("/OldStyle/") != path.npos;  // alone, for a place that has its own frame
  for (const auto& [_, machine] : SlotMachine::All()) {
    if (machine.GameId != gameId) continue;
    auto& bytes = drawn[machine.Name + (isHost ? " host" : "")];
    if (bytes.empty()) {
      QByteArray written;
      QBuffer buffer(&written);
      buffer.open(QIODevice::WriteOnly);
      (isHost ? PartOfTile(machine.Host) : TileOf(machine)).save(&buffer, "PNG");
      bytes = written.toStdString();
    }
    if (!bytes.empty()) return {.Body = bytes, .Type = "image/png"};
  }
  return {.Status = 404};
}

// Others that the platform tells the address of.
HttpAnswer PictureNamed(const std::string& path) {
  QFile file(QStringLiteral(":/machines/") + QFileInfo(QString::fromStdString(path)).fileName());
  if (!file.open(QIODevice::ReadOnly)) return {.Status = 404};
  return {.Body = file.readAll().toStdString(), .Type = "image/png"};
}

const Serves tiles([](Portal& portal) {
  portal.Get<Http>().On("/slots/Thumbnails/", [](const HttpRequest& request) { return ThumbnailOf(request.Path); });
  portal.Get<Http>().On("/slots/Pictures/", [](const HttpRequest& request) { return PictureNamed(request.Path); });
});

}  // namespace
}  // namespace localportal
