#include "portal/lobby/liveops/client_liveops_controller.h"

#include "liveops/live_ops_manager.h"
#include "portal/lobby/liveops/operations_consumer.h"
#include "portal/lobby/the_lobby_director.h"

namespace portal {

using engine::App;

ClientLiveopsController::ClientLiveopsController(const std::string& decisionName) {
  m_state->Point = App::Current().Get<liveops::LiveOpsManager>().GetDecisionPoint(decisionName);
  m_state->ComesByItself = decisionName == TheLobbyDirector::LIVEOPS_ON_LOBBY;
}

void ClientLiveopsController::RunOperations(shell::Callback<> noMoreOperations) const {
  const auto next = Point() ? Point()->NextOperation() : nullptr;
  if (!next) return noMoreOperations();
  next->Shown = true;
  App::Current().Get<OperationsConsumer>().ConsumeOperation(next->Operation, *this, noMoreOperations);
}

void ClientLiveopsController::PauseOperations() const {
  if (Point()) Point()->PauseOperations();
}

void ClientLiveopsController::SkipCurrent() const {
  if (Point()) Point()->SkipCurrentIndex();
}

void ClientLiveopsController::ResetShownOperations() const {
  if (Point()) Point()->ResetShownOperations();
}

void ClientLiveopsController::CheckResetShownOperations() const {
  if (Point()) Point()->CheckResetShownOperations();
}

}  // namespace portal
