#pragma once
#include <QtCore/QObject>
#include <QtCore/QPointF>
#include <QtCore/QPointer>
#include <QtCore/QString>

class QQuickItem;
class QQuickWindow;

namespace engine {

// Sees what the player's hands do before any item does. It keeps the loop awake, and drops the second half of a
// double-click whose first half has brought something else there, be it a screen, a button or a button's other words:
// it was never meant for what lies there now.
class Hands : public QObject {
 public:
  explicit Hands(QQuickWindow& window);

  // Whoever watches the window's events from now on asks for this again, since the last to come sees them first.
  static void SeeFirst(QQuickWindow& window);

 private:
  bool eventFilter(QObject* target, QEvent* event) override;
  // The press is a second one, and what would take it was not there, or lay below, at the first.
  bool IsStray(QPointF inWindow, quint64 timestamp);

  QQuickWindow& m_window;
  QPointF m_at;
  double m_pressed = -1000;  // in seconds
  QPointer<QQuickItem> m_screen, m_control;
  QString m_words;            // of that control
  bool m_isDropping = false;  // until the button or finger is up
};

}  // namespace engine
