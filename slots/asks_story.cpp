// What the slots' platform asks a player: its calendar and its offers; and the testers' door to all popups.
#include "core/game_manager.h"
#include "diagnostics/tools/game_console.h"
#include "localportal/klavion/coupons.h"
#include "localportal/klavion/daily_bonus.h"
#include "localportal/klavion/notices.h"
#include "quillongames/api/payment/payment.rpc.h"
#include "shell/popup/news.h"
#include "slots/slots_on_stage.h"
#include "slots/wins/slots_wheel_controller.h"

using namespace slots;

namespace {

struct Asks : OnStage {
  bool Comes(const char* scene) {
    return stage.RunUntil([&] { return stage.IsOpen(scene); }, 60_s);
  }
  bool Goes(const char* scene) {
    return stage.RunUntil([&] { return !stage.IsOpen(scene); }, 60_s);
  }
  void Write(const std::string& line) { stage.Get<diagnostics::GameConsole>().CheckCommand(line); }
  // At the till of the store on this machine.
  void Pay() {
    ASSERT_TRUE(Comes("TillScene"));
    stage.Run(1_s);
    stage.Click("BTN_Pay");
  }
  void CollectReward() {
    ASSERT_TRUE(Comes("RewardScene"));
    stage.Run(1_s);
    stage.Click("BTN_Collect");
    ASSERT_TRUE(Goes("RewardScene"));
    stage.Run(3_s);
    EXPECT_EQ(Shown(), AtThePortal());
  }
  std::vector<localportal::SlotsNotices::Notice>& Notices() {
    return stage.Portal().Get<localportal::SlotsNotices>().Listed;
  }
};

localportal::SlotsNotices::Notice TimedOffer(const char* name, int minutes, const std::vector<const char*>& codes) {
  auto packs = localportal::Klavion::Json::array();
  for (const char* code : codes) packs.push_back({{"PaymentCode", code}, {"FinalPrice", double(packs.size())}});
  return {.Name = name,
          .More = {{"PaymentLayoutType", "BuyCoinsTimer_1Option"},
                   {"MinutesToShow", minutes},
                   {"PaymentDataList", std::move(packs)}}};
}

}  // namespace

TEST_F(Asks, TheBonusOfTheDayIsPaidOnce) {
  constexpr const char *Scene = "SlotsDailyBonusScene", *Path = "/Incentives/ProcessDailyBonus/";
  auto& bonus = stage.Portal().Get<localportal::SlotsDailyBonus>();
  Enter();
  bonus.Offer(Me(), 3, 1500);
  Open();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(2_s);
  stage.Shot("the third day");
  int64_t before = AtThePortal();
  Web.Cut(Path, 0, 2);  // it arrives, and nobody hears of it
  stage.Click("BTN_Collect");
  stage.Click("BTN_Collect");
  ASSERT_TRUE(stage.RunUntil([&] { return Shown() != before; }, 20_s));
  stage.Run(0.7_s);
  stage.Shot("collected");
  ASSERT_TRUE(Goes(Scene));
  EXPECT_EQ(AtThePortal(), before + 1500);
  EXPECT_EQ(Shown(), AtThePortal());

  // However it is closed; in German; and the answer never comes.
  bonus.Offer(Me(), 7, 2000);
  Enter(portal::LinkToGame("slots"), "de");
  SitDown();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(2_s);
  stage.Shot("the seventh day");
  before = AtThePortal();
  Web.Cut(Path, 0, 9);
  stage.Press(Qt::Key_Escape);
  ASSERT_TRUE(Goes(Scene));
  EXPECT_EQ(AtThePortal(), before + 2000);
  EXPECT_EQ(Shown(), AtThePortal());
  Enter(portal::LinkToGame("slots"));
  SitDown();
  stage.Run(10_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
}

// The platform refuses, and the account says that the bonus is still there.
TEST_F(Asks, ARefusedBonusStaysReady) {
  constexpr const char *Scene = "SlotsDailyBonusScene", *Path = "/Incentives/ProcessDailyBonus/";
  Enter();
  stage.Portal().Get<localportal::SlotsDailyBonus>().Offer(Me(), 3, 1500);
  Open();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(2_s);
  const int64_t before = AtThePortal();
  Web.Fail(Path, 200, 9, R"({"ResultCode": 3})");
  stage.Click("BTN_Collect");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Shows("Algo no ha ido bien. Inténtalo otra vez."); }, 20_s));
  EXPECT_EQ(AtThePortal(), before);
  Web.ClearSwitches();
  Enter(portal::LinkToGame("slots"));
  SitDown();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(2_s);
  stage.Portal().Get<localportal::SlotsDailyBonus>().Take(Me());  // on another device
  stage.Click("BTN_Collect");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Ya tienes el bono de hoy."); }, 20_s));
}

