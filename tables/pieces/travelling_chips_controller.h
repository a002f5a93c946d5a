#pragma once
#include <QtCore/QPointF>
#include <QtCore/QPointer>

#include "engine/component.h"

namespace tables {

// On the UI bus, from a game: chips that it credits set out from here.
struct SetupChipsPosition {
  QPointer<QQuickItem> position;
};

// Lets a few chips fly to the player's balance when a game credits a win and asks for it. TravellingChips {} in the
// game's scene is all there is to do.
class TravellingChipsController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QPointF from MEMBER m_from NOTIFY changed)
  Q_PROPERTY(int amount MEMBER m_amount NOTIFY changed)
  Q_PROPERTY(bool isFlying MEMBER m_isFlying NOTIFY changed)

 public:
  static constexpr double SecondsBetween = 2;  // one flight and the next
  static constexpr int Most = 9;

  explicit TravellingChipsController(QObject* parent = nullptr) : Component(parent) {}

 private:
  void Awake() override;
  engine::Routine Fly();

  QPointF m_from{960, 540};
  int m_amount = 0;
  bool m_isFlying = false;
};

}  // namespace tables
