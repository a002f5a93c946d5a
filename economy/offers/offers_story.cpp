#include <algorithm>
#include <array>
#include <cmath>

#include "economy/offers/super_daily_bonus_controller.h"
#include "engine/doors/store.h"
#include "liveops/live_ops_manager.h"
#include "localportal/accounts/accounts.h"
#include "net/session_service.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/hud/offer_button_component.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "quillongames/api/payment/payment.rpc.h"
#include "shell/scene_management.h"

using namespace stage::literals;

namespace {

// A player in the lobby, with today's offer.
struct Offers : portal::LobbyStory {
  int64_t Owned() {
    const auto player = std::atoll(stage.Get<net::SessionService>().UserId().c_str());
    return stage.Portal().Get<localportal::Accounts>().Find(player)->Chips;
  }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  // Live-ops has these files' content for some decision points, so that nothing else opens by itself.
  void EnterWith(const std::vector<std::string>& points, const std::string& language = "en") {
    std::vector<liveops::api::Liveops> content(4);
    for (size_t i = 0; i < content.size(); ++i) {
      static constexpr std::array Files = {"1-lobby", "2-popups", "3-bonuses", "4-open-game"};
      const auto text = engine::Packed::Read("liveops/" + std::string(Files[i]) + ".textproto").Data;
      google::protobuf::TextFormat::ParseFromString(text, &content[i]);
      auto& entries = *content[i].mutable_ops();
      for (int at = entries.size() - 1; i > 0 && at >= 0; --at)
        if (std::find(points.begin(), points.end(), entries[at].key()) == points.end()) entries.DeleteSubrange(at, 1);
    }
    stage.Portal().Get<localportal::LiveOpsContent>().Set(std::move(content));
    Enter({}, language);
    stage.Run(1_s);
  }
  void Wait(const char* scene) {
    stage.RunUntil([&] { return stage.IsOpen(scene); });
    stage.Run(0.8_s);
  }
  void Pay() {
    Wait("TillScene");
    stage.Click("BTN_Pay");
  }
};

}  // namespace

TEST_F(Offers, AreExplainedSoldAndThenGone) {
  EnterWith({"OnOfferButton", "AfterPayment"});
  const int64_t before = Owned();
  stage.Shot("lobby");
  stage.Click("BTN_OFFER");
  stage.Run(0.1_s);
  stage.Shot("growing");
  Wait("OfferDialogScene");
  stage.Shot("explained");
  stage.Click("BTN_CloseDialog");
  Wait("LiveOpsPopupScene");
  stage.Shot("offer");
  EXPECT_TRUE(stage.Shows("Buy for $4.99"));
  EXPECT_TRUE(stage.Shows("55,000 chips instead of 27,500"));
  stage.Click("BTN_Success");
  Pay();
  Wait("RewardScene");
  stage.Click("BTN_Collect");
  stage.Run(6_s);
  stage.Run(4_s);
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));
  EXPECT_FALSE(stage.Find("BTN_OFFER")) << "until tomorrow";
  EXPECT_FALSE(stage.Get<portal::ShopVisit>().IsFromOfferButton);
  EXPECT_EQ(Owned() - before, 55'000);
  EXPECT_EQ(Shown(), Owned());
}

TEST_F(Offers, SayOneThingAfterAnotherOnceFreeChipsHaveCome) {
  EnterWith({});
  liveops::api::Operations content;
  google::protobuf::TextFormat::ParseFromString(
      "operations { show_popup { title: 'First' buttons { text: 'OK' operation { nop {} } } } }"
      "operations { show_popup { title: 'Second' buttons { text: 'OK' operation { nop {} } } } }",
      &content);
  stage.Get<liveops::LiveOpsManager>().RefreshDecisionPoint("AfterPayment", &content);
  Send(portal::OnHourlyBonusCollectedFinished{});
  for (const char* title : {"First", "Second"}) {
    Wait("LiveOpsPopupScene");
    EXPECT_TRUE(stage.Shows(title));
    stage.Click("BTN_Success");
    stage.Run(0.5_s);
  }
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));
}

// What operators say after a purchase waits until the player has come home.
TEST_F(Offers, SayNothingOverAGameAfterAPurchase) {
  EnterWith({});
  liveops::api::Operations content;
  google::protobuf::TextFormat::ParseFromString(
      "operations { show_popup { title: 'Enjoy!' buttons { text: 'OK' operation { nop {} } } } }", &content);
  stage.Get<liveops::LiveOpsManager>().RefreshDecisionPoint("AfterPayment", &content);
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  Send(portal::OnIAPRewardCollected{});
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen("LiveOpsPopupScene"));
  Send(portal::OnGameReady{portal::GameIds::Bingo});
  TheLobby().CloseCurrentGame();
  Wait("LiveOpsPopupScene");
  EXPECT_TRUE(stage.Shows("Enjoy!"));
}

