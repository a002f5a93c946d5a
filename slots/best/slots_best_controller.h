#pragma once
#include "shell/module_controller.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "slots/best/best_players.h"

namespace slots {

// The best players of the machines, among all or among friends. A friend can be sent chips from here.
class SlotsBestController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* players READ Rows CONSTANT)
  Q_PROPERTY(bool isFriends MEMBER m_isFriends NOTIFY changed)
  Q_PROPERTY(bool hasFriends MEMBER m_hasFriends NOTIFY changed)
  Q_PROPERTY(bool isRead MEMBER m_isRead NOTIFY changed)

 public:
  using ModuleController::ModuleController;

 private:
  shell::ScrollRows* Rows() { return &m_rows; }
  void Awake() override;
  engine::Routine Read();
  void Show(bool isAnew);
  engine::Routine Invite();
  engine::Routine Give(std::string id);

  shell::ScrollRows m_rows;
  std::vector<Ranked> m_all, m_friends, m_shown;
  bool m_isFriends = false, m_hasFriends = false, m_isRead = false;
};

}  // namespace slots
