#include <gmock/gmock.h>

#include "engine/doors/rewarded_ads.h"
#include "liveops/live_ops_service.h"
#include "portal/chips/test_purse.h"
#include "portal/events.h"
#include "portal/rewards/videos/rewarded_video_controller.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using namespace portal;
using Moment = engine::RewardedAds::Moment;

namespace {

struct RewardedVideo : stage::Story, engine::Owner {
  RewardedVideo() {
    stage.Get<core::UiBus>().On<OnVideoWatched>(this, [this](const auto& event) { Left = event.PendingAds; });
  }
  engine::PlayRewardedAds& Ads() { return static_cast<engine::PlayRewardedAds&>(stage.Get<engine::RewardedAds>()); }
  void Open() {
    stage.Open<RewardedVideoController>();
    stage.Run(2_s);
  }
  // Starts a video that ends as the moments say.
  void Watch(std::initializer_list<Moment> moments) {
    Ads().Script();
    stage.Click("BTN_FreeChips");
    for (const auto moment : moments) {
      Ads().Tell(moment);
      stage.Run(0.1_s);
    }
    stage.Run(2_s);
  }
  TestPurse Purse{stage};
  int Left = -1;
};

liveops::api::VideoAdsPopup Ladder(int steps, unsigned stage) {
  liveops::api::VideoAdsPopup ladder;
  for (int i = 0; i < steps; ++i) ladder.add_stage_rewards();
  ladder.set_stage(stage);
  return ladder;
}

}  // namespace

TEST(RewardedVideos, KnowWhichComesNext) {
  using enum StepState;
  struct Case {
    unsigned Stage;
    int Pending;
    std::vector<StepState> States;
  };
  const Case cases[] = {{0, 3, {Today, NotCollected, NotCollected}},
                        {1, 2, {Collected, Today, NotCollected}},
                        {3, 0, {Collected, Collected, Collected}},
                        {9, 0, {Collected, Collected, Collected}}};
  for (const auto& one : cases) {
    const RewardedVideoModel model(Ladder(3, one.Stage));
    EXPECT_EQ(model.pendingVideos, one.Pending);
    EXPECT_EQ(StatesOf(model.rewards), one.States);
  }
}

TEST_F(RewardedVideo, PaysForEachThatIsWatched) {
  EXPECT_EQ(RewardedVideoController::GetPendingAds(), 7);
  Open();
  stage.Shot("rising");
  stage.Run(1.5_s);
  stage.Click("BTN_FreeChips");
  stage.Run(1_s);
  stage.Shot("watching");
  stage.Run(2.4_s);
  stage.Shot("advancing");
  stage.Run(1.5_s);
  EXPECT_EQ(Left, 6);
  EXPECT_EQ(Purse.Gain(), 250);
  EXPECT_EQ(Purse.ShownGain(), 0);
  stage.Click("BTN_Collect");
  stage.Run(0.7_s);
  stage.Shot("pouring");
  stage.Run(1.5_s);
  EXPECT_EQ(Purse.ShownGain(), 250);

  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Portal().Switches().LoseAnswer(rpc::LiveOps::Callback::Path);  // it is paid once all the same
  stage.Click("BTN_FreeChips");
  stage.Run(5_s);
  stage.Click("BTN_Close");  // takes the chips along
  stage.Run(2_s);
  EXPECT_EQ(Purse.ShownGain(), 550);
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("RewardedVideoScene"));
  EXPECT_EQ(Purse.Gain(), 550);
}

TEST_F(RewardedVideo, PaysNothingIfItIsClosedEarlyButWaitsForALateReward) {
  Open();
  Watch({Moment::Displayed, Moment::Hidden});
  EXPECT_TRUE(stage.Shows("El vídeo no ha terminado"));
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  EXPECT_EQ(Purse.Claims(), 0u);

  Ads().Tell(Moment::Loaded);
  stage.Run(2_s);
  Watch({Moment::Displayed, Moment::Hidden, Moment::Rewarded});
  EXPECT_EQ(Purse.Claims(), 1u);
  EXPECT_TRUE(stage.Shows("Recoger 250"));
}

