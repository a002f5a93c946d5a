#pragma once
#include <string>

#include "shell/module_controller.h"

namespace slots {

// A win that is worth a feast.
struct SlotsWin {
  enum Kinds { Big, Mega, Jackpot, ForAll, Chest };  // a jackpot of the machine's, or one for which everybody plays
  Kinds Kind = Big;
  int64_t Chips = 0, Stake = 0;
  std::string Name;      // the jackpot's
  std::string Host;      // the address of the machine's own figure
  bool IsLight = false;  // what lies below stays seen
};

// Counts the win up while chips pour, and goes by itself. What no round awaits also goes at a touch, as soon as the
// number stands.
class SlotsWinController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(int kind MEMBER m_kind NOTIFY changed)
  Q_PROPERTY(qlonglong chips MEMBER m_chips NOTIFY changed)
  Q_PROPERTY(int times MEMBER m_times NOTIFY changed)  // the stake; 0 without one
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QString host MEMBER m_host NOTIFY changed)
  Q_PROPERTY(bool isLight MEMBER m_isLight NOTIFY changed)
  Q_PROPERTY(bool isPouring MEMBER m_isPouring NOTIFY changed)

 public:
  static constexpr double SecondsOfCount = 1, SecondsOfChips = 2.7, SecondsAfterCount = 5;

  using Arguments = SlotsWin;
  using ModuleController::ModuleController;
  void Given(const SlotsWin& win);

 private:
  void Start() override;
  engine::Routine Pour();
  engine::Routine Stay();

  int m_kind = 0, m_times = 0;
  qlonglong m_chips = 0;
  QString m_name, m_host;
  bool m_isLight = false, m_isPouring = false;
};

}  // namespace slots
