#include "liveops/bonuses.h"

#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "engine/device.h"
#include "liveops/live_ops_service.h"
#include "localportal/accounts/accounts.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace liveops;

namespace {

template <class Message>
std::shared_ptr<const Message> Parsed(const std::string& text) {
  auto message = std::make_shared<Message>();
  EXPECT_TRUE(google::protobuf::TextFormat::ParseFromString(text, message.get()));
  return message;
}

struct BonusTest : stage::Story, engine::Owner {
  BonusTest() { Me = std::atoll(stage::SignIn(stage).UserId.c_str()); }
  LiveOpsService& Live() { return stage.Get<LiveOpsService>(); }
  int64_t Chips() { return stage.Portal().Get<localportal::Accounts>().Find(Me)->Chips; }
  // The chips that claiming it brought, or why it brought none.
  std::string Collect(const Bonus& bonus) {
    const int64_t before = Chips();
    std::string outcome;
    bonus.CollectBonus({this, [&](const OnSendCallbackResponse& answer) {
                          outcome = answer ? std::to_string(Chips() - before) : answer.Error;
                        }});
    stage.RunUntil([&] { return !outcome.empty(); });
    return outcome;
  }
  int64_t Me;
};

}  // namespace

TEST(Bonuses, TheWheelKnowsItsPrizeAndItsButton) {
  const auto wheel = [](const std::string& winner, const std::string& buttons) {
    return DailyBonus(
        Parsed<api::ShowRoulette>("values { economic_resource { type: 'chips' amount: 5 } } "
                                  "values { economic_resource { type: 'gold' amount: 7 } } "
                                  "winner_position: " +
                                  winner + buttons));
  };
  const auto won =
      wheel("1", " buttons { text: 'a' order: 3 } buttons { text: 'b' order: 1 } buttons { text: 'c' order: 1 }");
  EXPECT_EQ(won.WonPrize->Type, "gold");
  EXPECT_EQ(won.WonPrize->Value, 7);
  EXPECT_EQ(won.CollectButton->text(), "b");
  EXPECT_FALSE(wheel("2", "").WonPrize);
  EXPECT_FALSE(wheel("2", "").CollectButton);
}

TEST(Bonuses, TheCalendarKnowsItsDay) {
  const auto today = [](const std::string& steps) {
    return ProgressiveDailyBonus(Parsed<api::ShowProgressiveBonus>(steps)).GetCurrentStep();
  };
  EXPECT_EQ(today("steps {} steps { current: true } steps { current: true }"), 1);
  EXPECT_EQ(today("steps {}"), -1);
}

TEST_F(BonusTest, ClaimingSendsBackWhatThePortalGaveWithTheDevice) {
  const auto wheel = Live().GetBonusData();
  ASSERT_TRUE(wheel && wheel->WonPrize);
  EXPECT_EQ(wheel->Title, "Welcome");
  EXPECT_EQ(Collect(*wheel), std::to_string(wheel->WonPrize->Value));
  const auto sent = stage.Portal().ArrivalsOf<rpc::LiveOps::Callback>().at(0);
  auto request = sent.As<api::CallbackRequest>();
  EXPECT_EQ(request.device_id(), stage.Get<engine::Device>().Id());
  EXPECT_EQ(sent.Who.Entry("x-sharding-key"), "");
  request.clear_device_id();
  EXPECT_EQ(request.SerializeAsString(), wheel->CollectButton->callback_request().SerializeAsString());

  EXPECT_THAT(Collect(*wheel), testing::HasSubstr("claimed already"));
  EXPECT_THAT(Collect(Bonus()), testing::HasSubstr("cannot be claimed"));
}

TEST_F(BonusTest, TheCalendarGoesOnEachDay) {
  EXPECT_EQ(Live().GetProgressiveBonusData()->GetCurrentStep(), 0);
  EXPECT_EQ(Collect(*Live().GetProgressiveBonusData()), "1000");
  stage::SignIn(stage);
  const auto tomorrow = Live().GetProgressiveBonusData();
  EXPECT_EQ(tomorrow->GetCurrentStep(), 1);
  const auto countdown = Live().CountdownOf(tomorrow->CollectButton->behaviour().recurrent_timer());
  EXPECT_FALSE(countdown.IsOver());
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::seconds(countdown.SecondsLeft()));
  EXPECT_EQ(Collect(*tomorrow), "1500");
}

TEST_F(BonusTest, EachVideoOfTheDayPaysOnce) {
  for (const char* chips : {"250", "300"}) {
    const auto videos = Live().GetVideoAdPopup();
    EXPECT_EQ(Collect(Bonus{.CollectButton = {videos, &videos->collect_button()}}), chips);
    Live().Refresh<api::AfterVideoAd>({this, [&](const OnSendRefreshResponse& answer) {
                                         const auto& operation = answer.Data.liveops().ops(0).value().operations(0);
                                         Live().RefreshVideoAdPopup(operation.show_video_ad_popup().video_ads());
                                       }});
    stage.Run(0.1_s);
    EXPECT_EQ(Live().GetVideoAdPopup()->stage(), videos->stage() + 1);
  }
}
