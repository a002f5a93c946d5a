#include "portal/rewards/ads/ads_service.h"

#include <gmock/gmock.h>

#include "localportal/tracking/tracking.h"
#include "portal/rewards/ads/rewarded_ad.h"
#include "stage/sign_in.h"
#include "telemetry/start.h"

using namespace stage::literals;
using namespace portal;
using testing::ElementsAre;
using testing::IsEmpty;
using Moment = engine::RewardedAds::Moment;

namespace {

struct AdsService : stage::Story, engine::Owner {
  AdsService() {
    Sdk.Script();
    const std::pair<engine::Signal<>*, const char*> signals[] = {
        {&Ads.AdLoaded, "loaded"},   {&Ads.AdDisplayed, "displayed"}, {&Ads.AdDisplayedFailed, "display failed"},
        {&Ads.AdClicked, "clicked"}, {&Ads.AdDismissed, "dismissed"}, {&Ads.AdCompleted, "completed"}};
    for (const auto& [signal, name] : signals) signal->Add(this, [this, name = name] { Told.push_back(name); });
    Ads.AdLoadedFailed.Add(this, [this](const std::string& code) { Told.push_back(code); });
  }
  std::vector<std::string> Tell(std::initializer_list<Moment> moments) {
    Ads.Show("unit", "me", "place");
    for (const auto moment : moments) Sdk.Tell(moment);
    stage.Run(3_s);
    return std::exchange(Told, {});
  }
  engine::PlayRewardedAds& Sdk = static_cast<engine::PlayRewardedAds&>(stage.Get<engine::RewardedAds>());
  IAdsService& Ads = AdsServiceProvider::GetAdsServiceInstance();
  std::vector<std::string> Told;
};

}  // namespace

TEST_F(AdsService, TellsHowAVideoEndsInWhateverOrderItHearsOfIt) {
  EXPECT_THAT(Tell({Moment::Displayed, Moment::Clicked, Moment::Rewarded, Moment::Hidden}),
              ElementsAre("loaded", "displayed", "clicked", "completed", "completed"));
  EXPECT_THAT(Tell({Moment::Displayed, Moment::Hidden, Moment::Rewarded}),
              ElementsAre("loaded", "displayed", "completed"));
  EXPECT_THAT(Tell({Moment::Displayed, Moment::Hidden}), ElementsAre("loaded", "displayed", "dismissed"));
  EXPECT_THAT(Tell({Moment::DisplayFailed}), ElementsAre("loaded", "display failed"));
}

TEST_F(AdsService, LoadsOnceForEachAdUnitThatItIsAskedAbout) {
  EXPECT_FALSE(Ads.IsReady("unit"));
  EXPECT_FALSE(Ads.IsReady("unit"));
  EXPECT_EQ(std::count(Sdk.Calls().begin(), Sdk.Calls().end(), "Load unit"), 1);
  int ready = 0;
  Ads.Preload("unit", [&] { ++ready; });
  Sdk.Tell(Moment::LoadFailed, "unit", "NoFill");
  Sdk.Tell(Moment::Loaded, "other");
  EXPECT_EQ(ready, 0);
  Sdk.Tell(Moment::Loaded, "unit");
  Sdk.Tell(Moment::Loaded, "unit");
  EXPECT_EQ(ready, 1);
  EXPECT_THAT(Told, ElementsAre("NoFill"));
}

TEST_F(AdsService, TellsTheAdvertisersWhoWatches) {
  const auto player = stage::SignIn(stage);
  EXPECT_EQ(Sdk.Calls().back(), "SetUser " + player.UserId);
}

TEST_F(AdsService, ReportsEachStepOfAScreensVideoAndItsOneEnding) {
  stage::SignIn(stage);
  telemetry::Start();
  stage.Run(0.5_s);
  RewardedAd ad("mistery_gift"), other("watch_videos");
  int endings = 0;
  Sdk.Tell(Moment::Loaded, AdsStuff::PLACEMENT_ID());
  ad.Show([&](auto how) { endings += how == RewardedAd::Ending::Rewarded ? 1 : 10; });
  Sdk.Tell(Moment::LoadFailed, "another", "NoFill");
  for (const auto moment : {Moment::Displayed, Moment::Clicked, Moment::Rewarded, Moment::Hidden}) Sdk.Tell(moment);
  stage.Run(0.5_s);
  EXPECT_EQ(endings, 1);

  std::vector<std::string> steps;
  for (const auto& envelope : localportal::TrackedEnvelopes(stage.Portal())) {
    const auto& url = envelope.event().type_url();
    if (url.find(".Ad") != url.npos) steps.push_back(url.substr(url.rfind('.') + 1));
  }
  EXPECT_THAT(steps, ElementsAre("AdRequestedEvent", "AdLoadedEvent", "AdLoadingFailedEvent", "AdDisplayedEvent",
                                 "AdClickedEvent", "AdRewardedEvent"));
  using namespace quillongames::events::application;
  const auto requested = localportal::Tracked<AdRequestedEvent>(stage.Portal()).at(0);
  const auto failed = localportal::Tracked<AdLoadingFailedEvent>(stage.Portal()).at(0);
  EXPECT_EQ(requested.placement() + " " + requested.adformat(), "mistery_gift rewarded");
  EXPECT_EQ(failed.meta(), R"({"ErrorCode":"NoFill"})");
  EXPECT_EQ(failed.id(), requested.id());
}
