#pragma once
#include <QtCore/QVariantList>

#include "engine/component.h"
#include "slots/machine/small_machines.h"

namespace slots {

// The panel with small machines beside the large one. The platform tells which can stand in each place.
class MiniMachinesController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int large MEMBER m_large WRITE SetLarge)  // the GameId of the large machine; below 0 until it stands
  // SmallMachines::Place, with what can stand there now
  Q_PROPERTY(QVariantList places MEMBER m_places NOTIFY changed)
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(bool hasSound MEMBER m_hasSound NOTIFY changed)

 public:
  explicit MiniMachinesController(QObject* parent = nullptr) : Component(parent) {}
  ~MiniMachinesController() override { EndLife(); }

 private:
  void Awake() override;
  void SetLarge(int gameId);
  engine::Routine List();
  void Show();

  SmallMachines m_small;
  int m_large = -1;
  QVariantList m_places;
  bool m_isOpen = false, m_hasSound = true;
};

}  // namespace slots
