#include "portal/rewards/wheel/wheel_face.h"

#include <QtGui/QPainter>
#include <QtGui/QPainterPath>

namespace portal {
namespace {

constexpr qreal TextAt = 0.76;     // of the radius, where the prizes stand
constexpr qreal TextWidth = 0.82;  // of the slice there
constexpr qreal LargestText = 0.15, SmallestText = 0.05;
constexpr qreal Veil = 0.6;  // over the slices that have not won

// A slice around the top.
QPainterPath SlicePath(qreal radius, qreal degrees) {
  const QRectF circle(-radius, -radius, 2 * radius, 2 * radius);
  QPainterPath path;
  path.arcMoveTo(circle, 90 + degrees / 2);
  path.arcTo(circle, 90 + degrees / 2, -degrees);
  path.lineTo(0, 0);
  path.closeSubpath();
  return path;
}

}  // namespace

WheelFace::WheelFace(QQuickItem* parent) : Painted(parent) {
  connect(this, &WheelFace::faceChanged, this, [this] {
    m_face = {};
    update();
  });
}

void WheelFace::paint(QPainter* painter) {
  const QSize pixels = painter->deviceTransform().mapRect(boundingRect()).size().toSize();
  if (m_face.size() != pixels) m_face = Drawn(pixels);
  const QPointF center = boundingRect().center();
  painter->setRenderHints(QPainter::Antialiasing | QPainter::SmoothPixmapTransform);
  painter->translate(center);
  painter->rotate(m_turn);
  painter->drawImage(QRectF(-center, boundingRect().size()), m_face);
  if (m_lit < 0) return;
  painter->setPen(Qt::NoPen);
  painter->setBrush(QColor::fromRgbF(0.03f, 0.06f, 0.15f, float(Veil)));
  painter->rotate(Step() * m_lit + 180);
  painter->drawPath(SlicePath(width() / 2 - 1, 360 - Step()));
}

QImage WheelFace::Drawn(const QSize& pixels) const {
  QImage face(pixels, QImage::Format_ARGB32_Premultiplied);
  face.fill(Qt::transparent);
  QPainter painter(&face);
  painter.setRenderHint(QPainter::Antialiasing);
  painter.translate(pixels.width() / 2.0, pixels.height() / 2.0);
  const qreal radius = std::min(pixels.width(), pixels.height()) / 2.0 - 1;
  for (int i = 0; i < m_prizes.size(); ++i) {
    painter.save();
    painter.rotate(Step() * i);
    DrawSlice(painter, i, radius);
    DrawPrize(painter, i, radius);
    painter.restore();
  }
  return face;
}

void WheelFace::DrawSlice(QPainter& painter, int slice, qreal radius) const {
  const auto* surface = SurfaceOf(slice);
  if (!surface) return;
  QRadialGradient light(QPointF(), radius);
  light.setColorAt(0.25, surface->Dark);
  light.setColorAt(0.95, surface->Light);
  painter.setPen(QPen(m_rim, radius * 0.012));
  painter.setBrush(light);
  painter.drawPath(SlicePath(radius, Step()));
}

void WheelFace::DrawPrize(QPainter& painter, int slice, qreal radius) const {
  const auto* surface = SurfaceOf(slice);
  if (!surface) return;
  const qreal room = 2 * radius * TextAt * std::sin(qDegreesToRadians(std::min(Step(), 120.0) / 2)) * TextWidth;
  QFont font(m_font);
  font.setPixelSize(100);
  const qreal natural = QFontMetricsF(font).horizontalAdvance(m_prizes[slice]);
  const qreal size = std::clamp(100 * room / std::max(1.0, natural), radius * SmallestText, radius * LargestText);
  font.setPixelSize(std::max(1, int(size)));
  painter.setFont(font);
  const QRectF place(-radius, -radius * TextAt - size, 2 * radius, 2 * size);
  painter.setPen(QColor::fromRgbF(0.04f, 0.09f, 0.22f, surface == m_gold ? 0.0f : 0.4f));
  painter.drawText(place.translated(0, size * 0.07), Qt::AlignCenter, m_prizes[slice]);
  painter.setPen(surface->Text);
  painter.drawText(place, Qt::AlignCenter, m_prizes[slice]);
}

const shell::Surface* WheelFace::SurfaceOf(int slice) const {
  if (slice == m_best && m_gold) return m_gold;
  if (m_surfaces.isEmpty()) return nullptr;
  // The last slice is the first one's neighbour.
  const bool isClash = slice > 0 && slice == m_prizes.size() - 1 && slice % m_surfaces.size() == 0;
  return m_surfaces[(slice + isClash) % m_surfaces.size()].value<shell::Surface*>();
}

}  // namespace portal
