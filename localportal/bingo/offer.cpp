// The picture of bingo's offer: the way to the chips in the shop. It speaks no language, so all six have the same.
#include <QtCore/QBuffer>
#include <QtGui/QImage>
#include <QtGui/QPainter>

#include "localportal/http.h"

namespace localportal {
namespace {

std::string BingoOffer() {
  QImage banner(1150, 700, QImage::Format_RGB32);
  QPainter painter(&banner);
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  QLinearGradient wall(0, 0, 0, banner.height());
  wall.setColorAt(0, QColor(0xB8, 0x2B, 0x5C));
  wall.setColorAt(1, QColor(0x4E, 0x12, 0x30));
  painter.fillRect(banner.rect(), wall);
  const auto put = [&](const char* name, const QRect& place) {
    const QImage picture(QStringLiteral(":/art/%1.png").arg(QLatin1String(name)));
    if (!picture.isNull())
      painter.drawImage(place.topLeft(), picture.scaled(place.size(), Qt::KeepAspectRatio, Qt::SmoothTransformation));
  };
  put("glow", {420, -60, 820, 820});
  put("caller", {20, 60, 600, 672});
  put("pack-6", {560, 190, 540, 440});
  put("sparkle", {980, 110, 110, 110});
  put("sparkle", {600, 130, 70, 70});
  painter.end();
  QBuffer file;
  file.open(QIODevice::WriteOnly);
  banner.save(&file, "JPG", 88);
  return file.data().toStdString();
}

const Serves bingoOffer([](Portal& portal) {
  portal.Get<Http>().On("/games/bingo/webgl/resources/images/Promotions/", [](const HttpRequest&) {
    static const std::string banner = BingoOffer();
    return HttpAnswer{.Body = banner, .Type = "image/jpeg"};
  });
});

}  // namespace
}  // namespace localportal
