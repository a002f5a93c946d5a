#include <gmock/gmock.h>

#include "engine/doors/rewarded_ads.h"
#include "portal/chips/test_purse.h"
#include "portal/rewards/gift/mistery_gift_controller.h"
#include "shell/neighbours.h"

using namespace stage::literals;
using namespace portal;
using Moment = engine::RewardedAds::Moment;

namespace {

struct Toasts : shell::IToasts {
  void ShowToast(const std::string& text, bool) override { Shown = text; }
  std::string Shown;
};

struct MisteryGift : stage::Story, engine::Owner {
  void Open() {
    stage.Open<MisteryGiftController>({.chipsAmount = 10'000, .CollectAction = {this, [this] { ++Claims; }}});
    stage.Run(1.5_s);
  }
  engine::PlayRewardedAds& Ads() { return static_cast<engine::PlayRewardedAds&>(stage.Get<engine::RewardedAds>()); }
  TestPurse Purse{stage};
  int Claims = 0;
};

}  // namespace

TEST_F(MisteryGift, OpensAfterAVideo) {
  Open();
  stage.Click("CollectButton");
  stage.Run(4_s);
  EXPECT_FALSE(stage.IsOpen("MisteryGiftScene"));
  EXPECT_EQ(Claims, 1);
  stage.Click("BTN_Collect");
  EXPECT_EQ(Purse.ShownGain(), 10'000);
}

TEST_F(MisteryGift, StaysWrappedIfTheVideoIsClosedEarly) {
  Open();
  Ads().Script();
  stage.Click("CollectButton");
  Ads().Tell(Moment::Loaded);
  stage.Run(0.1_s);
  Ads().Tell(Moment::LoadFailed, {}, "NoFill");  // another one, while this one comes
  Ads().Tell(Moment::Displayed);
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("MisteryGiftScene"));
  Ads().Tell(Moment::Hidden);
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("MisteryGiftScene"));
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  EXPECT_EQ(Claims, 0);
}

TEST_F(MisteryGift, WaitsFiveSecondsForAVideo) {
  auto& toasts = static_cast<Toasts&>(stage.App().Put<shell::IToasts>(std::make_unique<Toasts>()));
  Ads().Script();
  Open();
  stage.Click("CollectButton");
  stage.Run(4.9_s);
  EXPECT_EQ(toasts.Shown, "");
  EXPECT_FALSE(stage.Find("BTN_Close"));
  stage.Run(0.3_s);
  EXPECT_NE(toasts.Shown, "");
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("MisteryGiftScene"));
}
