#include "shell/ui/pictures.h"

#include <QtCore/QCache>
#include <QtCore/QMutex>
#include <QtGui/QImageReader>
#include <QtQuick/QQuickImageProvider>

namespace shell {
namespace {

constexpr int RoomInKilobytes = 96 * 1024;
const QString Door = QStringLiteral("pictures");

struct Kept {
  QImage Image;
  QSize Original;
};

Kept Read(const QString& name, const QSize& wanted) {
  QImageReader reader(QStringLiteral(":/art/%1.png").arg(name));
  const QSize original = reader.size();
  const QSize scaled = original.scaled(wanted.width() > 0 ? wanted.width() : INT_MAX,
                                       wanted.height() > 0 ? wanted.height() : INT_MAX, Qt::KeepAspectRatio);
  if (scaled.width() < original.width()) reader.setScaledSize(scaled);
  QImage image = reader.read();
  // As renderers want it; otherwise each use would convert it.
  if (!image.isNull())
    image.convertTo(image.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied : QImage::Format_RGB32);
  return {image, original};
}

class Provider : public QQuickImageProvider {
 public:
  Provider() : QQuickImageProvider(Image) {}

  QImage requestImage(const QString& name, QSize* original, const QSize& wanted) override {
    // What is packed never changes, hence what was read of it belongs to the process.
    static QMutex mutex;
    static QCache<QString, Kept> kept(RoomInKilobytes);
    const QString key = QStringLiteral("%1 %2 %3").arg(name).arg(wanted.width()).arg(wanted.height());
    const QMutexLocker lock(&mutex);
    auto* found = kept.object(key);
    const Kept picture = found ? *found : Read(name, wanted);
    if (!found) kept.insert(key, new Kept(picture), 1 + int(picture.Image.sizeInBytes() / 1024));
    *original = picture.Original;
    return picture.Image;
  }
};

}  // namespace

Pictures* Pictures::create(QQmlEngine* qml, QJSEngine*) {
  qml->addImageProvider(Door, new Provider);
  return new Pictures(qml);
}

QUrl Pictures::named(const QString& name) const {
  return name.isEmpty() ? QUrl() : QUrl(QStringLiteral("image://%1/%2").arg(Door, name));
}

}  // namespace shell
