#include "shell/ui/painted.h"

#include <cmath>

namespace shell {

Painted::Painted(QQuickItem* parent) : QQuickPaintedItem(parent) {
  setAntialiasing(true);
  connect(this, &Painted::changed, this, [this] {
    if (isVisible()) update();
  });
}

void Painted::itemChange(ItemChange change, const ItemChangeData& data) {
  QQuickPaintedItem::itemChange(change, data);
  if (change == ItemVisibleHasChanged && data.boolValue) update();
  if (change != ItemSceneChange) return;
  if (m_shownIn) disconnect(m_shownIn, nullptr, this, nullptr);
  m_shownIn = data.window;
  if (!m_shownIn) return;
  connect(m_shownIn, &QWindow::widthChanged, this, &Painted::FitToWindow);
  connect(m_shownIn, &QWindow::heightChanged, this, &Painted::FitToWindow);
  FitToWindow();
}

QSGNode* Painted::updatePaintNode(QSGNode* node, UpdatePaintNodeData* data) {
  return isVisible() ? QQuickPaintedItem::updatePaintNode(node, data) : node;
}

void Painted::geometryChange(const QRectF& now, const QRectF& before) {
  QQuickPaintedItem::geometryChange(now, before);
  if (now.size() != before.size()) FitToWindow();
}

void Painted::FitToWindow() {
  if (!m_shownIn) return;
  const QPointF unit = mapToScene({0, 1}) - mapToScene({0, 0});
  const double scale = std::hypot(unit.x(), unit.y()) * m_shownIn->effectiveDevicePixelRatio();
  // In steps, so that an item that grows or shrinks in passing keeps its texture.
  const double steps = std::clamp(std::ceil(scale * 2 - 0.01) / 2, 0.5, 4.0);
  setTextureSize((size() * steps).toSize());
}

}  // namespace shell