TEST_F(Offers, AskNobodyForARatingAfterFreeChips) {
  EnterWith({});
  liveops::api::Operations content;
  google::protobuf::TextFormat::ParseFromString(
      "operations { show_app_rating_popup {} }"
      "operations { show_popup { title: 'Enjoy!' buttons { text: 'OK' operation { nop {} } } } }",
      &content);
  stage.Get<liveops::LiveOpsManager>().RefreshDecisionPoint("AfterPayment", &content);
  for (int gift = 0; gift < 2; ++gift) {
    Send(portal::OnHourlyBonusCollectedFinished{});
    Wait("LiveOpsPopupScene");
    EXPECT_TRUE(stage.Shows("Enjoy!"));
    stage.Click("BTN_Success");
    stage.Run(3_s);
    EXPECT_EQ(stage.Get<shell::SceneManagement>().OpenModulesCount(), 0);
  }
}

// The answer to the payment gets lost, and the table tells the new balance before the reward does.
TEST_F(Offers, BoughtChipsStandInTheBarOnceAlsoInAGame) {
  EnterWith({"OnShowIAP"});
  Build("Ballomar");
  OpenBingo();
  stage.Portal().Switches().LoseAnswer(rpc::PaymentService::NotifyPayment::Path, 99);
  stage.Get<engine::PlayStore>().Deliver({.ItemId = "veltra.chips.6"});
  stage.Run(3_s);
  stage.Get<portal::Purse>().Read();
  stage.Run(1_s);
  stage.Portal().Switches().Clear();
  stage.Scenes().Load(core::SceneUtils::PaymentsScene);
  stage.RunUntil([&] { return stage.Find("BTN_CollectPaid"); });
  stage.Run(0.6_s);
  stage.Click("BTN_CollectPaid");
  Wait("RewardScene");
  stage.Click("BTN_Collect");
  stage.Run(7_s);
  EXPECT_TRUE(IsGameOpen());
  EXPECT_EQ(Shown(), Owned());
}

// Paid for, and then the line is gone: the player hears that the chips will come, and they do.
TEST_F(Offers, EnduranceTellThatPaidChipsComeLater) {
  EnterWith({"OnOfferButton"});
  const int64_t before = Owned();
  stage.Click("BTN_OFFER");
  Wait("OfferDialogScene");
  stage.Click("BTN_CloseDialog");
  Wait("LiveOpsPopupScene");
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::PaymentService::NotifyPayment::Path, engine::Status::Unavailable, 99);
  stage.Click("BTN_Success");
  Pay();
  Wait("QuestionScene");
  stage.Shot("on their way");
  EXPECT_TRUE(stage.Shows("Your chips are on their way"));
  EXPECT_FALSE(stage.Shows("The purchase isn't complete. Please try again."));
  stage.Run(2_s);
  switches.Clear();
  Send(portal::OnLobbyInitialized{});
  Wait("RewardScene");
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "they are here";
  stage.Click("BTN_Close");
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen("OfferDialogScene")) << "nobody has asked for it";
  EXPECT_EQ(Owned() - before, 55'000);
  EXPECT_EQ(Shown(), Owned());
}

TEST_F(Offers, CountDownAndComeAnew) {
  EnterWith({"OnOfferButton"}, "de");
  const auto* offer = stage.Scenes().FindComponent<portal::OfferButtonComponent>();
  const auto timeLeft = [&] { return offer->property("timeLeft").toString().toStdString(); };
  stage.Loop().SetUtc(std::chrono::ceil<std::chrono::days>(stage.Loop().Utc()) - std::chrono::seconds(4));
  stage.Run(1.5_s);
  EXPECT_EQ(timeLeft().substr(0, 7), "00:00:0");
  stage.Run(5_s);
  EXPECT_EQ(timeLeft().substr(0, 6), "23:59:");
  stage.Click("BTN_OFFER");
  Wait("OfferDialogScene");
  stage.Shot("german");
}

TEST_F(Offers, HoldNobodyWhomThePortalDoesNotAnswer) {
  EnterWith({"AfterDailyBonus"});
  Send(portal::OnProgressiveDailyBonusCollected{});
  Wait("SuperDailyBonusScene");
  stage.Portal().Switches().Silence(rpc::PaymentService::RecordPaymentTry::Path);
  stage.Click("BTN_PaySpin");
  stage.Run(21_s);
  stage.Click("BTN_CloseOffer");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SuperDailyBonusScene"));
}

TEST_F(Offers, ComeBackAfterALostLine) {
  EnterWith({"OnOfferButton"});
  stage.Portal().Switches().Fail(rpc::LiveOps::Refresh::Path, engine::Status::Unavailable, 9);
  Send(portal::OnLobbyInitialized{});
  stage.RunUntil([&] { return !stage.Find("BTN_OFFER"); });
  stage.Portal().Switches().Clear();
  stage.RunUntil([&] { return stage.Find("BTN_OFFER"); }, 40_s);
}

