#pragma once
#include <memory>
#include <string>
#include <vector>

#include "liveops/content.h"

namespace liveops {

// An operation in a decision point's queue.
struct BaseOperation {
  std::shared_ptr<const api::Operation> Operation;
  bool Shown = false;
  bool Skip = false;  // passed over until somebody counts what is left
};

// The queue of one decision point: hands out its operations one at a time, in order. Whoever runs one marks it as
// shown first. All who work a decision point share its queue.
class DecisionPointController {
 public:
  explicit DecisionPointController(std::string decisionName) : m_decisionName(std::move(decisionName)) {}

  const std::string& DecisionName() const { return m_decisionName; }
  const std::vector<std::shared_ptr<BaseOperation>>& Operations() const { return m_operations; }

  // The first one neither shown nor skipped; null if there is none, and while paused.
  std::shared_ptr<BaseOperation> NextOperation();
  // Passes over the one that was handed out last.
  void SkipCurrentIndex();

  void PauseOperations() { m_isPaused = true; }
  void ResumeOperations() { m_isPaused = false; }

  int GetOperationsCount() const { return int(m_operations.size()); }
  // Those that were skipped count, and come up again from now on.
  int GetNotShownOperationsCount();
  void ResetShownOperations();
  // Starts over, and goes on if paused, once all have been shown.
  void CheckResetShownOperations();

  void AddOperations(const liveops::Operations& operations);
  void SetOperations(const liveops::Operations& operations);
  // Takes the new operations; content that was there before keeps its marks.
  void RefreshOperations(const liveops::Operations& operations);
  void ClearOperations() { m_operations.clear(); }

 private:
  const std::string m_decisionName;
  std::vector<std::shared_ptr<BaseOperation>> m_operations;
  size_t m_currentIndex = 0;
  bool m_isPaused = false;
};

}  // namespace liveops