TEST_F(Asks, AnOfferIsSoldUntilItsTimeIsOver) {
  constexpr const char* Scene = "SlotsOfferScene";
  constexpr const char* Rejected = "La compra no ha salido adelante. Si aun así se te ha cobrado, escríbenos.";
  using Notify = rpc::PaymentService::NotifyPayment;
  Offer({"1-lobby", "3-bonuses"});
  Notices() = {TimedOffer("of three", 9, {"veltra.chips.4"}), TimedOffer("nobody knows these", 9, {"unknown"}),
               TimedOffer("sale", 10, {"unknown", "veltra.chips.1", "veltra.chips.2"})};
  Notices().front().More["PaymentLayoutType"] = "BuyXCoinsGetYFreePercent_3option";
  Open();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1.5_s);
  stage.Shot("an offer");
  EXPECT_TRUE(stage.Shows("27.500"));
  EXPECT_FALSE(stage.Find("BTN_Pack2"));

  // Paid, and the line is gone: the chips come when it is back.
  const int64_t before = AtThePortal();
  stage.Portal().Switches().Fail(Notify::Path, engine::Status::Unavailable, 99);
  stage.Click("BTN_Pack0");
  stage.Click("BTN_Pack0");
  Pay();
  ASSERT_TRUE(Comes("QuestionScene"));
  stage.Run(1_s);
  stage.Shot("on its way");
  EXPECT_FALSE(stage.Shows(Rejected));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Portal().Switches().Clear();
  CollectReward();
  EXPECT_EQ(AtThePortal(), before + 10'000);

  // Now the answer gets lost.
  EXPECT_FALSE(stage.IsOpen(Scene));
  stage.Shot("a button stays");
  stage.Click("BTN_SLOTS_OFFER");
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1_s);
  stage.Portal().Switches().LoseAnswer(Notify::Path, 1);
  stage.Click("BTN_Pack1");
  Pay();
  CollectReward();
  EXPECT_FALSE(stage.IsOpen(Scene));
  EXPECT_EQ(AtThePortal(), before + 37'500);

  // Whoever is at the till when the time is over, and turns back, finds no offer any more.
  stage.Click("BTN_SLOTS_OFFER");
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1_s);
  stage.Click("BTN_Pack0");
  ASSERT_TRUE(Comes("TillScene"));
  stage.Run(600_s);
  EXPECT_TRUE(stage.IsOpen(Scene));
  stage.Press(Qt::Key_Escape);
  ASSERT_TRUE(Goes("TillScene"));
  ASSERT_TRUE(Goes(Scene));
  EXPECT_FALSE(stage.Find("BTN_SLOTS_OFFER"));
  EXPECT_EQ(AtThePortal(), before + 37'500);
}

// It has a button, too, and whoever has opened it there isn't shown it again. The second one comes without.
TEST_F(Asks, AnOfferWithoutEndKeepsItsButton) {
  constexpr const char* Scene = "SlotsOfferScene";
  Offer({"1-lobby", "3-bonuses"});
  Open();
  Notices() = {TimedOffer("always", -1, {"veltra.chips.2"}), TimedOffer("second", 5, {"veltra.chips.1"})};
  Enter(portal::LinkToGame("slots"), "de");
  std::optional<shell::News::Pause> hand(std::in_place);
  SitDown();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_SLOTS_OFFER"); }, 20_s));
  EXPECT_FALSE(stage.IsOpen(Scene));
  stage.Click("BTN_SLOTS_OFFER");
  hand.reset();
  for (const char* chips : {"27.500", "10.000"}) {
    ASSERT_TRUE(Comes(Scene));
    stage.Run(1_s);
    stage.Shot(chips);
    EXPECT_TRUE(stage.Shows(chips));
    stage.Press(Qt::Key_Escape);
    ASSERT_TRUE(Goes(Scene));
  }
  stage.Run(400_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  EXPECT_TRUE(stage.Find("BTN_SLOTS_OFFER"));

  // The same player signs in anew.
  stage.Get<core::GameManager>().ReLaunchApp();
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 20_s));
  ASSERT_TRUE(stage.RunUntil([] { return portal::TheLobbyDirector::Instance() != nullptr; }, 30_s));
  stage.Run(3_s);
  stage.Get<content::GameUtils>().AutoLoadMachineID = 13;
  stage.Scenes().Load("SlotsMobile");
  SitDown();
  stage.Run(3_s);
  EXPECT_TRUE(stage.Find("BTN_SLOTS_OFFER"));
}

