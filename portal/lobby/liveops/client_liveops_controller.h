#pragma once
#include <memory>
#include <string>

#include "liveops/decision_point_controller.h"
#include "shell/callback.h"

namespace portal {

// A screen's handle on the queue of one decision point: runs its operations one after another through the operations
// consumer. A copy is the same handle. It knows only a decision point that the live-ops content had when it was made.
class ClientLiveopsController {
 public:
  ClientLiveopsController() = default;  // of no decision point
  explicit ClientLiveopsController(const std::string& decisionName);

  // Carries out the next operation; the one after it follows when that is over. Calls back when none is left.
  void RunOperations(shell::Callback<> noMoreOperations = {}) const;
  void PauseOperations() const;
  void SkipCurrent() const;

  // Nobody has pressed anything for it: it waits until the player has left the screen alone for a moment.
  bool ComesByItself() const { return m_state->ComesByItself; }
  int GetOperationsCount() const { return Point() ? Point()->GetOperationsCount() : 0; }
  int GetNotShownOperationsCount() const { return Point() ? Point()->GetNotShownOperationsCount() : 0; }
  void ResetShownOperations() const;
  void CheckResetShownOperations() const;
  // Null if there is none.
  const std::shared_ptr<liveops::DecisionPointController>& Point() const { return m_state->Point; }

 private:
  struct State {
    std::shared_ptr<liveops::DecisionPointController> Point;
    bool ComesByItself = false;
  };
  std::shared_ptr<State> m_state = std::make_shared<State>();
};

}  // namespace portal
