#include "liveops/decision_point_controller.h"

#include <gmock/gmock.h>

#include "liveops/live_ops_manager.h"
#include "localportal/liveops/content.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace liveops;
using testing::ElementsAre;

namespace {

// Each is named by its content and, if need be, its experiment: "a", "e1/a". A blank name has no meta information.
Operations Named(const std::vector<std::string>& names) {
  Operations operations;
  for (const auto& name : names) {
    operations.push_back(std::make_shared<api::Operation>());
    if (name.empty()) continue;
    const size_t slash = name.find('/');
    auto& info = *operations.back()->mutable_meta_info();
    if (slash != name.npos) info.set_experiment_id(name.substr(0, slash));
    info.set_content_id(slash == name.npos ? name : name.substr(slash + 1));
  }
  return operations;
}

std::string Next(DecisionPointController& queue, bool isShown = true) {
  const auto next = queue.NextOperation();
  if (next && isShown) next->Shown = true;
  return next ? next->Operation->meta_info().content_id() : "none";
}

std::vector<std::string> Marks(const DecisionPointController& queue) {
  std::vector<std::string> marks;
  for (const auto& one : queue.Operations()) marks.push_back(one->Shown ? "shown" : one->Skip ? "skipped" : "pending");
  return marks;
}

}  // namespace

TEST(DecisionPointQueue, HandsOutOneAtATime) {
  DecisionPointController queue("OnLobby");
  queue.AddOperations(Named({"a", "b", "c"}));
  EXPECT_EQ(Next(queue), "a");
  EXPECT_EQ(Next(queue, false), "b");
  queue.SkipCurrentIndex();
  EXPECT_EQ(Next(queue), "c");
  EXPECT_EQ(Next(queue), "none");
  queue.CheckResetShownOperations();
  EXPECT_THAT(Marks(queue), ElementsAre("shown", "skipped", "shown"));
  EXPECT_EQ(queue.GetNotShownOperationsCount(), 1);
  EXPECT_EQ(Next(queue), "b");

  queue.PauseOperations();
  EXPECT_EQ(Next(queue), "none");
  queue.CheckResetShownOperations();
  EXPECT_EQ(Next(queue), "a") << "all were shown: it starts over, and goes on";

  queue.ClearOperations();
  queue.SkipCurrentIndex();
  EXPECT_EQ(queue.GetOperationsCount(), 0);
}

TEST(DecisionPointQueue, ARefreshKeepsTheMarksOfTheSameContent) {
  DecisionPointController queue("OnLobby");
  queue.AddOperations(Named({"e1/c1", "e1/c2", ""}));
  Next(queue);
  Next(queue, false);
  queue.SkipCurrentIndex();
  Next(queue);
  queue.RefreshOperations(Named({"e1/c2", "e2/c1", "e1/c1", "e1/c1", ""}));
  EXPECT_THAT(Marks(queue), ElementsAre("skipped", "pending", "shown", "shown", "pending"));
}

namespace {
struct LiveOpsManagerTest : stage::Story, engine::Owner {
  LiveOpsManager& Manager() { return stage.Get<LiveOpsManager>(); }
  int CountAfterRefresh() {
    Manager().Refresh<api::OnOfferButton>();
    stage.Run(0.1_s);
    return Manager().GetDecisionPoint("OnOfferButton")->GetOperationsCount();
  }
};
}  // namespace

TEST_F(LiveOpsManagerTest, MarksSurviveARefreshButNotANewSignIn) {
  stage::SignIn(stage);
  const auto queue = Manager().GetDecisionPoint("OnOfferButton");
  ASSERT_TRUE(queue);
  EXPECT_EQ(Next(*queue), "how-offers-work");
  EXPECT_EQ(Next(*queue), "double-chips");
  EXPECT_EQ(CountAfterRefresh(), 2);
  EXPECT_EQ(Next(*queue), "none");
  stage::SignIn(stage);
  const auto anew = Manager().GetDecisionPoint("OnOfferButton");
  EXPECT_EQ(Next(*anew), "how-offers-work");
  EXPECT_EQ(Next(*anew), "double-chips");
  EXPECT_EQ(Next(*queue), "none") << "who holds the old queue keeps it";
  EXPECT_FALSE(Manager().GetDecisionPoint("NoSuchPoint"));
}

TEST_F(LiveOpsManagerTest, WhatIsOverLeavesTheQueue) {
  stage::SignIn(stage);
  EXPECT_EQ(CountAfterRefresh(), 2);
  stage.Portal().Get<localportal::LiveOpsContent>().Set({});
  EXPECT_EQ(CountAfterRefresh(), 0);
}
