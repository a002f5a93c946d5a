#include "shell/ui/pictures.h"

#include <QtCore/QCache>
#include <QtCore/QHash>
#include <QtCore/QMutex>
#include <QtCore/QResource>
#include <QtCore/QThreadPool>
#include <QtGui/QPainter>
#include <QtQuick/QQuickImageProvider>
#include <QtQuick/QQuickWindow>
#include <atomic>
#include <cstring>
#include <memory>
#include <mutex>

namespace shell {
namespace {

constexpr int RoomInKilobytes = 96 * 1024;
const QString Door = QStringLiteral("pictures"), DoorOfUnkept = QStringLiteral("passing");
const QString Packed = QStringLiteral(":/pictures/");

// As art/ has packed it: width, height, format and a row's bytes, then the rows.
QImage Unpack(const QString& name) {
  const QResource packed(Packed + name);
  if (!packed.isValid()) return {};
  auto* bytes = new QByteArray(packed.uncompressedData());
  qint32 head[4];
  std::memcpy(head, bytes->constData(), sizeof head);
  return {reinterpret_cast<const uchar*>(bytes->constData()) + sizeof head,
          head[0],
          head[1],
          head[3],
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

// How large each picture is in the archive.
const QHash<QString, QSize>& Sizes() {
  static const QHash<QString, QSize> sizes = [] {
    QHash<QString, QSize> read;
    const QResource packed(QStringLiteral(":/picture-sizes"));
    for (const auto& line : packed.uncompressedData().split('\n'))
      if (const auto parts = line.split(' '); parts.size() == 3)
        read[QString::fromUtf8(parts[0])] = {parts[1].toInt(), parts[2].toInt()};
    return read;
  }();
  return sizes;
}

// One that somebody asked for. Its size is known at once; its pixels are there for whoever needs them first.
class Asked {
 public:
  Asked(const QString& name, const QSize& wanted, const QColor& tint)
      : m_name(name), m_tint(tint), m_size(Sizes().value(name)) {
    const QSize fitted = m_size.scaled(wanted.width() > 0 ? wanted.width() : INT_MAX,
                                       wanted.height() > 0 ? wanted.height() : INT_MAX, Qt::KeepAspectRatio);
    if (fitted.width() < m_size.width()) m_size = fitted;
  }

  QSize Size() const { return m_size; }
  const QImage& Image() {
    std::call_once(m_isRead, [this] {
      m_image = Unpack(m_name);
      if (m_image.size() != m_size) m_image = m_image.scaled(m_size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
      if (m_tint != QColor(Qt::white)) Tint(m_image, m_tint);
      m_isThere = true;
    });
    return m_image;
  }
  bool IsThere() const { return m_isThere; }

 private:
  const QString m_name;
  const QColor m_tint;
  QSize m_size;
  std::once_flag m_isRead;
  std::atomic<bool> m_isThere = false;
  QImage m_image;
};

// What is packed never changes, hence what was read of it belongs to the process.
struct KeptPictures {
  QMutex Mutex;
  QCache<QString, std::shared_ptr<Asked>> All{RoomInKilobytes};
};
KeptPictures& Kept() {
  static KeptPictures kept;
  return kept;
}

// Null if there is no such picture.
std::shared_ptr<Asked> Ask(const QString& name, const QSize& wanted, const QColor& tint) {
  if (!Sizes().contains(name)) return nullptr;
  const QString key = QStringLiteral("%1 %2 %3 %4").arg(name).arg(wanted.width()).arg(wanted.height()).arg(tint.rgb());
  auto& kept = Kept();
  const QMutexLocker lock(&kept.Mutex);
  if (const auto* found = kept.All.object(key)) return *found;
  const auto picture = std::make_shared<Asked>(name, wanted, tint);
  kept.All.insert(key, new std::shared_ptr(picture), 1 + picture->Size().width() * picture->Size().height() / 256);
  return picture;
}

// Reads the picture beside the main thread, while the screen around it is still being made. Whoever draws it waits.
class Arriving : public QQuickTextureFactory {
 public:
  explicit Arriving(std::shared_ptr<Asked> picture) : m_picture(std::move(picture)) {
    QThreadPool::globalInstance()->start([picture = m_picture] { picture->Image(); });
  }
  QSGTexture* createTexture(QQuickWindow* window) const override {
    return window->createTextureFromImage(m_picture->Image(), QQuickWindow::TextureCanUseAtlas);
  }
  QSize textureSize() const override { return m_picture->Size(); }
  int textureByteCount() const override { return 4 * textureSize().width() * textureSize().height(); }
  // Qt asks each picture at once for its colour space, for which nobody should wait: ours have none.
  QImage image() const override { return m_picture->IsThere() ? m_picture->Image() : QImage(); }

 private:
  const std::shared_ptr<Asked> m_picture;
};

class Provider : public QQuickImageProvider {
 public:
  explicit Provider(bool keeps) : QQuickImageProvider(Texture), m_keeps(keeps) {}

  QQuickTextureFactory* requestTexture(const QString& id, QSize* original, const QSize& wanted) override {
    const QString name = id.section(u'*', 0, 0), code = id.section(u'*', 1);
    if (!Sizes().contains(name)) return nullptr;
    const QColor tint = code.isEmpty() ? QColor(Qt::white) : QColor(u'#' + code);
    *original = Sizes().value(name);
    return new Arriving(m_keeps ? Ask(name, wanted, tint) : std::make_shared<Asked>(name, wanted, tint));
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

bool Pictures::Knows(const QString& name) { return Sizes().contains(name); }

void Pictures::Forget() {
  const QMutexLocker lock(&Kept().Mutex);
  Kept().All.clear();
}

QImage Pictures::Read(const QString& name, QSize wanted, const QColor& tint) {
  const auto picture = Ask(name, wanted, tint);
  return picture ? picture->Image() : QImage();
}

}  // namespace shell
