#pragma once
#include <string>

#include "portal/chips/purse.h"
#include "shell/module_controller.h"
#include "slots/platform/calls.h"

namespace slots {

struct SlotsLevelUp {
  std::string Level;
  int64_t Bonus = 0, Gift = 0, TimerBonus = 0, NextBonus = 0;
  int64_t LineBet = 0;       // the highest, if it has risen
  std::string Machine;       // that it opens; empty without one
  bool IsAutomatic = false;  // it collects itself, and play goes on

  // What the spin has told, compared with the account as it still stands.
  static SlotsLevelUp Of(const SpinSlot::Answer& told);
};

// A new level, and what it brings. The platform has paid the bonus already: who collects it sees it come.
class SlotsLevelUpController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QString level MEMBER m_level NOTIFY changed)
  Q_PROPERTY(QString machine MEMBER m_machine NOTIFY changed)
  Q_PROPERTY(qlonglong bonus MEMBER m_bonus NOTIFY changed)
  Q_PROPERTY(qlonglong gift MEMBER m_gift NOTIFY changed)
  Q_PROPERTY(qlonglong lineBet MEMBER m_lineBet NOTIFY changed)
  Q_PROPERTY(qlonglong timerBonus MEMBER m_timerBonus NOTIFY changed)
  Q_PROPERTY(qlonglong nextBonus MEMBER m_nextBonus NOTIFY changed)
  Q_PROPERTY(bool canCollect MEMBER m_canCollect NOTIFY changed)
  Q_PROPERTY(bool isCollecting MEMBER m_isCollecting NOTIFY changed)

 public:
  static constexpr double SecondsToRead = 3, SecondsUntilItself = 3, SecondsToCollect = 1;

  using Arguments = SlotsLevelUp;
  using ModuleController::ModuleController;
  void Given(const SlotsLevelUp& level);

 private:
  void Awake() override;
  engine::Routine Wake();
  engine::Routine Collect();

  QString m_level, m_machine;
  qlonglong m_bonus = 0, m_gift = 0, m_lineBet = 0, m_timerBonus = 0, m_nextBonus = 0;
  bool m_isAutomatic = false, m_canCollect = false, m_isCollecting = false;
  portal::Purse::Share m_owed;  // the bonus: a small machine that the level opens reads the balance before
};

}  // namespace slots
