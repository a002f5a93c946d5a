/*
 * Watches the events of the whole application and tells of keys and of fingers on the screen. The
 * filter returns false in every case, so the events go on to their targets.
 */
#include "diagnostics/tools/debug_keys.h"

#include <QtGui/QGuiApplication>

#include "engine/scenes.h"

namespace diagnostics {
namespace {

bool IsWriting() {
  const auto* item = engine::App::Current().Get<engine::Scenes>().Window().activeFocusItem();
  return item && item->flags().testFlag(QQuickItem::ItemAcceptsInputMethod);
}

}  // namespace

DebugKeys::DebugKeys() { QCoreApplication::instance()->installEventFilter(this); }

bool DebugKeys::eventFilter(QObject* target, QEvent* event) {
  // The filter sees an event at the window and again at the items in it; taking only the window's
  // counts it once.
  if (!target->isWindowType()) return false;
  switch (event->type()) {
    case QEvent::TouchBegin:
    case QEvent::TouchUpdate:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel: {
      const auto& points = static_cast<const QPointerEvent&>(*event).points();
      const int fingers = event->type() == QEvent::TouchCancel
                              ? 0
                              : int(std::count_if(points.begin(), points.end(), [](const QEventPoint& point) {
                                  return point.state() != QEventPoint::Released;
                                }));
      // Tells only of a rise: finger counts of 0, 1, 2, 1 tell of 1 and 2, and lifting a finger
      // tells nothing.
      if (std::exchange(m_fingers, fingers) < fingers) m_onFingers(fingers);
      break;
    }
    case QEvent::KeyPress:
    case QEvent::KeyRelease: {
      const auto& key = static_cast<const QKeyEvent&>(*event);
      if (key.isAutoRepeat()) break;
      const bool isPressed = event->type() == QEvent::KeyPress;
      isPressed ? void(m_held.insert(key.key())) : void(m_held.erase(key.key()));
      // m_held is kept up while somebody writes, too, but the signals stay silent then, so typed
      // letters start no debug action.
      if (!IsWriting()) isPressed ? m_onPress(key) : m_onRelease(key);
      break;
    }
    case QEvent::FocusOut:
      m_held.clear();  // nobody will tell of their release
      break;
    default:
      break;
  }
  return false;
}

}  // namespace diagnostics
