#include "engine/pointer.h"

#include <QtGui/QMouseEvent>
#include <QtGui/QTouchEvent>

#include "engine/hands.h"
#include "engine/scenes.h"

namespace engine {
namespace {

QQuickItem& World() { return *App::Current().Get<Scenes>().Window().contentItem()->childItems().at(0); }

QQuickItem* TopmostIn(QQuickItem& item, QPointF point) {
  if (!item.isVisible() || !item.isEnabled() || item.opacity() == 0) return nullptr;
  const bool isInside = item.contains(point);
  if (item.clip() && !isInside) return nullptr;
  auto children = item.childItems();
  std::stable_sort(children.begin(), children.end(), [](auto* a, auto* b) { return a->z() < b->z(); });
  for (auto child = children.rbegin(); child != children.rend(); ++child)
    if (auto* found = TopmostIn(**child, item.mapToItem(*child, point))) return found;
  return isInside && item.acceptedMouseButtons() != Qt::NoButton ? &item : nullptr;
}

}  // namespace

Pointer::Pointer() {
  auto& window = Get<Scenes>().Window();
  window.installEventFilter(this);
  Hands::SeeFirst(window);
}

Pointer::~Pointer() { EndLife(); }

QQuickItem* Pointer::ItemAt(QPointF point) { return TopmostIn(World(), point); }

bool Pointer::eventFilter(QObject*, QEvent* event) {
  switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::MouseMove:
    case QEvent::MouseButtonRelease:
      Follow(event->type(), static_cast<QMouseEvent*>(event)->position());
      break;
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: {
      const auto& touch = static_cast<const QTouchEvent&>(*event);
      const auto what = event->type() == QEvent::TouchBegin    ? QEvent::MouseButtonPress
                        : event->type() == QEvent::TouchUpdate ? QEvent::MouseMove
                                                               : QEvent::MouseButtonRelease;
      Follow(what, touch.points().isEmpty() ? World().mapToScene(m_at) : touch.points().first().position());
      break;
    }
    default:
      break;
  }
  return false;
}

void Pointer::Follow(QEvent::Type what, QPointF inWindow) {
  m_at = World().mapFromScene(inWindow);
  if (what == QEvent::MouseMove) {
    if (m_isDown) m_onMove(m_at);
    return;
  }
  // A touch that nobody took comes again as a mouse event.
  const bool isPress = what == QEvent::MouseButtonPress;
  if (std::exchange(m_isDown, isPress) == isPress) return;
  (isPress ? m_onPress : m_onRelease)(m_at);
}

}  // namespace engine
