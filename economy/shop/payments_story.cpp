#include <QtGui/QWheelEvent>

#include "core/scene_utils.h"
#include "economy/shop/payments_controller.h"
#include "economy/store/store_purchaser.h"
#include "engine/doors/local_notifications.h"
#include "engine/doors/store.h"
#include "localportal/liveops/content.h"
#include "net/login_service.h"
#include "net/session_service.h"
#include "portal/chips/test_purse.h"
#include "portal/events.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/liveops/purchaser.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "quillongames/api/liveops/liveops.rpc.h"
#include "quillongames/api/payment/payment.rpc.h"
#include "shell/notifications/local_push_notifications_scheduler.h"
#include "shell/popup/news.h"
#include "shell/texts/mobile_localization.h"

using namespace stage::literals;
using core::SceneUtils;
using economy::PaymentsController;

namespace {

constexpr int64_t LargestPack = 750'000;

struct Shop : stage::Story {
  // The app is there before anybody has signed in, as it is when it starts.
  void Enter() {
    stage.Get<portal::IMobilePurchaser>();
    Player = std::atoll(stage::SignIn(stage).UserId.c_str());
    stage.Get<core::UiBus>().Send(portal::OnLobbyInitialized{});
    stage.Run(1_s);
  }
  int64_t Owned() { return stage.Portal().Get<localportal::Accounts>().Find(Player)->Chips; }
  engine::PlayStore& Store() { return stage.Get<engine::PlayStore>(); }
  void ComeToTheTill() {
    stage.Open<PaymentsController>();
    stage.Run(0.6_s);
    stage.Click("BTN_Pack0");
    stage.RunUntil([&] { return stage.IsOpen("TillScene"); });
    stage.Run(0.6_s);
  }
  void Buy() {
    ComeToTheTill();
    stage.Click("BTN_Pay");
  }
  // Until the player is told that the chips are on their way.
  void BuyWithoutLine() {
    stage.Portal().Switches().Fail(rpc::PaymentService::NotifyPayment::Path, engine::Status::Unavailable, 99);
    Buy();
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); });
    stage.Run(1_s);
  }
  int64_t Player = 0;
};

using ShopInAGame = portal::LobbyStory;

}  // namespace

TEST_F(Shop, SellsAPackThatIsCreditedOnce) {
  portal::TestPurse purse(stage);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Shot("shop");
  stage.Click("BTN_Pack0");
  stage.RunUntil([&] { return stage.IsOpen("TillScene"); });
  stage.Run(0.6_s);
  stage.Shot("till");
  EXPECT_TRUE(stage.Shows("750.000 fichas"));
  stage.Click("BTN_Pay");
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::PaymentsScene));
  stage.Click("BTN_Collect");
  stage.Run(7_s);
  EXPECT_EQ(purse.ShownGain(), LargestPack);
  EXPECT_EQ(purse.Gain(), LargestPack);
  EXPECT_TRUE(Store().Unconfirmed().empty());
}

TEST_F(Shop, AMouseWheelBringsTheSmallestPack) {
  Enter();
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Picture();  // all tiles take their places
  const auto* pack = stage.Find("BTN_Pack0");
  const QPointF at = pack->mapToScene({10, 10});
  QWheelEvent turn(at, at, {}, {0, -240}, Qt::NoButton, Qt::NoModifier, Qt::NoScrollPhase, false);
  QCoreApplication::sendEvent(&stage.Scenes().Window(), &turn);
  stage.Run(1_s);
  stage.Click("BTN_Pack5");
  stage.RunUntil([&] { return stage.IsOpen("TillScene"); });
  stage.Run(0.6_s);
  EXPECT_TRUE(stage.Shows("10.000 fichas"));
}

TEST_F(Shop, StandsAsBeforeWhenThePlayerTurnsBack) {
  Enter();
  const int64_t before = Owned();
  ComeToTheTill();
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("TillScene"));
  EXPECT_TRUE(stage.IsOpen(SceneUtils::PaymentsScene));
  Store().FailNext(engine::StoreFailure::PaymentDeclined);
  stage.Click("BTN_Pack0");
  stage.Run(1_s);
  stage.Click("BTN_Pay");
  stage.Run(1_s);
  stage.Shot("declined");
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
  EXPECT_FALSE(stage.IsOpen(SceneUtils::PaymentsScene));
  EXPECT_EQ(Owned(), before);
}

