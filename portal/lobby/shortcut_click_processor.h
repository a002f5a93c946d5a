#pragma once
#include <QtCore/QPointF>
#include <QtCore/QPointer>
#include <QtQuick/QQuickItem>

#include "engine/component.h"

namespace portal {

class ShortcutComponent;

// Tells a tap on a lobby's tile from a scroll and from a hand that rests: it is short, and ends where it began.
class ShortcutClickProcessor : public engine::Component {
  Q_OBJECT
  QML_ELEMENT

 public:
  static constexpr double MAX_DISTANCE_CLICK = 50;  // units
  static constexpr double SECONDS_TAP = 0.5;

  using Component::Component;

  // A touch is ending right now; what it means is settled here.
  bool IsReleasing() const { return m_isReleasing; }

 private:
  void Awake() override;
  void ProcessPointerDown(QPointF at);
  void ProcessPointerUp(QPointF at);
  engine::Routine ForgetRelease();
  ShortcutComponent* TileOf(QQuickItem* item) const;

  QPointF m_pointDownPosition;
  double m_pointDownTime = 0;
  QPointer<QQuickItem> m_pressed;  // the topmost item under the press
  bool m_isReleasing = false;
};

}  // namespace portal
