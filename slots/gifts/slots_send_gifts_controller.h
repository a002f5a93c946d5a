#pragma once
#include <set>

#include "shell/module_controller.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "slots/platform/gifts.h"

namespace slots {

// Friends to whom a gift can be sent: each once a day. Without a choice it goes to all who are shown and may get one.
class SlotsSendGiftsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* friends READ Rows CONSTANT)
  Q_PROPERTY(int kind MEMBER m_kind NOTIFY changed)  // 1 for chips, 2 for free spins
  Q_PROPERTY(bool onlyPlayers MEMBER m_onlyPlayers NOTIFY changed)
  Q_PROPERTY(int chosen MEMBER m_chosenCount NOTIFY changed)
  Q_PROPERTY(int receivers MEMBER m_receivers NOTIFY changed)  // who would get one now
  Q_PROPERTY(bool isRead MEMBER m_isRead NOTIFY changed)
  Q_PROPERTY(bool isBusy MEMBER m_isBusy NOTIFY changed)

 public:
  enum Kinds { Chips = 1, FreeSpins = 2 };

  using ModuleController::ModuleController;

 private:
  shell::ScrollRows* Rows() { return &m_rows; }
  void Awake() override;
  engine::Routine Read();
  void Show(bool isAnew);
  std::vector<std::string> Receivers() const;
  engine::Routine Send();

  shell::ScrollRows m_rows;
  std::vector<Friend> m_friends, m_shown;
  std::set<std::string> m_chosen;
  std::string m_wanted;
  int m_kind = Chips, m_chosenCount = 0, m_receivers = 0;
  bool m_onlyPlayers = false, m_isRead = false, m_isBusy = false;
};

}  // namespace slots