TEST_F(Shop, HandsOutTheFreeChipsAndCountsDown) {
  portal::TestPurse purse(stage);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_CollectHourlyBonus");
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
  stage.Run(1_s);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_EQ(purse.Gain(), 500);
  EXPECT_EQ(purse.ShownGain(), 500);
  stage.Get<shell::LocalPushNotificationsScheduler>();  // as if the player had come back
  const auto& device = static_cast<engine::PlayLocalNotifications&>(stage.Get<engine::LocalNotifications>());
  ASSERT_TRUE(device.Scheduled().contains(2));
  EXPECT_EQ(std::chrono::round<std::chrono::minutes>(*device.Scheduled().at(2).At - stage.Loop().Utc()).count(), 60);

  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Open<PaymentsController>();
  stage.Get<core::UiBus>().Send(portal::OnHourlyBonusUpdated{65});
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("00:01:05"));
  stage.Shot("german");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("00:01:04"));
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
}

TEST_F(Shop, CanBeLeftWhenItSellsNothing) {
  Enter();
  for (int i = 1; i <= 6; ++i) Store().Offer({.Id = "veltra.chips." + std::to_string(i), .IsAvailable = false});
  stage::SignIn(stage);  // the packs are fetched anew
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Shot("empty");
  EXPECT_EQ(stage.Find("BTN_Pack0"), nullptr);
  stage.Click("BTN_ClosePopup");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::PaymentsScene));
}

// The app dies at each step between the tap and the credit.
TEST_F(Shop, EnduranceCreditsAPurchaseOnceWhereverTheAppDies) {
  using Record = rpc::PaymentService::RecordPaymentTry;
  using Notify = rpc::PaymentService::NotifyPayment;
  auto& switches = stage.Portal().Switches();
  struct Death {
    const char* When;
    std::function<void()> Prepare;
    bool IsPaid;
    bool HasTill = true;
    bool IsCollected = false;  // the next run has nothing to tell
  };
  const Death deaths[] = {
      {"before the attempt is noted", [&] { switches.Silence(Record::Path); }, false, false},
      {"at the till", [] {}, false, false},
      {"in the store", [&] { Store().HoldPurchases(); }, false},
      {"when it has paid", [&] { switches.Silence(Notify::Path); }, true},
      {"when the line is gone", [&] { switches.Fail(Notify::Path, engine::Status::Unavailable, 99); }, true},
      {"when the chips are credited", [&] { switches.LoseAnswer(Notify::Path, 99); }, true},
      {"before the player has collected them", [] {}, true, true, true},
  };
  for (const auto& death : deaths) {
    SCOPED_TRACE(death.When);
    stage.Restart();
    Enter();
    const int64_t before = Owned();
    death.Prepare();
    stage.Open<PaymentsController>();
    stage.Run(0.6_s);
    stage.Click("BTN_Pack0");
    stage.Run(1_s);
    if (death.HasTill) stage.Click("BTN_Pay");
    stage.Run(2_s);
    stage.Restart();
    switches.Clear();
    Enter();
    stage.Run(2_s);
    EXPECT_EQ(Owned() - before, death.IsPaid ? LargestPack : 0);
    EXPECT_EQ(stage.IsOpen(SceneUtils::RewardScene), death.IsPaid && !death.IsCollected);
    EXPECT_TRUE(Store().Unconfirmed().empty());
  }
}

// It lives on, and the line comes back.
TEST_F(Shop, EnduranceCompletesWhatIsPaidForWithTheNextTap) {
  Enter();
  const int64_t before = Owned();
  BuyWithoutLine();
  stage.Shot("on its way");
  EXPECT_EQ(Store().Unconfirmed().size(), 1U);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Portal().Switches().Clear();
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Shot("paid for");
  EXPECT_FALSE(stage.Find("BTN_Pack0")) << "there is nothing to pay";
  stage.Click("BTN_CollectPaid");
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
  EXPECT_EQ(Owned() - before, LargestPack);
  EXPECT_TRUE(Store().Unconfirmed().empty());
}

TEST_F(Shop, EnduranceBringsWhatIsPaidForWhenTheLineIsBack) {
  Enter();
  const int64_t before = Owned();
  BuyWithoutLine();
  stage.Click("BTN_Success");
  stage.Run(40_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "told once";
  stage.Portal().Get<localportal::LiveOpsContent>().Set({});  // the pack is sold no more
  stage.Portal().Switches().Clear();
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); }, 20_s);
  stage.Run(1_s);
  stage.Shot("here they are");
  EXPECT_EQ(Owned() - before, LargestPack);
  EXPECT_TRUE(Store().Unconfirmed().empty());
}

