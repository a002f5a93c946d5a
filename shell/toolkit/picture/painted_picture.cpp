#include "shell/toolkit/picture/painted_picture.h"

#include <QtGui/QPainter>
#include <QtGui/QPainterPath>

#include "shell/ui/pictures.h"

namespace shell {

void PaintedPicture::paint(QPainter* painter) {
  const QSizeF whole(Pixels().width() / m_part.width(), Pixels().height() / m_part.height());
  const auto read = [&](const QString& name) { return Pictures::Read(name, whole.toSize(), m_tint); };
  const QImage first = m_image.isNull() ? read(m_name) : m_image;
  const double delta = m_second.isEmpty() ? 0 : std::clamp(m_delta, 0.0, 1.0);
  if (delta < 1) Draw(*painter, first, 1 - delta);
  if (delta <= 0) return;
  painter->setCompositionMode(QPainter::CompositionMode_Plus);
  Draw(*painter, read(m_second), delta);
}

void PaintedPicture::Draw(QPainter& painter, const QImage& image, qreal opacity) const {
  const QRectF shown(m_part.x() * image.width(), m_part.y() * image.height(), m_part.width() * image.width(),
                     m_part.height() * image.height());
  if (shown.isEmpty()) return;
  const QSizeF fitted = shown.size().scaled(size(), m_isCropped ? Qt::KeepAspectRatioByExpanding : Qt::KeepAspectRatio);
  const QRectF place(QPointF(width() - fitted.width(), height() - fitted.height()) / 2, fitted);

  // A photo is larger than its place: only a real reduction keeps it fine.
  const double pixels = Pixels().width() / std::max(1.0, width());
  const QSize target = (place.size() * pixels).toSize();
  QImage part = m_part == QRectF(0, 0, 1, 1) ? image : image.copy(shown.toAlignedRect());
  if (target.width() < part.width()) part = part.scaled(target, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);

  QBrush brush(part);
  brush.setTransform(QTransform::fromTranslate(place.x(), place.y())
                         .scale(place.width() / part.width(), place.height() / part.height()));
  painter.setRenderHint(QPainter::SmoothPixmapTransform);
  painter.setOpacity(opacity);
  painter.fillPath(Shape(place & boundingRect()), brush);
}

QPainterPath PaintedPicture::Shape(const QRectF& place) const {
  QPainterPath shape;
  shape.addRoundedRect(place, m_radius, m_radius);
  const double value = std::clamp(m_value, 0.0, 1.0);
  if (value >= 1) return shape;
  const double reach = place.width() + place.height();  // beyond every corner
  const QRectF around(place.center() - QPointF(reach, reach), QSizeF(2 * reach, 2 * reach));
  QPainterPath slice(place.center());
  slice.arcTo(around, 90, -360 * value);
  return shape & slice;
}

}  // namespace shell
