// What the slots' platform asks a player: its calendar and its offers; and the testers' door to all popups.
#include "diagnostics/tools/game_console.h"
#include "localportal/klavion/daily_bonus.h"
#include "localportal/klavion/notices.h"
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
};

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

TEST_F(Asks, AnOfferIsSoldUntilItsTimeIsOver) {
  constexpr const char* Scene = "SlotsOfferScene";
  Offer({"1-lobby", "3-bonuses"});
  stage.Portal().Get<localportal::SlotsNotices>().Listed = {
      {.Name = "sale",
       .More = {
           {"PaymentLayoutType", "BuyXCoinsGetYFreePercent_3option"},
           {"MinutesToShow", 3},
           {"PaymentDataList",
            {{{"PaymentCode", "unknown"}, {"CoinsValue", 90'000}, {"FinalPrice", 9.99}, {"ISOCurrencyCode", "EUR"}},
             {{"PaymentCode", "veltra.chips.1"}, {"CoinsValue", 10'000}, {"FinalPrice", 1.99}},
             {{"PaymentCode", "veltra.chips.2"},
              {"CoinsValue", 25'000},
              {"FreeCoins", 2'500},
              {"FinalPrice", 4.99}}}}}}};
  Open();
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1.5_s);
  stage.Shot("three packs");
  const int64_t before = AtThePortal();
  stage.Click("BTN_Pack0");
  ASSERT_TRUE(Comes("TillScene"));
  stage.Run(1_s);
  stage.Click("BTN_Pay");
  ASSERT_TRUE(Comes("RewardScene"));
  stage.Run(1_s);
  stage.Shot("bought");
  stage.Click("BTN_Collect");
  ASSERT_TRUE(Goes("RewardScene"));
  stage.Run(3_s);
  EXPECT_EQ(AtThePortal(), before + 10'000);
  EXPECT_EQ(Shown(), AtThePortal());

  stage.Shot("a button stays");
  stage.Click("BTN_SLOTS_OFFER");
  ASSERT_TRUE(Comes(Scene));
  stage.Run(1_s);
  stage.Click("BTN_Pack2");
  ASSERT_TRUE(Comes("PaymentsScene")) << "the portal doesn't know this one";
  stage.Run(1_s);
  stage.Press(Qt::Key_Escape);
  ASSERT_TRUE(Goes("PaymentsScene"));
  stage.Run(1_s);
  stage.Click("BTN_SLOTS_OFFER");
  ASSERT_TRUE(Comes(Scene));
  stage.Run(180_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  EXPECT_FALSE(stage.Find("BTN_SLOTS_OFFER"));
}

TEST_F(Asks, TestersOpenEachPopup) {
  Open();
  stage.Get<diagnostics::GameConsole>().CheckCommand("popups");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  stage.Shot("popups");
  const auto touch = [&](int number) {
    for (auto* one : stage.Find("BTN_Popup")->parentItem()->childItems())
      if (one->property("index").toInt() == number && one->objectName() == "BTN_Popup")
        QMetaObject::invokeMethod(one, "clicked");
  };
  const std::pair<int, const char*> popups[] = {
      {1, "SettingsScene"},    {2, "SlotsWinnerScene"},     {3, "SlotsWinScene"},        {4, "SlotsWinScene"},
      {6, "SlotsWinScene"},    {8, "OutOfChipsPopupScene"}, {9, "SlotsLevelUpScene"},    {10, "SlotsWinScene"},
      {11, "SlotsOfferScene"}, {12, "SlotsGiftsScene"},     {13, "SlotsSendGiftsScene"}, {14, "SlotsDailyBonusScene"}};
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
  stage.Get<diagnostics::GameConsole>().CheckCommand("popups");
  ASSERT_TRUE(Comes("SlotsPopupsScene"));
  stage.Run(1_s);
  touch(0);
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_PlayNew"); }, 10_s));
}
