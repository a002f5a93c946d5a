#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "engine/sound.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/test_purse.h"
#include "portal/events.h"
#include "portal/rewards/wheel/daily_bonus_controller.h"
#include "portal/rewards/wheel/liveops_roulette_helper.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using namespace portal;

namespace {

struct PrizeWheel : stage::Story, engine::Owner {
  PrizeWheel() {
    stage.Get<core::UiBus>().On<OnDailyBonusCollected>(
        this, [this](const auto& event) { Collected.push_back(event.WelcomeBonus ? "welcome" : "daily"); });
  }
  // The slice at the pointer, as the player sees it.
  template <class Controller>
  static int AtPointer(const Controller& wheel) {
    const double step = 360.0 / wheel.property("prizes").toStringList().size();
    const double turn = wheel.property("turn").toDouble();
    return int(std::lround(std::fmod(720 * 360 - turn, 360) / step));
  }
  liveops::DailyBonus Bonus() { return stage.Get<liveops::LiveOpsService>().GetBonusData().value(); }
  // A day later the wheel is there again, and no welcome.
  void ComeBackTomorrow() {
    Bonus().CollectBonus();
    stage.Run(0.1_s);
    stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(24));
    Purse.SignIn();
  }
  TestPurse Purse{stage};
  std::vector<std::string> Collected;
};

}  // namespace

TEST(PrizeWheels, TurnTwiceAndThenToThePrize) {
  EXPECT_EQ(WheelController::TargetAngle(8, 3), -585);
  EXPECT_EQ(WheelController::TargetAngle(8, 0), -720);
}

TEST_F(PrizeWheel, WelcomesANewPlayerByItself) {
  const auto bonus = Bonus();
  auto& wheel = stage.Open<DailyBonusController>();
  stage.Run(1_s);
  stage.Shot("open");
  stage.Run(2_s);
  stage.Shot("turning");
  stage.Run(2.8_s);
  stage.Shot("won");
  EXPECT_EQ(AtPointer(wheel), int(bonus.ShowRoulette->winner_position()));
  EXPECT_FALSE(stage.Find("BTN_Collect"));
  stage.Run(2.8_s);
  stage.Shot("pouring");
  EXPECT_EQ(Purse.ShownGain(), 0);
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("DailyBonusScene"));
  EXPECT_EQ(Purse.ShownGain(), bonus.WonPrize->Value);
  EXPECT_EQ(Purse.Gain(), bonus.WonPrize->Value);
  EXPECT_THAT(Collected, testing::ElementsAre("welcome"));

  // The same day there is none.
  Purse.SignIn();
  stage.Scenes().Load("DailyBonusScene");
  stage.Run(0.2_s);
  stage.Shot("nothing");
  stage.Run(0.4_s);
  EXPECT_FALSE(stage.IsOpen("DailyBonusScene"));
}

TEST_F(PrizeWheel, ShowsNoChipsThatThePortalHasNotPaid) {
  stage.Portal().Switches().Fail(rpc::LiveOps::Callback::Path, engine::Status::Unavailable, 5);
  stage.Open<DailyBonusController>();
  stage.RunUntil([&] { return stage.IsOpen("ToastsScene"); });
  stage.Run(1_s);
  stage.Shot("not paid");
  EXPECT_FALSE(stage.IsOpen("DailyBonusScene"));
  EXPECT_EQ(Purse.Claims(), 5u);
  EXPECT_EQ(Purse.ShownGain(), 0);
  Purse.SignIn();
  EXPECT_TRUE(stage.Get<liveops::LiveOpsService>().GetBonusData()) << "It is offered again";
}

TEST_F(PrizeWheel, OfTheDayIsTurnedAndSkippedByThePlayer) {
  ComeBackTomorrow();
  const auto bonus = Bonus();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  auto& wheel = stage.Open<DailyBonusController>();
  stage.Run(3_s);
  EXPECT_FALSE(stage.Find("BTN_Skip"));
  stage.Click("BTN_Spin");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_Collect"));
  stage.Click("BTN_Skip");  // to where it would have stopped
  EXPECT_EQ(AtPointer(wheel), int(bonus.ShowRoulette->winner_position()));
  stage.Run(0.6_s);
  stage.Click("BTN_Collect");
  stage.Run(1_s);
  stage.Click("BTN_Skip");  // the chips are there at once, and only once
  EXPECT_EQ(Purse.ShownGain(), bonus.WonPrize->Value);
  stage.Run(5_s);
  EXPECT_EQ(Purse.ShownGain(), bonus.WonPrize->Value);
  EXPECT_EQ(Purse.Gain(), bonus.WonPrize->Value);
  EXPECT_THAT(Collected, testing::ElementsAre("daily"));
}

TEST_F(PrizeWheel, OfLiveOpsStopsOnThePositionAndClaimsItsPrize) {
  liveops::api::ShowRoulette operation = *Bonus().ShowRoulette;
  operation.set_title("LIVEOPS_WHEEL_TITLE");
  const uint32_t winner = operation.winner_position();
  const int64_t prize = operation.values(int(winner)).economic_resource().amount();
  // The same prize stands on the wheel twice: only its position tells them apart.
  operation.mutable_values(int(winner + 1) % operation.values_size())->mutable_economic_resource()->set_amount(prize);
  LiveopsRouletteHelper::ShowRoulette(operation);
  stage.Run(0.5_s);
  const auto& wheel = *stage.Scenes().FindComponent<RouletteController>();
  stage.Click("BTN_Spin");
  stage.Run(3.5_s);
  EXPECT_EQ(AtPointer(wheel), int(winner));
  stage.Click("BTN_Collect");
  stage.Run(3_s);
  EXPECT_EQ(Purse.ShownGain(), 0);
  stage.Run(1.5_s);
  EXPECT_EQ(Purse.ShownGain(), prize);
  EXPECT_EQ(Purse.Gain(), prize);
  EXPECT_EQ(Purse.Claims(), 1u);

  // Claimed already: what the wheel adds is taken back.
  LiveopsRouletteHelper::ShowRoulette(operation);
  stage.Run(0.5_s);
  stage.Click("BTN_Spin");
  stage.Run(3.5_s);
  stage.Click("BTN_Collect");
  stage.Run(6_s);
  EXPECT_EQ(Purse.Claims(), 2u);
  EXPECT_EQ(Purse.ShownGain(), prize);

  operation.set_winner_position(uint32_t(operation.values_size()));
  LiveopsRouletteHelper::ShowRoulette(operation);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("RouletteScene"));
}
