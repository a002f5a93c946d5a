#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/rewards/reward_controller.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace portal;
using testing::ElementsAre;

namespace {

// Opens rewards and writes down what they tell.
struct Reward : stage::Story, engine::Owner {
  Reward() {
    auto& bus = stage.Get<core::UiBus>();
    bus.On<OnBalanceUpdated>(this, [this](const auto& e) {
      Told.push_back((e.IsDelta ? "delta " : "balance ") + std::to_string(e.Balance) + " in " +
                     std::to_string(int(e.AnimDuration)) + " s");
    });
    bus.On<OnSlotsHourlyBonusCollected>(this, [this](const auto&) { Told.push_back("slots bonus"); });
    bus.On<OnHourlyBonusCollectedFinished>(this, [this](const auto&) { Told.push_back("hourly bonus ended"); });
    bus.On<OnIAPRewardCollected>(this, [this](const auto&) { Told.push_back("purchase ended"); });
  }
  void Open(RewardOrigin origin, const std::string& description = {}) {
    Told.clear();
    stage.Open<RewardController>({.Description = description,
                                  .RewardAmount = 5000,
                                  .CollectAction = {this, [this] { Told.push_back("ended"); }},
                                  .RewardOrigin = origin});
    stage.Run(0.6_s);
  }
  std::vector<std::string> Told;
};

}  // namespace

TEST_F(Reward, PaysOnceWhenItIsCollected) {
  Open(RewardOrigin::HourlyBonus, "LIVEOPS_GIFT_TITLE");
  EXPECT_TRUE(stage.Shows("5.000"));
  stage.Click("BTN_Collect");
  EXPECT_THAT(Told, ElementsAre("delta -5000 in 4 s"));
  stage.Run(1.6_s);
  stage.Shot("pouring");
  stage.Run(2.6_s);
  stage.Shot("done");
  stage.Click("BTN_Close");  // while it would close by itself
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  EXPECT_THAT(Told, ElementsAre("delta -5000 in 4 s", "ended", "hourly bonus ended"));
}

TEST_F(Reward, PaysAtOnceWhenItIsClosedAndTellsWhoItConcerns) {
  struct Case {
    RewardOrigin Origin;
    std::vector<std::string> Told;
  };
  const Case cases[] = {{RewardOrigin::Undefined, {"delta -5000 in 4 s", "ended"}},
                        {RewardOrigin::HourlyBonus, {"delta -5000 in 4 s", "ended", "hourly bonus ended"}},
                        {RewardOrigin::InAppPurchase, {"delta -5000 in 4 s", "ended", "purchase ended"}},
                        {RewardOrigin::SlotsHourlyBonus, {"slots bonus", "ended"}},
                        {RewardOrigin::ConnectAccount, {"delta -5000 in 4 s", "ended"}}};
  for (const auto& one : cases) {
    SCOPED_TRACE(int(one.Origin));
    Open(one.Origin);
    stage.Press(Qt::Key_Escape);
    stage.Press(Qt::Key_Escape);
    stage.Run(0.5_s);
    EXPECT_FALSE(stage.IsOpen("RewardScene"));
    EXPECT_EQ(Told, one.Told);
  }
}

TEST_F(Reward, PaysNothingThatNobodyGave) {
  stage.Scenes().Load("RewardScene");
  stage.Run(0.6_s);
  stage.Expect("null data");
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  EXPECT_THAT(Told, ElementsAre());
}