TEST_F(Offers, APaidWheelStopsOnWhatItPays) {
  EnterWith({"AfterDailyBonus"});
  const int64_t before = Owned();
  Send(portal::OnProgressiveDailyBonusCollected{});
  Wait("SuperDailyBonusScene");
  stage.Shot("offer");
  EXPECT_TRUE(stage.Shows("Spin for $2.99"));
  stage.Click("BTN_PaySpin");
  Wait("TillScene");
  stage.Shot("till");
  stage.Click("BTN_TillBack");
  stage.Run(1_s);
  stage.Shot("turned back");
  stage.Click("BTN_PaySpin");
  Pay();
  stage.RunUntil([&] { return stage.Find("BTN_Spin"); });
  stage.Run(0.6_s);
  stage.Shot("paid");
  EXPECT_FALSE(stage.Find("BTN_CloseOffer"));
  stage.Click("BTN_Spin");
  stage.Run(6.8_s);
  stage.Shot("won");
  const auto& wheel = *stage.Scenes().FindComponent<economy::SuperDailyBonusController>();
  const int64_t credited = Owned() - before;
  EXPECT_GT(credited, 0);
  EXPECT_EQ(wheel.property("prize").toString().remove(QLatin1Char(',')).toLongLong(), credited);
  const auto prizes = wheel.property("prizes").toStringList();
  const double turn = wheel.property("turn").toDouble() * double(prizes.size()) / 360;
  const auto slice = (8 * prizes.size() - qsizetype(std::lround(turn))) % prizes.size();
  EXPECT_EQ(prizes[slice], wheel.property("prize").toString());
  EXPECT_GE(wheel.property("turn").toDouble(), 3 * 360);
  stage.Click("BTN_Collect");
  stage.Run(6_s);
  EXPECT_FALSE(stage.IsOpen("SuperDailyBonusScene"));
  EXPECT_EQ(Shown(), Owned());
}

// An earlier purchase is completed first; the wheel stands as before.
TEST_F(Offers, APaidWheelWaitsForAnEarlierPurchase) {
  EnterWith({"AfterDailyBonus", "OnShowIAP"});
  const int64_t before = Owned();
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::PaymentService::NotifyPayment::Path, engine::Status::Unavailable, 99);
  stage.Get<engine::PlayStore>().Deliver({.ItemId = "veltra.chips.1"});
  stage.Run(3_s);
  switches.Clear();
  Send(portal::OnProgressiveDailyBonusCollected{});
  Wait("SuperDailyBonusScene");
  stage.Click("BTN_PaySpin");
  Wait("RewardScene");
  stage.Shot("earlier purchase");
  EXPECT_EQ(Owned() - before, 10'000);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Shot("offered again");
  EXPECT_TRUE(stage.Find("BTN_CloseOffer"));
  stage.Click("BTN_PaySpin");
  Pay();
  stage.RunUntil([&] { return stage.Find("BTN_Spin"); });
}

// On a season's last day it says so, and no longer when the next one begins, also if it has stood open since.
TEST_F(Offers, APaidWheelIsDressedAnewEachDay) {
  using namespace std::chrono;
  stage.Loop().SetUtc(sys_days(2027y / January / 7) - seconds(40));
  EnterWith({"AfterDailyBonus", "OnShowIAP"});
  const auto wheel = [&] { return stage.Get<liveops::LiveOpsService>().GetSuperBonusData().value(); };
  EXPECT_TRUE(wheel().ItsLastChance);
  stage.Get<portal::SuperDailyBonusSkinController>().Show(wheel());
  Wait("SuperDailyBonusScene");
  const std::string lastChance = shell::MobileLocalization::Get("SUPERDAILYBONUS_LAST_CHANCE");
  EXPECT_TRUE(stage.Shows(lastChance));
  EXPECT_TRUE(stage.RunUntil([&] { return !wheel().ItsLastChance; }, 90_s));
  EXPECT_FALSE(stage.Shows(lastChance));
  EXPECT_EQ(wheel().Skin, liveops::api::ShowSuperDailyBonus::SKIN_NORMAL);
}

TEST_F(Offers, APaidWheelIsDressedForTheSeason) {
  EnterWith({"AfterDailyBonus"}, "de");
  auto offer = *stage.Get<liveops::LiveOpsService>().GetSuperBonusData();
  using Wheel = liveops::api::ShowSuperDailyBonus;
  for (int skin = Wheel::SKIN_NORMAL; skin <= Wheel::Skin_MAX; ++skin) {
    if (!Wheel::Skin_IsValid(skin)) continue;
    offer.Skin = Wheel::Skin(skin);
    offer.ItsLastChance = skin % 2 == 0;
    stage.Get<portal::SuperDailyBonusSkinController>().Show(offer);
    Wait("SuperDailyBonusScene");
    stage.Shot(Wheel::Skin_Name(offer.Skin));
    stage.Click("BTN_CloseOffer");
    stage.RunUntil([&] { return !stage.IsOpen("SuperDailyBonusScene"); });
    stage.Run(0.5_s);
  }
}