TEST_F(RewardedVideo, PaysWhoeverLeavesAtOnce) {
  for (const bool hasAnswered : {false, true}) {
    Open();
    Ads().Script();
    stage.Click("BTN_FreeChips");
    Ads().Tell(Moment::Displayed);
    Ads().Tell(Moment::Rewarded);
    if (hasAnswered) stage.RunUntil([&] { return Purse.Gain() == 550; });
    while (stage.Find("BTN_Close")) {
      stage.Click("BTN_Close");
      stage.Run(2.5_s);
    }
    EXPECT_EQ(Purse.Gain(), hasAnswered ? 550 : 250);
    EXPECT_EQ(Purse.ShownGain(), Purse.Gain());
    Ads().Tell(Moment::Loaded);
  }
}

// The app has begun anew before the portal answers.
TEST_F(RewardedVideo, PaysNobodyElse) {
  Open();
  Ads().Script();
  stage.Click("BTN_FreeChips");
  Ads().Tell(Moment::Displayed);
  stage.Portal().Switches().Delay(rpc::LiveOps::Callback::Path, 3);
  Ads().Tell(Moment::Rewarded);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(Purse.GainOfTheNextPlayer(), 0);
  EXPECT_EQ(Purse.Gain(), 250);
}

TEST_F(RewardedVideo, PaysEachStepOnceOnWhateverDevice) {
  Open();
  auto& liveOps = stage.Get<liveops::LiveOpsService>();
  const auto ladder = liveOps.GetVideoAdPopup();
  liveOps.SendCallbackRequest(ladder->collect_button().callback_request());  // a second window was quicker
  stage.Run(0.1_s);
  EXPECT_EQ(Purse.Gain(), 250);
  Watch({Moment::Displayed, Moment::Rewarded, Moment::Hidden});
  stage.Run(2_s);
  EXPECT_EQ(Purse.Gain(), 550);
  EXPECT_EQ(Left, 5);
  EXPECT_TRUE(stage.Shows("Recoger 300"));
}

// The portal may count a video for a later step than the next one that this device knows of.
TEST_F(RewardedVideo, TellsWhichStepWasPaid) {
  auto& liveOps = stage.Get<liveops::LiveOpsService>();
  liveOps.SendCallbackRequest(liveOps.GetVideoAdPopup()->collect_button().callback_request());
  stage.Run(0.1_s);
  liveOps.Refresh<liveops::api::AfterVideoAd>(
      {this, [&](const auto& answer) { liveOps.RefreshVideoAdPopup(answer.Data.liveops()); }});
  stage.Run(0.1_s);
  auto ladder = *liveOps.GetVideoAdPopup();
  ladder.set_stage(0);
  liveOps.RefreshVideoAdPopup(ladder);
  Open();
  Watch({Moment::Displayed, Moment::Rewarded, Moment::Hidden});
  EXPECT_EQ(Purse.Gain(), 550);
  EXPECT_TRUE(stage.Shows("Recoger 300"));
}

TEST_F(RewardedVideo, IsPaidAndShownThoughTheAnswerWasLost) {
  Open();
  stage.Portal().Switches().LoseAnswer(rpc::LiveOps::Callback::Path, 5);
  Watch({Moment::Displayed, Moment::Rewarded, Moment::Hidden});
  stage.Run(12_s);
  EXPECT_EQ(Purse.Gain(), 250);
  EXPECT_TRUE(stage.Shows("Recoger 250"));
  EXPECT_EQ(Left, 6);
}

TEST_F(RewardedVideo, MayBeWatchedAgainAfterALostLine) {
  Open();
  stage.Portal().Switches().Fail("", engine::Status::Unavailable, 10);
  Watch({Moment::Displayed, Moment::Rewarded, Moment::Hidden});
  stage.Run(12_s);
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Find("BTN_FreeChips"));
}

TEST_F(RewardedVideo, EndsWhenTheBackendTakesNoMore) {
  Open();
  stage.Portal().Switches().Fail(rpc::LiveOps::Callback::Path, engine::Status::Unknown, 100);
  Watch({Moment::Displayed, Moment::Rewarded, Moment::Hidden});
  stage.Run(30_s);
  EXPECT_TRUE(stage.Shows("El premio aún no ha llegado"));
  stage.Shot("not paid");
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_FreeChips"));
  EXPECT_EQ(Purse.ShownGain(), 0);
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("RewardedVideoScene"));
}

TEST_F(RewardedVideo, MayNotBeOffered) {
  stage.Get<liveops::LiveOpsService>().SetLiveops({});
  EXPECT_EQ(RewardedVideoController::GetPendingAds(), 0);
}
