#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "liveops/countdown.h"
#include "quillongames/api/liveops/liveops.pb.h"

namespace liveops {

using OperationPtr = std::shared_ptr<api::Operation>;
using Operations = std::vector<OperationPtr>;

// A part of a message, which keeps the whole alive.
template <class Message, class Whole>
std::shared_ptr<const Message> PartOf(const std::shared_ptr<Whole>& whole, const Message& part) {
  return {whole, &part};
}

// Live-ops content: operations by decision point, in the order in which they arrived. That order counts, since what
// is asked for is now the first, now the last one of a kind. Each operation lives on with those who hold it.
class Content {
 public:
  using Kind = api::Operation::OperationCase;
  static constexpr const char* Everywhere = nullptr;

  Content() = default;
  Content(const std::vector<api::Liveops>& results, Countdowns& countdowns);

  // The operations of a kind, at one decision point or everywhere.
  Operations Of(Kind kind, const char* decisionPoint) const;
  // All that the first result says of a decision point; null if none knows it.
  const Operations* First(const std::string& decisionPoint) const;
  // What all results say of each decision point.
  std::map<std::string, Operations> Grouped() const;

  // Puts other operations in the place of those at a decision point, in each result that knows it.
  void Replace(const std::string& decisionPoint, const api::Operations& operations, Countdowns& countdowns);

 private:
  struct Entry {
    std::string DecisionPoint;
    liveops::Operations Operations;
  };
  std::vector<Entry> m_entries;
};

}  // namespace liveops
