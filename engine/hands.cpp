#include "engine/hands.h"

#include <QtGui/QGuiApplication>
#include <QtGui/QStyleHints>
#include <QtGui/QTouchEvent>
#include <QtQuick/QQuickWindow>

#include "engine/control.h"
#include "engine/key_fence.h"
#include "engine/loop.h"
#include "engine/pointer.h"
#include "engine/scene.h"

namespace engine {
namespace {

constexpr const char* HandsOfWindow = "hands";
constexpr double SamePlace = 60;  // units that a finger may wander between two taps

// The panel or scene that would take a press there.
QQuickItem* ScreenAt(QPointF point) {
  QQuickItem* item = Pointer::ItemAt(point);
  while (item && !qobject_cast<KeyFence*>(item) && !qobject_cast<Scene*>(item)) item = item->parentItem();
  return item;
}

// The button, choice or field that would take it.
QQuickItem* ControlAt(QPointF point) {
  QQuickItem* item = Pointer::ItemAt(point);
  while (item && !qobject_cast<Control*>(item)) item = item->parentItem();
  return item;
}

}  // namespace

Hands::Hands(QQuickWindow& window) : m_window(window) {
  window.setProperty(HandsOfWindow, QVariant::fromValue<QObject*>(this));
  SeeFirst(window);
}

void Hands::SeeFirst(QQuickWindow& window) {
  window.installEventFilter(window.property(HandsOfWindow).value<QObject*>());
}

bool Hands::eventFilter(QObject*, QEvent* event) {
  switch (event->type()) {
    case QEvent::MouseButtonPress:
    case QEvent::TouchBegin: {
      Loop::Current().Stir();
      const auto& press = static_cast<const QPointerEvent&>(*event);
      if (!press.points().isEmpty()) m_isDropping = IsStray(press.points().first().position(), press.timestamp());
      break;
    }
    case QEvent::MouseButtonDblClick:  // follows its own press
    case QEvent::TouchUpdate:
      Loop::Current().Stir();
      break;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
      if (!std::exchange(m_isDropping, false)) return false;
      event->accept();
      return true;
    case QEvent::MouseMove:
    case QEvent::Wheel:
    case QEvent::KeyPress:
      Loop::Current().Stir();
      return false;
    default:
      return false;
  }
  if (m_isDropping) event->accept();
  return m_isDropping;
}

bool Hands::IsStray(QPointF inWindow, quint64 timestamp) {
  const QPointF at = m_window.contentItem()->childItems().at(0)->mapFromScene(inWindow);
  // By the system's own clock: while a screen is being made, events wait.
  const double now = timestamp ? double(timestamp) / 1000 : Loop::Current().RealTime();
  const double longest = QGuiApplication::styleHints()->mouseDoubleClickInterval() / 1000.;
  const bool isSecond = now - m_pressed < longest && QLineF(at, m_at).length() < SamePlace;
  auto* screen = ScreenAt(at);
  auto* control = ControlAt(at);
  const QString words = control ? control->objectName() + control->property("text").toString() : QString();
  // A neighbour may be meant; what has come to the first one's place is not.
  const bool hasCome = control && control == ControlAt(m_at) && (control != m_control || words != m_words);
  if (isSecond && (screen != m_screen || hasCome)) return true;
  m_at = at;
  m_pressed = now;
  m_screen = screen;
  m_control = control;
  m_words = words;
  return false;
}

}  // namespace engine
