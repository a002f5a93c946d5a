#pragma once
#include <QtCore/QPointF>
#include <QtCore/QRectF>
#include <array>

class QQuickItem;

namespace engine {

// A rectangle that its parent's size moves and stretches: its edges hang on anchors, parts of the parent from 0 to
// 1. Here y goes up and a rectangle's origin is its lower left corner; Flipped turns it into what QML wants.
struct AnchoredRect {
  QPointF AnchorMin{0.5, 0.5};
  QPointF AnchorMax{0.5, 0.5};
  QPointF Pivot{0.5, 0.5};   // a point of its own, from 0 to 1
  QPointF AnchoredPosition;  // of the pivot, from the anchors
  QPointF SizeDelta;         // its size beyond that of the anchors

  // Its lower left and upper right corner, each from its anchor.
  QPointF OffsetMin() const;
  QPointF OffsetMax() const;
  void SetOffsets(QPointF min, QPointF max);

  QRectF In(QSizeF parent) const;
};

// From y up to QML's y down, and back: the same for both.
QRectF Flipped(const QRectF& rect, double parentHeight);

// An item's corners in the window's pixels, y up: lower left, upper left, upper right, lower right.
std::array<QPointF, 4> ScreenCorners(const QQuickItem& item);

}  // namespace engine
