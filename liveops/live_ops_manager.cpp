#include "liveops/live_ops_manager.h"

namespace liveops {

LiveOpsManager::LiveOpsManager() {
  Get<LiveOpsService>().OnNewLiveopsProcessed(this, [this](const auto&) { m_controllers.clear(); });
}

std::shared_ptr<DecisionPointController> LiveOpsManager::GetDecisionPoint(const std::string& decisionName) {
  if (const auto known = m_controllers.find(decisionName); known != m_controllers.end()) return known->second;
  const auto& stored = Get<LiveOpsService>().OperationsByDecisionPoint();
  const auto operations = stored.find(decisionName);
  if (operations == stored.end()) return nullptr;
  const auto controller = m_controllers[decisionName] = std::make_shared<DecisionPointController>(decisionName);
  controller->AddOperations(operations->second);
  return controller;
}

void LiveOpsManager::RefreshDecisionPoint(const std::string& decisionName, const api::Operations* operations) {
  auto& controller = m_controllers[decisionName];
  if (!controller) controller = std::make_shared<DecisionPointController>(decisionName);
  controller->RefreshOperations(operations ? Get<LiveOpsService>().Keep(*operations) : Operations());
}

void LiveOpsManager::ClearDecisionPoint(const std::string& decisionName) {
  if (const auto known = m_controllers.find(decisionName); known != m_controllers.end())
    known->second->ClearOperations();
}

void LiveOpsManager::Take(const std::string& decisionName, const api::Liveops& liveops) {
  const api::Operations* operations = nullptr;
  for (const auto& entry : liveops.ops())
    if (entry.key() == decisionName) operations = &entry.value();
  if (operations)
    RefreshDecisionPoint(decisionName, operations);
  else
    ClearDecisionPoint(decisionName);
}

}  // namespace liveops
