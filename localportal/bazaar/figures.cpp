/*
 * Draws figures as far as the waist and supplies the single pictures they are made of, keeping the
 * results of both in memory. A picture that is missing for a face gives way to the plain one.
 */
#include "localportal/bazaar/figures.h"

#include <QtCore/QBuffer>
#include <QtCore/QFile>

#include "engine/stacked.h"

namespace localportal {

QImage DrawBust(const std::vector<rules::outfit::Picture>& pictures, const QString& folder) {
  constexpr int Size = 460;  // pixels
  engine::Stacked bust({0, 0, 1, 0.5});
  for (const auto& picture : pictures) {
    if (picture.IsHidden) continue;
    const auto read = [&](const std::string& name) {
      return QImage(folder + QStringLiteral("/") + QString::fromStdString(name) + QStringLiteral(".png"));
    };
    QImage layer = read(picture.Name);
    if (layer.isNull()) layer = read(rules::outfit::PlainName(picture.Name));  // it is the same for this face
    if (layer.isNull()) qWarning("There is no picture %s", picture.Name.c_str());
    bust.Add(engine::PictureLayer(layer),
             picture.Colour.empty() ? QColor() : QColor(QStringLiteral("#") + QString::fromStdString(picture.Colour)));
  }
  // The pictures are twice as high as wide, so their upper half is square and isn't distorted
  // here.
  return bust.Picture().scaled(Size, Size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

QImage Busts::Of(const std::vector<rules::outfit::Picture>& pictures) {
  constexpr size_t Most = 60;
  std::string key;
  // Colour and hiding are in the key because either changes the drawing.
  for (const auto& picture : pictures) key += picture.Name + picture.Colour + (picture.IsHidden ? "- " : " ");
  const std::lock_guard lock(m_lock);
  if (const auto drawn = m_drawn.find(key); drawn != m_drawn.end()) return drawn->second;
  // All are dropped at once when the 61st would come; those in use are simply drawn again.
  if (m_drawn.size() >= Most) m_drawn.clear();
  return m_drawn[key] = DrawBust(pictures);
}

std::string FigureFiles::Get(const std::string& name, int percent) {
  const std::string key = name + "/" + std::to_string(percent);
  {
    const std::lock_guard lock(m_lock);
    if (const auto made = m_files.find(key); made != m_files.end()) return made->second;
  }
  // The lock is let go while the file is read and scaled, so others needn't wait. Two threads may
  // then make the same file, and the later one stores equal bytes.
  const auto path = [](const std::string& known) {
    return QStringLiteral(":/figures/%1.png").arg(QString::fromStdString(known));
  };
  QFile file(QFile::exists(path(name)) ? path(name) : path(rules::outfit::PlainName(name)));
  if (!file.open(QIODevice::ReadOnly)) return {};
  QByteArray bytes = file.readAll();
  if (percent < 100) {
    constexpr int Quick = 85;  // to write; it makes the file a little larger
    const QImage whole = QImage::fromData(bytes);
    bytes.clear();
    QBuffer buffer(&bytes);
    buffer.open(QIODevice::WriteOnly);
    whole.scaled(whole.size() * percent / 100, Qt::IgnoreAspectRatio, Qt::SmoothTransformation)
        .save(&buffer, "PNG", Quick);
  }
  const std::lock_guard lock(m_lock);
  return m_files[key] = bytes.toStdString();
}

}  // namespace localportal
