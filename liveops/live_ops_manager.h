#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/app.h"
#include "liveops/decision_point_controller.h"
#include "liveops/live_ops_service.h"

namespace liveops {

// Keeps the queue of each decision point. A sign-in starts them all anew; a refresh renews one of them.
class LiveOpsManager : public engine::Service {
 public:
  LiveOpsManager();

  // Null if there is nothing at this decision point.
  std::shared_ptr<DecisionPointController> GetDecisionPoint(const std::string& decisionName);

  // Puts new operations into a decision point's queue; null empties it.
  void RefreshDecisionPoint(const std::string& decisionName, const api::Operations* operations);
  void ClearDecisionPoint(const std::string& decisionName);

  // Asks the backend anew for the operations of a decision point, puts them into its queue and among the content, and
  // then answers. A failure, or an answer without them, empties the queue: Refresh<api::OnOfferButton>({this, …}).
  template <class DecisionPoint>
  void Refresh(engine::Reply<api::RefreshResponse> reply = {}) {
    const auto answered = [this, reply](const OnSendRefreshResponse& answer) {
      const std::string& name = DecisionPoint::descriptor()->name();
      if (answer) Get<LiveOpsService>().Renew(name, answer.Data.liveops());
      Take(name, answer.Data.liveops());
      reply(answer);
    };
    Get<LiveOpsService>().Refresh<DecisionPoint>({this, answered});
  }

 private:
  void Take(const std::string& decisionName, const api::Liveops& liveops);

  std::map<std::string, std::shared_ptr<DecisionPointController>> m_controllers;
};

}  // namespace liveops
