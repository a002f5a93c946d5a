#include "engine/anchored_rect.h"

#include <QtQuick/QQuickItem>
#include <QtQuick/QQuickWindow>

namespace engine {
namespace {

QPointF Scaled(QPointF a, QPointF b) { return {a.x() * b.x(), a.y() * b.y()}; }

}  // namespace

QPointF AnchoredRect::OffsetMin() const { return AnchoredPosition - Scaled(SizeDelta, Pivot); }
QPointF AnchoredRect::OffsetMax() const { return OffsetMin() + SizeDelta; }

void AnchoredRect::SetOffsets(QPointF min, QPointF max) {
  SizeDelta = max - min;
  AnchoredPosition = min + Scaled(SizeDelta, Pivot);
}

QRectF AnchoredRect::In(QSizeF parent) const {
  const QPointF size(parent.width(), parent.height());
  return {Scaled(size, AnchorMin) + OffsetMin(), Scaled(size, AnchorMax) + OffsetMax()};
}

QRectF Flipped(const QRectF& rect, double parentHeight) {
  return {rect.x(), parentHeight - rect.y() - rect.height(), rect.width(), rect.height()};
}

std::array<QPointF, 4> ScreenCorners(const QQuickItem& item) {
  const double ratio = item.window() ? item.window()->effectiveDevicePixelRatio() : 1;
  const double height = item.window() ? item.window()->height() : 0;
  const auto corner = [&](double x, double y) {
    const QPointF at = item.mapToScene({x, y});
    return QPointF(at.x(), height - at.y()) * ratio;
  };
  return {corner(0, item.height()), corner(0, 0), corner(item.width(), 0), corner(item.width(), item.height())};
}

}  // namespace engine
