#pragma once
#include <QtCore/QPointer>

#include "engine/latest.h"
#include "slots/machine/guided_spins.h"
#include "slots/machine/machine_controller.h"
#include "tables/frame/game_controller.h"

namespace slots {

// The slots' scene: the machine that was chosen, and the portal around it.
class SlotsMachineController : public tables::GameController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(slots::MachineController* machine MEMBER m_machine NOTIFY changed)
  Q_PROPERTY(bool isLeftHanded MEMBER m_isLeftHanded NOTIFY changed)
  Q_PROPERTY(QString tip MEMBER m_tip NOTIFY changed)
  Q_PROPERTY(QString thumbnail MEMBER m_thumbnail NOTIFY changed)  // of the machine that is on its way
  Q_PROPERTY(int guidedTo MEMBER m_guidedTo NOTIFY changed)  // the newcomer's spin that is next, from 1; 0 for none

 public:
  explicit SlotsMachineController(QObject* parent = nullptr) : GameController(parent) {}
  ~SlotsMachineController() override { EndLife(); }

  MachineController& Machine() const { return *m_machine; }

 private:
  void Begin() override;
  void Update(double) override;
  const char* ReasonToStay() const override;
  bool GoesOnceFree() const override { return true; }
  std::string ActionOf(const std::string& what) const override { return "game.slots." + what; }
  engine::Routine Load();
  engine::Routine GiveUp();
  void Stand(int gameId);
  engine::Routine OpenPage(int gameId);
  engine::Routine GuideNewcomer();

  QPointer<MachineController> m_machine;
  GuidedSpins m_guided;
  engine::Latest m_givingUp;
  bool m_isLeftHanded = false;
  int m_guidedTo = 0;
  QString m_thumbnail, m_tip;
};

}  // namespace slots
