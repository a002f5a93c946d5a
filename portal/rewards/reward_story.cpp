#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "portal/events.h"
#include "portal/rewards/reward_controller.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace portal;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Hears what the reward screen tells.
struct Listener : engine::Owner {
  explicit Listener(stage::Stage& stage) {
    auto& bus = stage.Get<core::UiBus>();
    bus.On<OnBalanceUpdated>(this, [this](const auto& e) {
      Heard.push_back((e.IsDelta ? "delta " : "balance ") + std::to_string(e.Balance) + " in " +
                      std::to_string(int(e.AnimDuration)) + " s");
    });
    bus.On<OnSlotsHourlyBonusCollected>(this, [this](const auto&) { Heard.push_back("slots bonus"); });
    bus.On<OnHourlyBonusCollectedFinished>(this, [this](const auto&) { Heard.push_back("hourly bonus ended"); });
    bus.On<OnIAPRewardCollected>(this, [this](const auto&) { Heard.push_back("purchase ended"); });
  }
  shell::Callback<> Ended() {
    return {this, [this] { Heard.push_back("ended"); }};
  }
  std::vector<std::string> Heard;
};

}  // namespace

STORY(Reward, PaysOnceWhenItIsCollected) {
  Listener told(stage);
  stage.Open<RewardController>({.Description = "LIVEOPS_GIFT_TITLE",
                                .RewardAmount = 5000,
                                .CollectAction = told.Ended(),
                                .RewardOrigin = RewardOrigin::HourlyBonus});
  stage.Run(0.8_s);
  EXPECT_TRUE(stage.Shows("5.000"));
  stage.Click("BTN_Collect");
  EXPECT_THAT(told.Heard, ElementsAre("delta -5000 in 4 s"));
  stage.Run(1.6_s);
  stage.Shot("pouring");
  stage.Run(2.6_s);
  stage.Shot("done");
  EXPECT_TRUE(stage.IsOpen("RewardScene"));
  stage.Click("BTN_Close");
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  EXPECT_THAT(told.Heard, ElementsAre("delta -5000 in 4 s", "ended", "hourly bonus ended"));
}
