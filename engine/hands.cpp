#include "engine/hands.h"

#include <QtCore/QRegularExpression>
#include <QtGui/QGuiApplication>
#include <QtGui/QStyleHints>
#include <QtGui/QTouchEvent>
#include <QtQuick/QQuickWindow>
#include <algorithm>

#include "engine/control.h"
#include "engine/key_fence.h"
#include "engine/loop.h"
#include "engine/pointer.h"
#include "engine/scene.h"

namespace engine {
namespace {

constexpr const char* HandsOfWindow = "hands";
constexpr double SamePlace = 60;    // units that a finger may wander between two taps
constexpr double Impatience = 0.8;  // seconds in which the next press is still meant for what the first one met

// In which a second press makes a double one, in milliseconds.
int LongestDouble() {
  static const int system = QGuiApplication::styleHints()->mouseDoubleClickInterval();
  return system;
}

// The nearest of these kinds that holds the item.
template <class... Kinds>
QQuickItem* Around(QQuickItem* item) {
  while (item && !(qobject_cast<Kinds*>(item) || ...)) item = item->parentItem();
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
      // Qt takes a finger's second tap from any button that doesn't ask for double ones, so it shall see none.
      QGuiApplication::styleHints()->setMouseDoubleClickInterval(event->type() == QEvent::TouchBegin ? 0
                                                                                                     : LongestDouble());
      break;
    }
    case QEvent::MouseButtonDblClick:  // follows its own press
    case QEvent::TouchUpdate:
      Loop::Current().Stir();
      break;
    case QEvent::MouseButtonRelease:
    case QEvent::TouchEnd:
    case QEvent::TouchCancel:
      if (!m_isDropping) ForgetSwipe(static_cast<const QPointerEvent&>(*event));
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

Hands::Aim Hands::Aim::At(QPointF point) {
  static const QRegularExpression sums(QStringLiteral("[-+]?\\d\\S*"));
  QQuickItem* item = Pointer::ItemAt(point);
  Aim aim{Around<KeyFence, Scene>(item), Around<engine::Control>(item), {}};
  if (const auto* control = aim.Control.get())
    aim.Says = QLatin1StringView(control->metaObject()->className()) + control->objectName() +
               control->property("text").toString().remove(sums).simplified();
  return aim;
}

// A list makes its rows anew whenever it changes.
bool Hands::Aim::IsSameControl(const Aim& later) const {
  return Says == later.Says && (!Control || !Control->window() || Control == later.Control);
}

QPointF Hands::InWorld(QPointF inWindow) const {
  return m_window.contentItem()->childItems().at(0)->mapFromScene(inWindow);
}

// It has pressed no button: what has scrolled to where it began can be meant at once.
void Hands::ForgetSwipe(const QPointerEvent& end) {
  if (!end.points().isEmpty() && QLineF(InWorld(end.points().first().position()), m_at).length() >= SamePlace)
    m_pressed = Never;
}

// What was pressed is still seen beside that place: a chosen card rises from under the finger.
bool Hands::HasOnlyMoved() const {
  const auto* control = m_aim.Control.get();
  if (!control) return false;
  const auto* world = m_window.contentItem()->childItems().at(0);
  const QPointF at = control->mapFromItem(world, m_at);
  const QPointF nearest = control->mapToItem(
      world, {std::clamp(at.x(), 1., control->width() - 1), std::clamp(at.y(), 1., control->height() - 1)});
  const Aim there = Aim::At(nearest);
  return QLineF(nearest, m_at).length() < SamePlace && there.Control == control && there.Says == m_aim.Says;
}

bool Hands::IsStray(QPointF inWindow, quint64 timestamp) {
  const QPointF at = InWorld(inWindow);
  // By the system's own clock: while a screen is being made, events wait.
  const double now = timestamp ? double(timestamp) / 1000 : Loop::Current().RealTime();
  const double longest = LongestDouble() / 1000.;
  const double sinceLast = now - std::exchange(m_pressed, now);
  const bool isQuick = sinceLast < longest && now - m_meant < 2 * longest;
  const Aim aim = Aim::At(at);
  if (std::exchange(m_met, aim.Says) != aim.Says) m_firstMet = now;
  // The same button with other words may be meant sooner, and what says the same on the next screen.
  const bool isKnown = aim.Says == m_aim.Says || (aim.Control && aim.Control == m_aim.Control);
  // Whoever presses on has seen by then what has come.
  const bool isImpatient = !isKnown && sinceLast < Impatience && now - m_firstMet < Impatience;
  const bool isAnother = (isQuick || isImpatient) && QLineF(at, m_at).length() < SamePlace;
  const bool isOnce = aim.Control && aim.Control->property("isOnce").toBool();
  if (isOnce && isQuick && (isAnother ? m_aim.IsSameControl(aim) : m_aim.Control == aim.Control)) return true;
  // A button that takes no press for a moment leaves nothing there, and means the same afterwards.
  const auto isOther = [this](const Aim& later) { return later.Control && !m_aim.IsSameControl(later); };
  if (isAnother) {
    if (m_isScreenComing || aim.Screen != m_aim.Screen) return true;
    // While the first one still lies in its place, a neighbour is meant.
    if (!m_aim.Says.isEmpty() && isOther(aim) && isOther(Aim::At(m_at)) && !HasOnlyMoved()) return true;
    // What has covered the button may close at any touch.
    if (!m_aim.Says.isEmpty() && !aim.Control && !Aim::At(m_at).Control) return true;
  }
  m_at = at;
  m_meant = now;
  if (aim.Control || !isAnother) m_aim = aim;
  return false;
}

}  // namespace engine
