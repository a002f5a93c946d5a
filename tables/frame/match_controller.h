#pragma once
#include "engine/reply.h"
#include "tables/frame/table_controller.h"

namespace tables {

// The frame around a match: getting ready, scores between rounds, buying back in, the end, the vote for another match.
// MatchFrame.qml shows it.
class MatchController : public TableController {
  Q_OBJECT
  QML_ELEMENT
  QML_UNCREATABLE("The base of tables with matches")

 public:
  using TableController::TableController;

 protected:
  struct MatchFacts {
    std::optional<ScoreFacts> Scores;
    std::optional<EndFacts> End;
  };
  // From MatchOf.
  virtual MatchFacts Ending() const = 0;
  virtual void HearOfMatch(const Any& event) = 0;
  virtual void SendVote(bool staysForAnother, engine::Reply<engine::Nothing> reply) = 0;
  virtual void SendReady(engine::Reply<engine::Nothing> reply) = 0;
  virtual void SendReturn(engine::Reply<engine::Nothing> reply) = 0;
  void OpenVote(double seconds);
  void TakeVote(const std::string& player, bool staysForAnother);
  void CloseVote();
  void TakeReady(const std::string& player);
};

}  // namespace tables
