#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "engine/system.h"
#include "localportal/tracking/tracking.h"
#include "portal/events.h"
#include "shell/popup/popup_events.h"
#include "social/people/among_people.h"
#include "social/rating/rate_app.h"
#include "social/rating/rate_app_controller.h"

using namespace stage::literals;

namespace {

struct Rating : social::AmongPeople {
  struct : engine::Owner {
  } Lobby;
  int WentOn = 0;

  void Start(const std::string& language = "es") {
    Offer({"1-lobby", "2-popups"});
    Arrive(language);
  }
  // Something good has happened. Whether the player was asked.
  bool Ask() {
    bool isAsked = false;
    Send(shell::PopupEvents::OnShowRateAppPopup{
        .decissionPoint = shell::RateUpDecissionPoints::AfterPayment,
        .ratedUp = {&Lobby, [this] { ++WentOn; }},
        .isAvaliableCallback = {&Lobby, [&](bool isAvailable) { isAsked = isAvailable; }}});
    stage.Run(1_s);
    EXPECT_EQ(stage.IsOpen("RateAppScene"), isAsked);
    return isAsked;
  }
  void Wait(std::chrono::hours time) {
    // The first moment that counts lies further back.
    auto& preferences = stage.Get<core::PlayerPrefService>();
    const auto since = core::ReadDate(preferences.GetString(social::RateApp::FirstSessionKey));
    preferences.SetString(social::RateApp::FirstSessionKey, core::DateText(*since - time));
  }
};

}  // namespace

TEST_F(Rating, LeadsWhoeverIsPleasedToTheStoreAndNeverAsksAgain) {
  Start("de");
  ASSERT_TRUE(Ask());
  stage.Shot("question");
  EXPECT_FALSE(stage.Find("BTN_rate")->isEnabled()) << "no star, no rating";
  Choose("BTN_Star", 4);
  Choose("BTN_Star", 3);
  stage.Shot("stars");
  GoTo("BTN_rate");
  EXPECT_FALSE(stage.Get<engine::System>().Opened().empty());
  stage.Shot("thanks");
  EXPECT_EQ(WentOn, 0);
  GoTo("BTN_Close");
  EXPECT_EQ(WentOn, 1);
  Wait(std::chrono::hours(1000));
  EXPECT_FALSE(Ask());
  EXPECT_EQ(WentOn, 1);
}

TEST_F(Rating, WaitsTwoDaysAfterEachRefusalAndGivesUpAfterFour) {
  Start();
  for (int refusal = 0; refusal < 4; ++refusal) {
    ASSERT_TRUE(Ask()) << refusal;
    GoTo("BTN_not_now");
    EXPECT_EQ(WentOn, refusal + 1);
    Wait(std::chrono::hours(47));
    EXPECT_FALSE(Ask());
    Wait(std::chrono::hours(refusal == 2 ? -1000 : 1));  // once the clock was fast
  }
  EXPECT_FALSE(Ask());
  EXPECT_TRUE(stage.Get<engine::System>().Opened().empty());
}

// What the lobby has to say by itself waits until then.
TEST_F(Rating, IsAskedForOnceChipsWereBoughtAtHome) {
  Start();
  Send(portal::OnIAPRewardCollected{});
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("RateAppScene"); }, 10_s));
  EXPECT_FALSE(stage.IsOpen("RewardScene"));
  stage.Run(1_s);
  GoTo("BTN_not_now");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("RewardScene"); }, 10_s));
}

TEST_F(Rating, AlsoTakesAFewWords) {
  Arrive();
  int finished = 0;
  stage.Get<core::UiBus>().On<portal::OnRateAppFinished>(&Lobby, [&](const auto&) { ++finished; });
  stage.Open<social::OpinionController>();
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("0/200"));
  EXPECT_FALSE(stage.Find("BTN_Send")->isEnabled());
  stage.Type("FLD_Opinion", std::string(210, 'a'));
  EXPECT_TRUE(stage.Shows("200/200"));
  GoTo("BTN_Send");
  EXPECT_EQ(finished, 1);
  EXPECT_FALSE(stage.IsOpen("OpinionScene"));
  const auto told = localportal::TrackedActions(stage.Portal()).back();
  EXPECT_EQ(told.action_name(), "feature.rate_app.opinion");
  EXPECT_EQ(told.meta(), R"({"opinion":")" + std::string(200, 'a') + R"("})");
}
