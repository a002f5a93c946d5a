/*
 * Trims pictures to the pixels that show something and paints them over one another on one canvas.
 * A PictureLayer remembers where its trimmed part lay, and Stacked uses that to put it back. The
 * first layer with a size fixes the canvas, and later layers of another size are scaled to it.
 */
#include "engine/stacked.h"

#include <QtGui/QPainter>
#include <algorithm>

namespace engine {
namespace {

QRect SeenIn(const QImage& picture) {
  // These starting values make an invalid rectangle if no pixel is seen, which the constructor
  // relies on.
  int left = picture.width(), right = -1, top = -1, bottom = -1;
  for (int y = 0; y < picture.height(); ++y) {
    const auto* line = reinterpret_cast<const QRgb*>(picture.constScanLine(y));
    const auto* end = line + picture.width();
    const auto isSeen = [](QRgb pixel) { return pixel != 0; };
    const auto* first = std::find_if(line, end, isSeen);
    if (first == end) continue;
    left = std::min(left, int(first - line));
    while (end > line && end[-1] == 0) --end;
    right = std::max(right, int(end - line) - 1);
    if (top < 0) top = y;
    bottom = y;
  }
  return {QPoint(left, top), QPoint(right, bottom)};
}

}  // namespace

PictureLayer::PictureLayer(const QImage& whole) : Whole(whole.size()) {
  if (whole.isNull()) return;
  // Premultiplied, a fully transparent pixel is 0 whatever its colour was, so SeenIn can compare
  // with 0.
  const QImage picture = whole.convertToFormat(QImage::Format_ARGB32_Premultiplied);
  const QRect seen = SeenIn(picture);
  if (!seen.isValid()) return;
  Picture = picture.copy(seen);
  At = seen.topLeft();
}

QRectF PictureLayer::Extent() const {
  if (Picture.isNull()) return {};
  const double width = Whole.width(), height = Whole.height();
  return {At.x() / width, At.y() / height, Picture.width() / width, Picture.height() / height};
}

void Stacked::Add(const PictureLayer& layer, const QColor& tint) {
  if (layer.Whole.isEmpty()) return;
  if (m_picture.isNull()) {
    m_whole = layer.Whole;
    const QSizeF part(m_part.width() * m_whole.width(), m_part.height() * m_whole.height());
    m_picture = QImage(part.toSize(), QImage::Format_ARGB32_Premultiplied);
    m_picture.fill(Qt::transparent);
  }
  // Only now, so that a layer with a size but nothing to see still fixes the canvas.
  if (layer.Picture.isNull()) return;
  QImage picture = layer.Picture;
  if (tint.isValid()) {
    QPainter painter(&picture);
    painter.setCompositionMode(QPainter::CompositionMode_Multiply);
    painter.fillRect(picture.rect(), tint);
    // Multiplying also filled the transparent pixels with the tint; the original's alpha cuts the
    // shape out again.
    painter.setCompositionMode(QPainter::CompositionMode_DestinationIn);
    painter.drawImage(0, 0, layer.Picture);
  }
  const QRectF extent = layer.Extent();
  // From shares of the whole to pixels of the canvas: 0.25 in a part that begins at -0.5 of 40
  // pixels lands at 30.
  const QPointF at((extent.x() - m_part.x()) * m_whole.width(), (extent.y() - m_part.y()) * m_whole.height());
  QPainter painter(&m_picture);
  if (QSizeF(layer.Whole) == m_whole) {
    painter.drawImage(at.toPoint(), picture);
  } else {
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    painter.drawImage(QRectF(at, QSizeF(extent.width() * m_whole.width(), extent.height() * m_whole.height())),
                      picture);
  }
}

}  // namespace engine
