// Alone against the wheel, from the splash to a result.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "core/storage/player_pref_service.h"
#include "roulette/solo/solo_table_controller.h"
#include "roulette/solo/solo_user.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using roulette::SoloTable;
using testing::ElementsAre;

STORY(SoloRoulette, IsPlayedWithoutThePortal) {
  stage.Get<core::INavigationService>().LoadScene("SoloLoadingScene");
  stage.RunUntil([&] { return stage.IsOpen("SoloMenuScene"); });
  stage.Run(0.5_s);
  stage.Shot("menu");
  stage.Click("BTN_Language");
  stage.Run(0.2_s);
  stage.Click("BTN_English");
  stage.RunUntil([&] { return stage.IsOpen("SoloMenuScene") && !stage.IsOpen("SoloLoadingScene"); });
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Quick play"));
  stage.Click("BTN_QuickPlay");
  stage.RunUntil([&] { return stage.IsOpen("SoloTableScene") && !stage.IsOpen("SoloMenuScene"); });
  stage.Run(0.5_s);
  auto& solo = *stage.Scenes().FindComponent<roulette::SoloTableController>();
  stage.Click("CHIP_100");
  stage.Click("SPOT_17");
  stage.Click("SPOT_20");
  stage.Click("SPOT_156");
  stage.Run(0.6_s);
  stage.Shot("bets");
  EXPECT_EQ(solo.Table().Staked(), 300);
  EXPECT_THAT(solo.Table().On({0, 1, 2, 3}), ElementsAre(100));
  stage.Click("CHIP_0");
  stage.Click("SPOT_20");
  EXPECT_EQ(solo.Table().Staked(), 200);
  stage.RunUntil([&] { return solo.property("number").toInt() >= 0; });
  stage.Run(4_s);
  stage.Shot("ball");
  stage.RunUntil([&] { return solo.property("hasResult").toBool(); });
  stage.Run(1_s);
  stage.Shot("result");
  const int64_t net = solo.property("net").toLongLong();
  EXPECT_EQ(stage.Get<roulette::SoloUser>().Chips(), 10'000'000 + net);
  EXPECT_NE(stage.Get<core::PlayerPrefService>()
                .GetString("player_prefs_user_data")
                .find("\"" + std::to_string(10'000'000 + net)),
            std::string::npos);
  stage.RunUntil([&] { return solo.property("mayBet").toBool(); });
  stage.Click("BTN_Repeat");
  EXPECT_EQ(solo.Table().Staked(), 200);
  stage.Click("BTN_Leave");
  stage.Run(0.3_s);
  stage.Shot("leave");
  stage.Click("BTN_Exit");
  stage.RunUntil([&] { return stage.IsOpen("SoloMenuScene"); });
  stage.Run(1_s);
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SoloMenuScene"));
}

STORY(SoloRoulette, AsksWhoeverDoesNotBetWhetherTheyAreThere) {
  stage.Get<core::INavigationService>().LoadScene("SoloTableScene");
  stage.RunUntil([&] { return stage.IsOpen("SoloTableScene"); });
  auto& solo = *stage.Scenes().FindComponent<roulette::SoloTableController>();
  for (int round = 0; round < 2; ++round) {
    stage.RunUntil([&] { return solo.property("hasResult").toBool(); });
    stage.RunUntil([&] { return !solo.property("hasResult").toBool(); });
  }
  stage.Run(1_s);
  stage.Shot("are you there");
  EXPECT_TRUE(stage.Shows("¿Sigues ahí?"));
  stage.Click("BTN_Here");
  stage.Click("SPOT_17");
  EXPECT_EQ(solo.Table().Staked(), 5);
  const auto& heard = stage.Get<engine::Sound>().Played();
  EXPECT_THAT(heard, testing::Contains("qrc:/sounds/solo-bets-es.wav"));
}

TEST(SoloTable, ExchangesHighStacksAndPaysByNumber) {
  EXPECT_THAT(SoloTable::Exchanged(std::vector<int64_t>(10, 5)), ElementsAre(25, 25));
  EXPECT_THAT(SoloTable::Exchanged(std::vector<int64_t>(9, 5)), testing::SizeIs(9));
  EXPECT_THAT(SoloTable::Exchanged({5, 5, 5, 5, 5, 5, 5, 5, 5, 25}), ElementsAre(25, 25, 5, 5, 5, 5));
  EXPECT_THAT(SoloTable::Exchanged({5, 5, 5, 5, 25, 25, 25, 100, 100, 100}), testing::SizeIs(10));

  SoloTable table(1'000);
  EXPECT_TRUE(table.Lay({17}, 5));
  EXPECT_TRUE(table.Lay({1, 2, 4, 5}, 100));
  EXPECT_FALSE(table.Lay({1}, 5'000));
  table.Close();
  const auto result = table.Pay(1);  // and not 17
  EXPECT_EQ(result.Won, 900);
  EXPECT_EQ(result.Net, 795);
  table.Open();
  EXPECT_EQ(table.Chips(), 1'795);
  EXPECT_TRUE(table.Repeat());
  EXPECT_EQ(table.Staked(), 105);
}
