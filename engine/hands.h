#pragma once
#include <QtCore/QObject>
#include <QtCore/QPointF>
#include <QtCore/QPointer>
#include <QtCore/QString>

class QPointerEvent;
class QQuickItem;
class QQuickWindow;

namespace engine {

// Sees what the player's hands do before any item does. It keeps the loop awake, and drops the other touches of a
// double or triple one whose first has brought something else there, be it a screen, a button or a button's other
// words: they were never meant for what lies there now. A control that `isOnce` takes only the first of them. An
// impatient finger comes later, perhaps several times, and doesn't mean another button either.
class Hands : public QObject {
 public:
  explicit Hands(QQuickWindow& window);

  // Whoever watches the window's events from now on asks for this again, since the last to come sees them first.
  static void SeeFirst(QQuickWindow& window);

  // A screen that a touch has asked for comes in the next frame, which may be long in coming.
  void AwaitScreen(bool isComing) { m_isScreenComing = isComing; }

 private:
  bool eventFilter(QObject* target, QEvent* event) override;
  bool IsStray(QPointF inWindow, quint64 timestamp);
  void ForgetSwipe(const QPointerEvent& end);
  QPointF InWorld(QPointF inWindow) const;
  bool HasOnlyMoved() const;

  // What lay there at a press.
  struct Aim {
    QPointer<QQuickItem> Screen, Control;
    QString Says;  // what the control is, but not how much: a sum may change with each press

    static Aim At(QPointF point);
    bool IsSameControl(const Aim& later) const;
  };

  QQuickWindow& m_window;
  QPointF m_at;
  Aim m_aim;
  static constexpr double Never = -1000;
  double m_meant = Never, m_pressed = Never;  // in seconds: the last press that was not dropped, and the last one
  QString m_met;                              // what the last one found there, be it dropped or not,
  double m_firstMet = Never;                  // and since which press
  bool m_isDropping = false;                  // until the button or finger is up
  bool m_isScreenComing = false;
};

}  // namespace engine