// Whoever plays on the device next has not paid for it.
TEST_F(Shop, KeepsAPurchaseForThePlayerWhoPaid) {
  Enter();
  const int64_t buyer = Player, before = Owned();
  auto& switches = stage.Portal().Switches();
  switches.Silence(rpc::PaymentService::NotifyPayment::Path);
  Buy();
  stage.Run(2_s);
  stage.Restart();
  switches.Clear();
  stage.Get<portal::IMobilePurchaser>();
  struct : engine::Owner {
  } somebodyElse;
  int64_t other = 0;
  stage.Get<net::LoginService>().LoginGuest(
      "a-guest-with-a-proof-of-another-kind",
      {&somebodyElse, [&](const net::OnLogin& answer) { other = std::atoll(answer.Data.UserId.c_str()); }});
  stage.RunUntil([&] { return other && !stage.Get<net::SessionService>().SessionID().empty(); });
  ASSERT_NE(other, buyer);
  const auto chipsOf = [&](int64_t player) { return stage.Portal().Get<localportal::Accounts>().Find(player)->Chips; };
  const int64_t others = chipsOf(other);
  stage.Get<core::UiBus>().Send(portal::OnLobbyInitialized{});
  stage.Run(2_s);
  EXPECT_EQ(chipsOf(other), others);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::RewardScene));
  EXPECT_FALSE(stage.Get<economy::StorePurchaser>().IsPendingPurchase()) << "they can buy for themselves";

  stage.Restart();
  Enter();
  ASSERT_EQ(Player, buyer);
  stage.Run(2_s);
  EXPECT_EQ(Owned() - before, LargestPack);
  EXPECT_TRUE(stage.IsOpen(SceneUtils::RewardScene));
  EXPECT_TRUE(Store().Unconfirmed().empty());
}

TEST_F(Shop, CanBeLeftWhileThePortalIsSilent) {
  Enter();
  const int64_t before = Owned();
  auto& switches = stage.Portal().Switches();
  switches.Delay(rpc::PaymentService::NotifyPayment::Path, 3);
  Buy();
  stage.Run(1_s);
  stage.Shot("buying");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::PaymentsScene));
  stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
  EXPECT_EQ(Owned() - before, LargestPack);
}

TEST_F(Shop, SaysThatNothingWasPaidBeforeTheTillOpens) {
  Enter();
  auto& switches = stage.Portal().Switches();
  const auto fails = [&] {
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 30_s);
    stage.Run(0.6_s);
    const bool isUnpaid(stage.Shows(shell::MobileLocalization::Get("PURCHASE_NOT_PAID")));
    EXPECT_NE(isUnpaid, bool(stage.Shows(shell::MobileLocalization::Get("PURCHASE_REJECTED_DESCRIPTION"))));
    stage.Shot(isUnpaid ? "not paid" : "perhaps paid");
    stage.Click("BTN_Success");
    stage.Run(1_s);
    switches.Clear();
    return !isUnpaid;
  };
  switches.Fail(rpc::PaymentService::RecordPaymentTry::Path, engine::Status::Internal, 9);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_Pack0");
  EXPECT_FALSE(fails());
  switches.Fail(rpc::PaymentService::NotifyPayment::Path, engine::Status::InvalidArgument, 9);
  Buy();
  EXPECT_TRUE(fails());
}

TEST_F(Shop, LeadsOutOfAPurchaseThatNobodyAnswers) {
  Enter();
  auto& switches = stage.Portal().Switches();
  switches.Delay(rpc::PaymentService::RecordPaymentTry::Path, 15);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_Pack0");
  stage.Run(5_s);
  EXPECT_FALSE(stage.Find("BTN_ClosePopup"));
  stage.Run(6_s);
  stage.Shot("no answer");
  stage.Click("BTN_ClosePopup");
  stage.Run(10_s);
  EXPECT_FALSE(stage.IsOpen("TillScene")) << "the player has gone elsewhere";
}

