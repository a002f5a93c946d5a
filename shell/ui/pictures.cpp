#include "shell/ui/pictures.h"

#include <QtCore/QCache>
#include <QtCore/QMutex>
#include <QtGui/QImageReader>
#include <QtGui/QPainter>
#include <QtQuick/QQuickImageProvider>

namespace shell {
namespace {

constexpr int RoomInKilobytes = 96 * 1024;
const QString Door = QStringLiteral("pictures");

struct Kept {
  QImage Image;
  QSize Original;
};

// As renderers want it; otherwise each use would convert it.
void Convert(QImage& image) {
  image.convertTo(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
}

void Tint(QImage& image, const QColor& tint) {
  const QImage shape = image;
  QPainter painter(&image);
  painter.setCompositionMode(QPainter::CompositionMode_Multiply);
  painter.fillRect(image.rect(), tint);
  painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
  painter.drawImage(0, 0, shape);
}

Kept Load(const QString& name, const QSize& wanted, const QColor& tint) {
  QImageReader reader(QStringLiteral(":/art/%1.png").arg(name));
  const QSize original = reader.size();
  const QSize scaled = original.scaled(wanted.width() > 0 ? wanted.width() : INT_MAX,
                                       wanted.height() > 0 ? wanted.height() : INT_MAX, Qt::KeepAspectRatio);
  if (scaled.width() < original.width()) reader.setScaledSize(scaled);
  QImage image = reader.read();
  if (image.isNull()) return {{}, original};
  Convert(image);
  if (tint != QColor(Qt::white)) Tint(image, tint);
  return {image, original};
}

Kept Keep(const QString& name, const QSize& wanted, const QColor& tint) {
  // What is packed never changes, hence what was read of it belongs to the process.
  static QMutex mutex;
  static QCache<QString, Kept> kept(RoomInKilobytes);
  const QString key = QStringLiteral("%1 %2 %3 %4").arg(name).arg(wanted.width()).arg(wanted.height()).arg(tint.rgb());
  const QMutexLocker lock(&mutex);
  if (const auto* found = kept.object(key)) return *found;
  const Kept picture = Load(name, wanted, tint);
  kept.insert(key, new Kept(picture), 1 + int(picture.Image.sizeInBytes() / 1024));
  return picture;
}

class Provider : public QQuickImageProvider {
 public:
  Provider() : QQuickImageProvider(Image) {}

  QImage requestImage(const QString& id, QSize* original, const QSize& wanted) override {
    const QString tint = id.section(u'*', 1);
    const Kept picture = Keep(id.section(u'*', 0, 0), wanted, tint.isEmpty() ? QColor(Qt::white) : QColor(u'#' + tint));
    *original = picture.Original;
    return picture.Image;
  }
};

}  // namespace

Pictures* Pictures::create(QQmlEngine* qml, QJSEngine*) {
  qml->addImageProvider(Door, new Provider);
  return new Pictures(qml);
}

QUrl Pictures::named(const QString& name, const QColor& tint) const {
  if (name.isEmpty()) return {};
  const QString tinted = tint == QColor(Qt::white) ? QString() : u'*' + tint.name().mid(1);
  return QUrl(QStringLiteral("image://%1/%2%3").arg(Door, name, tinted));
}

QImage Pictures::Read(const QString& name, QSize wanted, const QColor& tint) {
  return name.isEmpty() ? QImage() : Keep(name, wanted, tint).Image;
}

}  // namespace shell
