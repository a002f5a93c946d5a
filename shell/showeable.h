#pragma once
#include <QtCore/QEasingCurve>
#include <QtCore/QPointer>
#include <QtCore/QVariant>
#include <QtQuick/QQuickItem>
#include <functional>
#include <optional>

#include "engine/app.h"
#include "engine/routine.h"

namespace shell {

// The panel of a screen on its way in and out: it grows out of a point while what lies behind darkens, and shrinks
// back. It moves itself, so place it by width and height, not by anchors.
class Showeable : public QQuickItem, public engine::Piece {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QQuickItem* background READ Background WRITE SetBackground)
  // Where it comes from and goes back to, in its parent's units; its own centre if there is none.
  Q_PROPERTY(QVariant spawnPoint MEMBER m_spawnPoint)
  Q_PROPERTY(int msIn MEMBER m_msIn)
  Q_PROPERTY(int msOut MEMBER m_msOut)
  Q_PROPERTY(QEasingCurve easingIn MEMBER m_easingIn)
  Q_PROPERTY(QEasingCurve easingOut MEMBER m_easingOut)

 public:
  explicit Showeable(QQuickItem* parent = nullptr);
  ~Showeable() override { EndLife(); }

  void Show(bool isShown);
  // While it is not, nothing in the panel can be pressed, though the buttons keep their look.
  void SetTouchable(bool isTouchable);
  bool IsTouchable() const { return m_isTouchable; }
  // Runs each time that the panel has come to rest.
  void ShowFinishedAction(std::function<void()> action) { m_finished = std::move(action); }

 private:
  QQuickItem* Background() const { return m_background; }
  void SetBackground(QQuickItem* background);
  bool childMouseEventFilter(QQuickItem*, QEvent*) override { return !m_isTouchable; }
  engine::Routine Move(bool isShown);

  QPointer<QQuickItem> m_background;
  QVariant m_spawnPoint;
  int m_msIn = 220;
  int m_msOut = 140;
  QEasingCurve m_easingIn = QEasingCurve::OutBack;
  QEasingCurve m_easingOut = QEasingCurve::InCubic;
  std::optional<engine::Routine> m_moving;
  std::function<void()> m_finished;
  bool m_isTouchable = true;
};

}  // namespace shell
