#include "shell/ui/pictures.h"

#include <QtCore/QCache>
#include <QtCore/QMutex>
#include <QtCore/QResource>
#include <QtGui/QPainter>
#include <QtQuick/QQuickImageProvider>
#include <cstring>

namespace shell {
namespace {

constexpr int RoomInKilobytes = 96 * 1024;
const QString Door = QStringLiteral("pictures"), DoorOfUnkept = QStringLiteral("passing");
const QString Packed = QStringLiteral(":/pictures/");

struct Kept {
  QImage Image;
  QSize Original;
};

// As art/ has packed it: width, height and format, then the rows.
QImage Unpack(const QString& name) {
  const QResource packed(Packed + name);
  if (!packed.isValid()) return {};
  auto* bytes = new QByteArray(packed.uncompressedData());
  qint32 head[4];
  std::memcpy(head, bytes->constData(), sizeof head);
  return {reinterpret_cast<const uchar*>(bytes->constData()) + sizeof head,
          head[0],
          head[1],
          head[0] * 4,
          QImage::Format(head[2]),
          [](void* kept) { delete static_cast<QByteArray*>(kept); },
          bytes};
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
  QImage image = Unpack(name);
  if (image.isNull()) return {};
  const QSize original = image.size();
  const QSize scaled = original.scaled(wanted.width() > 0 ? wanted.width() : INT_MAX,
                                       wanted.height() > 0 ? wanted.height() : INT_MAX, Qt::KeepAspectRatio);
  if (scaled.width() < original.width()) image = image.scaled(scaled, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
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
  explicit Provider(bool keeps) : QQuickImageProvider(Image), m_keeps(keeps) {}

  QImage requestImage(const QString& id, QSize* original, const QSize& wanted) override {
    const QString tint = id.section(u'*', 1);
    const Kept picture = (m_keeps ? Keep : Load)(id.section(u'*', 0, 0), wanted,
                                                 tint.isEmpty() ? QColor(Qt::white) : QColor(u'#' + tint));
    *original = picture.Original;
    return picture.Image;
  }

 private:
  const bool m_keeps;
};

}  // namespace

Pictures* Pictures::create(QQmlEngine* qml, QJSEngine*) {
  qml->addImageProvider(Door, new Provider(true));
  qml->addImageProvider(DoorOfUnkept, new Provider(false));
  return new Pictures(qml);
}

QUrl Pictures::named(const QString& name, const QColor& tint, bool isKept) const {
  if (name.isEmpty()) return {};
  const QString tinted = tint == QColor(Qt::white) ? QString() : u'*' + tint.name().mid(1);
  return QUrl(QStringLiteral("image://%1/%2%3").arg(isKept ? Door : DoorOfUnkept, name, tinted));
}

bool Pictures::Knows(const QString& name) { return QResource(Packed + name).isValid(); }

QImage Pictures::Read(const QString& name, QSize wanted, const QColor& tint) {
  return name.isEmpty() ? QImage() : Keep(name, wanted, tint).Image;
}

}  // namespace shell
