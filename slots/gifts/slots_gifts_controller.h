#pragma once
#include <set>

#include "shell/callback.h"
#include "shell/module_controller.h"
#include "shell/toolkit/list/listed.h"
#include "shell/toolkit/list/scroll_rows.h"
#include "slots/platform/gifts.h"

namespace slots {

struct SlotsGifts {
  shell::Callback<int64_t> ChooseMachine;  // for a gift of free spins, by its id
};

// Friends' gifts: to collect, and to return, each alone or all at once.
class SlotsGiftsController : public shell::ModuleController {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(shell::ScrollRows* gifts READ Rows CONSTANT)
  Q_PROPERTY(bool isEmpty MEMBER m_isEmpty NOTIFY changed)
  Q_PROPERTY(bool canCollectAll MEMBER m_canCollectAll NOTIFY changed)  // free spins need a machine
  Q_PROPERTY(bool canReturnAll MEMBER m_canReturnAll NOTIFY changed)

 public:
  using Arguments = SlotsGifts;
  using ModuleController::ModuleController;
  void Given(const SlotsGifts& gifts) { m_given = gifts; }

 private:
  shell::ScrollRows* Rows() { return &m_rows; }
  void Awake() override;
  void Read();
  void Collect(const std::vector<Gift>& gifts);
  void Return(const std::vector<Gift>& gifts);

  SlotsGifts m_given;
  shell::ScrollRows m_rows;
  shell::Listed<Gift> m_gifts{[](const Gift& gift) { return std::to_string(gift.ActiveGiftId); }};
  std::set<int64_t> m_collected;  // or on their way
  std::set<int64_t> m_returned;   // senders who have got something back
  bool m_isEmpty = false, m_canCollectAll = false, m_canReturnAll = false;
};

}  // namespace slots
