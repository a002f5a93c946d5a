#include "liveops/content.h"

#include <algorithm>

namespace liveops {
namespace {

Operations Keep(const api::Operations& operations, Countdowns& countdowns) {
  Operations kept;
  for (const auto& operation : operations.operations()) kept.push_back(countdowns.Keep(operation));
  return kept;
}

}  // namespace

Content::Content(const std::vector<api::Liveops>& results, Countdowns& countdowns) {
  for (const auto& result : results) {
    const size_t start = m_entries.size();
    for (const auto& entry : result.ops()) {
      // A decision point that a result names twice keeps its place and takes the later operations.
      const auto known = std::find_if(m_entries.begin() + ptrdiff_t(start), m_entries.end(),
                                      [&](const auto& one) { return one.DecisionPoint == entry.key(); });
      if (known == m_entries.end())
        m_entries.push_back({entry.key(), Keep(entry.value(), countdowns)});
      else
        known->Operations = Keep(entry.value(), countdowns);
    }
  }
}

Operations Content::Of(Kind kind, const char* decisionPoint) const {
  Operations found;
  for (const auto& entry : m_entries) {
    if (decisionPoint && entry.DecisionPoint != decisionPoint) continue;
    for (const auto& operation : entry.Operations)
      if (operation->operation_case() == kind) found.push_back(operation);
  }
  return found;
}

const Operations* Content::First(const std::string& decisionPoint) const {
  for (const auto& entry : m_entries)
    if (entry.DecisionPoint == decisionPoint) return &entry.Operations;
  return nullptr;
}

std::map<std::string, Operations> Content::Grouped() const {
  std::map<std::string, Operations> grouped;
  for (const auto& entry : m_entries) {
    auto& operations = grouped[entry.DecisionPoint];
    operations.insert(operations.end(), entry.Operations.begin(), entry.Operations.end());
  }
  return grouped;
}

void Content::Replace(const std::string& decisionPoint, const api::Operations& operations, Countdowns& countdowns) {
  const Operations kept = Keep(operations, countdowns);
  for (auto& entry : m_entries)
    if (entry.DecisionPoint == decisionPoint) entry.Operations = kept;
}

}  // namespace liveops