TEST_F(Asks, AFullChestIsBought) {
  constexpr const char* Scene = "SlotsOfferScene";
  auto& chest = stage.Portal().Get<localportal::SlotsNotices>().PersonalJackpot;
  const auto isLit = [&] { return stage.Find("BTN_SLOTS_CHEST")->isEnabled(); };
  Offer({"1-lobby", "3-bonuses"});
  chest = {.Chips = 9'999, .Most = 10'000, .Pack = "veltra.chips.1"};
  Notices() = {{.Name = "Personal_Jackpot_Limit"}};
  Open();
  stage.Run(3_s);
  stage.Shot("not full yet");
  EXPECT_FALSE(isLit());
  EXPECT_FALSE(stage.IsOpen(Scene));

  chest->Chips = 12'345;
  Enter(portal::LinkToGame("slots"));
  SitDown();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1_s);
  stage.Shot("for sale");
  stage.Press(Qt::Key_Escape);
  ASSERT_TRUE(Goes(Scene));
  stage.Run(1_s);
  stage.Shot("full");
  const int64_t before = AtThePortal();
  stage.Click("BTN_SLOTS_CHEST");
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1_s);
  stage.Click("BTN_Pack0");
  Pay();
  CollectReward();
  EXPECT_EQ(AtThePortal(), before + 10'000);
  EXPECT_FALSE(isLit()) << "it is empty";

  // What isn't sold here leads to the shop, and no notice tells of it.
  chest = {.Chips = 500, .Most = 500, .Pack = "unknown"};
  Enter(portal::LinkToGame("slots"), "de");
  SitDown();
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  stage.Click("BTN_SLOTS_CHEST");
  EXPECT_TRUE(Comes("PaymentsScene"));
}

TEST_F(Asks, ACouponPaysOnce) {
  constexpr const char* Path = "/Coupon/RedeemCoupon/";
  stage.Portal().Get<localportal::Coupons>().Chips = {{"SUMMER-Fair", 700}, {"second", 300}};
  Open();
  const int64_t before = AtThePortal();
  Web.Cut(Path, 0, 9);
  Write("coupon SUMMER-Fair");
  Write("coupon SUMMER-Fair");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Shows("No hay conexión. No se pierde nada: inténtalo de nuevo."); }));
  EXPECT_EQ(Shown(), before + 700) << "it has arrived";
  Web.ClearSwitches();
  stage.Run(6_s);
  Write("coupon SUMMER-Fair");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("¡Tu cupón te ha dado 700 fichas!"); }));
  stage.Run(0.5_s);
  stage.Shot("paid");

  Enter(portal::LinkToGame("slots"), "de");
  SitDown();
  for (const char* refused : {"coupon SUMMER-Fair", "coupon nobody-knows-it"}) {
    Write(refused);
    EXPECT_TRUE(
        stage.RunUntil([&] { return stage.Shows("Dieser Gutschein gilt nicht, oder du hast ihn schon eingelöst."); }));
    stage.Run(6_s);
  }
  EXPECT_EQ(AtThePortal(), before + 700);
  EXPECT_EQ(Shown(), AtThePortal());
  Write("coupon second");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Dein Gutschein hat dir 300 Chips gebracht!"); }));
  EXPECT_EQ(Shown(), before + 1000);
}

TEST_F(Asks, TestersOpenEachPopup) {
  Offer({"1-lobby", "3-bonuses"});
  Open();
  Write("popups");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  stage.Shot("popups");
  const auto touch = [&](int number) {
    for (auto* one : stage.Find("BTN_Popup")->parentItem()->childItems())
      if (one->property("index").toInt() == number && one->objectName() == "BTN_Popup")
        QMetaObject::invokeMethod(one, "clicked");
  };
  const std::pair<int, const char*> popups[] = {
      {1, "SettingsScene"},    {2, "SlotsWinnerScene"},     {3, "SlotsWinScene"},       {4, "SlotsWinScene"},
      {6, "SlotsWinScene"},    {8, "OutOfChipsPopupScene"}, {9, "SlotsLevelUpScene"},   {10, "SlotsOfferScene"},
      {11, "SlotsOfferScene"}, {12, "SlotsGiftsScene"},     {13, "SlotsSendGiftsScene"}};
  for (const auto& [number, scene] : popups) {
    touch(number);
    ASSERT_TRUE(Comes(scene)) << number;
    stage.Run(1.5_s);
    stage.Shot(scene);
    stage.Scenes().Unload(scene);
    ASSERT_TRUE(Goes(scene));
  }
  for (const int slice : {5, 6}) {
    touch(7);
    ASSERT_TRUE(Comes("SlotsWheelScene"));
    const auto* wheel = engine::Scenes::FindIn<SlotsWheelController>(stage.Scenes().Named("SlotsWheelScene"));
    stage.Run(1_s);
    stage.Click("BTN_Spin");
    EXPECT_TRUE(stage.RunUntil([&] { return wheel->property("won").toInt() == slice; }, 15_s));
    stage.Shot("the wheel stops one slice on");
    ASSERT_TRUE(Goes("SlotsWheelScene"));
  }
  touch(5);
  ASSERT_TRUE(Goes("SlotsPopupsScene"));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_ClosePaytable"));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  Write("popups");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  touch(0);
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_PlayNew"); }, 10_s));
}
