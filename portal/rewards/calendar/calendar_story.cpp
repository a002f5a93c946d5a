#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "liveops/live_ops_service.h"
#include "portal/chips/test_purse.h"
#include "portal/events.h"
#include "portal/rewards/calendar/progressive_daily_bonus_controller.h"
#include "shell/texts/mobile_localization.h"
#include "telemetry/deeplinks/deep_link_manager.h"

using namespace stage::literals;
using namespace portal;

namespace {

struct Calendar : stage::Story, engine::Owner {
  Calendar() {
    stage.Get<core::UiBus>().On<OnProgressiveDailyBonusCollected>(this, [this](const auto&) { ++Collected; });
    stage.Get<core::UiBus>().On<telemetry::DeepLinkEvents::OnInternalDeepLink>(
        this, [this](const auto& event) { Link = event.Uri; });
  }
  void Open() {
    stage.Open<ProgressiveDailyBonusController>({});
    stage.Run(1.5_s);
  }
  // A calendar that live-ops could send, with this prize today.
  void Offer(const std::string& prize) {
    liveops::api::Liveops content;
    const std::string text =
        "ops { key: 'OnShowPDB' value { operations { show_progressive_bonus { title: 'LIVEOPS_CALENDAR_TITLE' "
        "steps { step: 1 economic_resource { type: 'chips' amount: 1000 } } steps { step: 2 current: true " +
        prize +
        " } steps { step: 3 economic_resource { type: 'chips' amount: 9000 } } steps { step: 4 } "
        "button { callback_request {} } } } } }";
    ASSERT_TRUE(google::protobuf::TextFormat::ParseFromString(text, &content));
    if (prize.empty()) {  // or one that only newer apps know
      auto& calendar = *content.mutable_ops(0)->mutable_value()->mutable_operations(0);
      auto& today = *calendar.mutable_show_progressive_bonus()->mutable_steps(1);
      today.GetReflection()->MutableUnknownFields(&today)->AddVarint(30, 1);
    }
    stage.Get<liveops::LiveOpsService>().SetLiveops({content});
  }
  TestPurse Purse{stage};
  int Collected = 0;
  std::string Link;
};

}  // namespace

TEST_F(Calendar, PaysTodaysPrizeAndTomorrowTheNext) {
  stage.Open<ProgressiveDailyBonusController>({.delay = 1});
  stage.Run(1.3_s);
  stage.Shot("rising");
  stage.Run(1.3_s);
  EXPECT_TRUE(stage.Shows("Día 01"));
  EXPECT_FALSE(stage.Find("BTN_Close"));
  stage.DoubleClick("BTN_Collect");
  EXPECT_EQ(Purse.ShownGain(), 1000);
  stage.Run(0.9_s);
  stage.Shot("collected");
  EXPECT_EQ(Purse.Gain(), 1000);
  stage.Click("BTN_Continue");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("ProgressiveDailyBonusScene"));
  EXPECT_EQ(Collected, 1);

  // The next prize has to wait until tomorrow.
  Purse.SignIn();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  Open();
  EXPECT_TRUE(stage.Shows("ABGEHOLT"));
  EXPECT_TRUE(stage.Shows("Nächstes Geschenk in "));
  stage.Click("BTN_Collect");
  EXPECT_EQ(Purse.ShownGain(), 0);
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("ProgressiveDailyBonusScene"));
}

TEST_F(Calendar, TakesBackWhatTheBackendRefuses) {
  Open();
  stage.Portal().Switches().Fail(rpc::LiveOps::Callback::Path, engine::Status::FailedPrecondition);
  stage.Click("BTN_Collect");
  stage.Run(0.5_s);
  EXPECT_EQ(Purse.ShownGain(), 0);
  EXPECT_FALSE(stage.IsOpen("ProgressiveDailyBonusScene"));
  EXPECT_EQ(Collected, 0);
}

TEST_F(Calendar, CanBeLeftWhenNobodyAnswers) {
  Open();
  stage.Portal().Switches().Silence(rpc::LiveOps::Callback::Path);
  stage.Click("BTN_Collect");
  stage.Run(11_s);
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("ProgressiveDailyBonusScene"));
}

TEST_F(Calendar, KeepsTheDayOfAPrizeThatIsNewerThanTheApp) {
  for (const char* prize : {"", "economic_resource { type: 'gold' amount: 50 }"}) {
    Offer(prize);
    Open();
    const auto* calendar = stage.Scenes().FindComponent<ProgressiveDailyBonusController>();
    EXPECT_EQ(calendar->property("days").toList().size(), 3) << "the fourth has no prize";
    stage.Shot("newer");
    stage.Click("BTN_Collect");
    stage.Run(0.8_s);
    EXPECT_EQ(Purse.ShownGain(), 0);
    stage.Click("BTN_Continue");
    stage.Run(0.5_s);
  }
  EXPECT_EQ(Collected, 2);
}

TEST_F(Calendar, LeadsToWhereThePrizeIsUsed) {
  Offer("bingo_resource { amount: 5 prize: 90 }");
  Open();
  stage.Click("BTN_Collect");
  stage.Run(0.8_s);
  EXPECT_TRUE(stage.Shows("05 cartones de bingo para partidas con premio de 90."));
  stage.Click("BTN_Continue");
  stage.Run(0.5_s);
  EXPECT_EQ(Link, "veltrajuegos://link?play=Bingo&subGame=Ballomar");

  stage.Get<profile::UserSessionData>().Gender = profile::UserGender::Female;
  Offer("bazaar_resource { item_id: 42 }");
  Open();
  stage.Click("BTN_Collect");
  stage.Run(0.8_s);
  stage.Click("BTN_Continue");
  stage.Run(0.5_s);
  EXPECT_EQ(Link, "veltrajuegos://link?open=bazar");
  EXPECT_EQ(Purse.ShownGain(), 0);
}