// Two were paid for while the line was gone. One tap completes both, and each shows its chips.
TEST_F(Shop, EnduranceShowsTheChipsOfEachPurchase) {
  portal::TestPurse purse(stage);
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::PaymentService::NotifyPayment::Path, engine::Status::Unavailable, 99);
  for (const char* pack : {"veltra.chips.1", "veltra.chips.6"}) Store().Deliver({.ItemId = pack});
  stage.Run(3_s);
  switches.Clear();
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Shot("something is paid for");
  EXPECT_FALSE(stage.Find("BTN_ClosePopup"));
  stage.Click("BTN_CollectPaid");
  for (int reward = 0; reward < 2; ++reward) {
    stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); });
    stage.Run(1_s);
    stage.Shot("reward");
    stage.Click("BTN_Close");
    stage.Run(1_s);
  }
  EXPECT_FALSE(stage.IsOpen(SceneUtils::RewardScene));
  EXPECT_EQ(purse.Gain(), 10'000 + LargestPack);
  EXPECT_EQ(purse.ShownGain(), purse.Gain());
}

TEST_F(Shop, CanBeLeftWhileTheFreeChipsAreOnTheirWay) {
  portal::TestPurse purse(stage);
  stage.Portal().Switches().Delay(rpc::LiveOps::Callback::Path, 4);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_CollectHourlyBonus");
  stage.Run(1_s);
  stage.Shot("waiting");
  stage.Click("BTN_ClosePopup");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::PaymentsScene));
  stage.Run(4_s);
  EXPECT_FALSE(stage.IsOpen(SceneUtils::RewardScene)) << "the player may be in a game by now";
  EXPECT_EQ(purse.ShownGain(), 500);
}

TEST_F(Shop, GivesFreeChipsToNobodyElse) {
  portal::TestPurse purse(stage);
  stage.Portal().Switches().Delay(rpc::LiveOps::Callback::Path, 3);
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_CollectHourlyBonus");
  stage.Click("BTN_ClosePopup");
  stage.Run(1_s);
  struct : engine::Owner {
  } somebodyElse;
  stage.Get<core::UiBus>().On<portal::OnHourlyBonusCollected>(
      &somebodyElse, [](const auto&) { ADD_FAILURE() << "they can still collect theirs"; });
  EXPECT_EQ(purse.GainOfTheNextPlayer(), 0);
  EXPECT_EQ(purse.Gain(), 500);
}

// A line that drops there has the whole balance read.
TEST_F(ShopInAGame, CountsFreeChipsOnceThoughTheBalanceIsReadBeforeTheyAreCollected) {
  Offer({"1-lobby", "2-popups", "3-bonuses"});
  Enter();
  Build("Ballomar");
  stage.Click(BingoTile());
  ASSERT_TRUE(stage.RunUntil([&] { return IsGameOpen(); }));
  Send(portal::OnGameReady{portal::GameIds::Bingo});
  stage.Open<PaymentsController>();
  stage.Run(0.6_s);
  stage.Click("BTN_CollectHourlyBonus");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); }));
  stage.Get<portal::Purse>().Read();
  stage.Run(1_s);
  stage.Click("BTN_Collect");
  stage.Run(7_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips,
            stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips);
}

// Its reward waits until the hand is over, but they can be staked in it.
TEST_F(Shop, PutsLateChipsIntoTheBarBeforeTheirRewardComes) {
  portal::TestPurse purse(stage);
  std::optional<shell::News::Pause> hand(std::in_place);
  Store().Deliver({.ItemId = "veltra.chips.6"});
  stage.Run(3_s);
  ASSERT_FALSE(stage.IsOpen(SceneUtils::RewardScene));
  EXPECT_EQ(purse.Gain(), LargestPack);
  EXPECT_EQ(purse.ShownGain(), LargestPack);
  hand.reset();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); }));
  stage.Run(1_s);
  EXPECT_EQ(purse.ShownGain(), 0) << "it is about to add them";
  stage.Click("BTN_Collect");
  stage.Run(7_s);
  EXPECT_EQ(purse.ShownGain(), LargestPack);
}

TEST_F(Shop, ShowsLateChipsAlsoWhileItCloses) {
  Enter();
  stage.Portal().Switches().Delay(rpc::PaymentService::NotifyPayment::Path, 0.5);
  Store().Deliver({.ItemId = "veltra.chips.6"});
  stage.Open<PaymentsController>();
  stage.Run(0.4_s);
  stage.Press(Qt::Key_Escape);
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen(SceneUtils::RewardScene); }));
}
