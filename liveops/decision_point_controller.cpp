#include "liveops/decision_point_controller.h"

#include <algorithm>

namespace liveops {
namespace {

// Without meta information nothing tells one content from another.
bool IsSameContent(const api::Operation& one, const api::Operation& other) {
  return one.has_meta_info() && other.has_meta_info() &&
         one.meta_info().experiment_id() == other.meta_info().experiment_id() &&
         one.meta_info().content_id() == other.meta_info().content_id();
}

}  // namespace

std::shared_ptr<BaseOperation> DecisionPointController::NextOperation() {
  if (m_isPaused) return nullptr;
  for (size_t i = 0; i < m_operations.size(); ++i) {
    if (m_operations[i]->Shown || m_operations[i]->Skip) continue;
    m_currentIndex = i;
    return m_operations[i];
  }
  return nullptr;
}

void DecisionPointController::SkipCurrentIndex() {
  if (m_currentIndex >= m_operations.size()) return;
  m_operations[m_currentIndex]->Shown = false;
  m_operations[m_currentIndex]->Skip = true;
}

int DecisionPointController::GetNotShownOperationsCount() {
  int count = 0;
  for (const auto& operation : m_operations) {
    if (operation->Shown) continue;
    operation->Skip = false;
    ++count;
  }
  return count;
}

void DecisionPointController::ResetShownOperations() {
  for (const auto& operation : m_operations) operation->Shown = false;
}

void DecisionPointController::CheckResetShownOperations() {
  if (!std::all_of(m_operations.begin(), m_operations.end(), [](const auto& one) { return one->Shown; })) return;
  ResetShownOperations();
  ResumeOperations();
}

void DecisionPointController::AddOperations(const liveops::Operations& operations) {
  for (const auto& operation : operations)
    m_operations.push_back(std::make_shared<BaseOperation>(BaseOperation{.Operation = operation}));
}

void DecisionPointController::SetOperations(const liveops::Operations& operations) {
  ClearOperations();
  AddOperations(operations);
}

void DecisionPointController::RefreshOperations(const liveops::Operations& operations) {
  const auto before = m_operations;
  SetOperations(operations);
  for (const auto& operation : m_operations) {
    const auto same = std::find_if(before.begin(), before.end(), [&](const auto& old) {
      return IsSameContent(*old->Operation, *operation->Operation);
    });
    if (same == before.end()) continue;
    operation->Shown = (*same)->Shown;
    operation->Skip = (*same)->Skip;
  }
}

}  // namespace liveops
