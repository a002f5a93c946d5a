#include "engine/focus.h"

#include <QtQuick/QQuickWindow>
#include <algorithm>
#include <cmath>

#include "engine/key_fence.h"
#include "engine/tween.h"

namespace engine {
namespace {

constexpr double SecondsToScroll = 0.2;
constexpr double Margin = 48;  // of what has scrolled into view

QPointF WayOf(int key) {
  switch (key) {
    case Qt::Key_Left:
      return {-1, 0};
    case Qt::Key_Right:
      return {1, 0};
    case Qt::Key_Up:
      return {0, -1};
    case Qt::Key_Down:
      return {0, 1};
    default:
      return {};
  }
}

QRectF InWindow(const QQuickItem& item) { return item.mapRectToScene(item.boundingRect()); }

// How far it is from one to the other that way, and the farther, the more it lies beside it; below 0 if it does not.
double Distance(const QRectF& from, const QRectF& to, QPointF way) {
  const QPointF apart = to.center() - from.center();
  const double ahead = QPointF::dotProduct(apart, way);
  const double aside = std::abs(apart.x() * way.y()) + std::abs(apart.y() * way.x());
  return ahead > 1 && ahead >= aside / 2 ? ahead + 2 * aside : -1;
}

}  // namespace

Focus::Focus(QQuickWindow& window) : m_window(window) {
  connect(&window, &QQuickWindow::activeFocusItemChanged, this, [this] { BringIntoView(m_window.activeFocusItem()); });
}

bool Focus::Go(int key) {
  const QPointF way = WayOf(key);
  auto* const from = m_window.activeFocusItem();
  if (way.isNull() || !from) return false;
  const auto& fences = App::Current().Get<KeyFences>();
  if (!from->activeFocusOnTab()) {  // nothing was reached yet
    auto* first = from->nextItemInFocusChain();
    if (first && fences.LetReach(*first)) first->forceActiveFocus(Qt::TabFocusReason);
    return true;
  }
  QQuickItem* nearest = nullptr;
  double least = 0;
  for (auto* item = from->nextItemInFocusChain(); item && item != from; item = item->nextItemInFocusChain()) {
    const double distance = Distance(InWindow(*from), InWindow(*item), way);
    if (distance < 0 || (nearest && distance >= least) || !fences.LetReach(*item)) continue;
    nearest = item;
    least = distance;
  }
  if (nearest) nearest->forceActiveFocus(Qt::TabFocusReason);
  return nearest;
}

void Focus::BringIntoView(QQuickItem* item) {
  if (!item || !item->activeFocusOnTab()) return;
  for (auto* around = item->parentItem(); around; around = around->parentItem()) {
    if (!around->inherits("QQuickFlickable")) continue;
    const QRectF place = item->mapRectToItem(around, item->boundingRect());
    const auto scroll = [&](const char* property, const char* length, double start, double end, double room) {
      const double before = around->property(property).toDouble();
      const double most = std::max(0., around->property(length).toDouble() - room);
      double after = before;
      if (end > room - Margin) after = before + end - room + Margin;
      if (start < Margin) after = before + start - Margin;
      after = std::clamp(after, 0., most);
      if (std::abs(after - before) < 1) return;
      Tween(SecondsToScroll, before, after, [view = QPointer(around), property](double now) {
        if (view) view->setProperty(property, now);
      }).Start(this);
    };
    scroll("contentX", "contentWidth", place.left(), place.right(), around->width());
    scroll("contentY", "contentHeight", place.top(), place.bottom(), around->height());
  }
}

}  // namespace engine
