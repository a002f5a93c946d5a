#pragma once
#include <QtCore/QObject>
#include <QtCore/QPointF>
#include <QtQuick/QQuickItem>
#include <functional>

#include "engine/app.h"
#include "engine/signal.h"

namespace engine {

// Every press and release of a finger or the mouse, wherever it falls and whoever handles it. For what follows the
// player's hand as a whole, such as closing a list by a touch beside it; a control hears of its own by itself.
// Points are in the units of scenes.
class Pointer : public QObject, public Service {
  Q_OBJECT

 public:
  Pointer();
  ~Pointer() override;

  void OnPress(Owner* owner, std::function<void(QPointF)> action) { m_onPress.Add(owner, std::move(action)); }
  void OnMove(Owner* owner, std::function<void(QPointF)> action) { m_onMove.Add(owner, std::move(action)); }  // pressed
  void OnRelease(Owner* owner, std::function<void(QPointF)> action) { m_onRelease.Add(owner, std::move(action)); }

  QPointF At() const { return m_at; }

  // The topmost visible item under a point that would take a press there; null if there is none.
  static QQuickItem* ItemAt(QPointF point);

 private:
  bool eventFilter(QObject* target, QEvent* event) override;
  void Follow(QEvent::Type what, QPointF inWindow);

  Signal<QPointF> m_onPress, m_onMove, m_onRelease;
  QPointF m_at;
  bool m_isDown = false;
};

}  // namespace engine
