#pragma once
#include <QtCore/QVariantList>

#include "engine/component.h"

namespace slots {

// The panel with small machines beside the large one. The platform tells which can stand in each place.
class MiniMachinesController : public engine::Component {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QVariantList places MEMBER m_places NOTIFY listed)  // for each: names and gameIds
  Q_PROPERTY(
      QVariantList chosen MEMBER m_chosen NOTIFY changed)  // for each the machine that stands there; -1 for none yet
  Q_PROPERTY(bool isOpen MEMBER m_isOpen NOTIFY changed)
  Q_PROPERTY(bool hasSound MEMBER m_hasSound NOTIFY changed)

 public:
  explicit MiniMachinesController(QObject* parent = nullptr) : Component(parent) {}
  ~MiniMachinesController() override { EndLife(); }

 Q_SIGNALS:
  void listed();

 private:
  void Awake() override;
  engine::Routine List();
  void SetOpen(bool isOpen);

  QVariantList m_places, m_chosen;
  bool m_isOpen = false, m_hasSound = true;
};

}  // namespace slots
