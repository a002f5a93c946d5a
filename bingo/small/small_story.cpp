// The small games beside the match, as a player meets them.
#include <set>

#include "bingo/bingo_on_stage.h"
#include "bingo/company/bingo_company.h"
#include "core/storage/player_pref_service.h"
#include "localportal/bingo/small_games.h"
#include "portal/hud/neighbours.h"

using namespace stage::literals;

namespace {

struct BingoSmallStory : bingo::BingoStory {
  bingo::BingoCompany& Company() { return stage.Get<bingo::BingoCompany>(); }
};

}  // namespace

// While the match goes on
TEST_F(BingoSmallStory, IsPlayedBesides) {
  ComeIn("de");
  GoTo("201");
  auto& games = Hall().With<localportal::BingoSmallGames>();
  const auto& slot = Company().Games.Slot;
  const auto spin = [&](rules::bingo::SmallSlot::Figures figures) {
    games.NextSpin = figures;
    stage.Click("BTN_SmallPlay");
    stage.Run(3_s);
  };
  const auto hasTip = [&] {
    stage.RestOn("BTN_Pack3");
    return stage.Find("TXT_Tip") != nullptr;
  };
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_SmallGames");
  stage.Run(1_s);
  stage.Shot("slot");
  EXPECT_FALSE(hasTip()) << "a tip for what lies below";
  ASSERT_EQ(slot.Free, 3);
  spin({7, 7, 7});
  stage.Shot("three sevens");
  EXPECT_EQ(slot.Free, 2);
  EXPECT_TRUE(stage.RunUntil([&] { return Client().Account().Chips() == 10'000 + 3'000; }));
  stage.Run(4_s);
  spin({4, 1, 4});
  stage.Run(1_s);
  stage.Shot("a spin for somebody");
  stage.Click("BTN_SmallGift");
  EXPECT_TRUE(stage.RunUntil([&] { return slot.Free == 2; }, 20_s)) << "nobody gives it back";
  stage.Run(1_s);
  stage.Shot("a spin from somebody");
  stage.Click("BTN_SmallPays");
  stage.Run(0.5_s);
  stage.Shot("what the slot pays");
  stage.Click("BTN_SmallPays");

  Choose("TAB_SmallGame", 1);
  stage.Run(1_s);  // until the button takes a touch
  stage.Click("BTN_SmallPlay");
  stage.Run(2_s);
  stage.Shot("cards are dealt");
  stage.Click("CARD_0");
  stage.Run(0.5_s);
  // The cards wait while something else is on view.
  Choose("TAB_SmallGame", 0);
  Choose("TAB_SmallGame", 1);
  stage.Run(2_s);
  EXPECT_TRUE(Company().Games.Dealt);
  stage.Click("BTN_SmallPlay");
  stage.Run(3_s);
  stage.Shot("three hands");
  EXPECT_FALSE(Company().Games.Dealt);
  EXPECT_EQ(Company().Games.Poker.Free, 1);
  // A friend's request would lie over them, and waits.
  stage.Run(60_s);
  stage.Click("BTN_SmallPays");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Könige oder Asse"));
  stage.Shot("what the poker pays");
  stage.Click("ROW_SmallPays");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Zwei Könige oder zwei Asse, auch mit Joker"));
  stage.Shot("what a hand is");
  stage.Press(::Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Shows("Könige oder Asse"));

  Choose("TAB_SmallGame", 2);
  stage.Shot("cards for play chips");
  EXPECT_TRUE(stage.Shows("25K")) << "what a line brings by now";
  Choose("BTN_SmallPack", 1);
  stage.Click("BTN_SmallPlay");
  stage.Run(7_s);
  stage.Shot("four cards");
  stage.Click("BTN_SmallPlay");
  stage.Run(4_s);
  stage.Run(5_s);
  Choose("BTN_SmallPack", 0);
  stage.Click("BTN_SmallPlay");
  stage.RunUntil([&] { return bool(stage.Shows("Spielgeld: es zählt nur hier")); }, 120_s);
  stage.Run(0.5_s);
  stage.Shot("playchips won");
  EXPECT_EQ(Client().Place().In(), "201");
  stage.Click("BTN_CloseSmallGames");
  stage.Run(1_s);
  EXPECT_TRUE(hasTip());
}

// The back key closes what is open, the chat first, and never the game below.
TEST_F(BingoSmallStory, GoesAwayWithTheBackKey) {
  ComeIn();
  const auto back = [this] {
    stage.Press(::Qt::Key_Escape);
    stage.Run(0.6_s);
    EXPECT_FALSE(stage.Find("BTN_Success")) << "it asks whether to leave";
    EXPECT_TRUE(stage.IsOpen("BingoMobile"));
  };
  const auto open = [this](const char* way) {
    stage.Click("BTN_More");
    stage.Run(0.5_s);
    stage.Click(way);
    stage.Run(1_s);
  };
  ASSERT_TRUE(stage.Find("CRS_Rooms"));
  back();
  EXPECT_TRUE(stage.Find("BTN_QuickMatch"));
  GoTo("201");
  open("BTN_Rooms");
  ASSERT_TRUE(stage.Find("CRS_Rooms"));
  back();
  EXPECT_FALSE(stage.Find("CRS_Rooms"));
  open("BTN_SmallGames");
  std::set<std::string> reached;
  for (int steps = 0; steps < 100; ++steps) {
    stage.Press(::Qt::Key_Tab);
    reached.insert(stage.Scenes().Window().activeFocusItem()->objectName().toStdString());
  }
  EXPECT_TRUE(reached.contains("BTN_Pack1")) << "the other keys go anywhere";
  EXPECT_FALSE(reached.contains("BTN_Pack4")) << "nobody sees what they would buy";
  stage.Click("BTN_SmallPays");
  Send(portal::OnChatStateNeedsChange{});
  stage.Run(0.6_s);
  back();
  EXPECT_FALSE(stage.Find("BTN_HideChat"));
  ASSERT_TRUE(stage.Find("ROW_SmallPays"));
  back();
  EXPECT_FALSE(stage.Find("ROW_SmallPays"));
  ASSERT_TRUE(stage.Find("BTN_CloseSmallGames"));
  back();
  EXPECT_FALSE(stage.Find("BTN_CloseSmallGames"));
  stage.Press(::Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("BTN_Success")) << "nothing is open any more";
}

TEST_F(BingoSmallStory, StakesNothingAfterTheLastFreeSpin) {
  ComeIn();
  GoTo("201");
  for (const char* way : {"BTN_More", "BTN_SmallGames"}) {
    stage.Click(way);
    stage.Run(1_s);
  }
  const int64_t before = Client().Account().Chips();
  Hall().With<localportal::BingoSmallGames>().NextSpin = {1, 2, 3};  // wins nothing
  stage.Click("TGL_SmallAuto");
  stage.Click("BTN_SmallPlay");
  for (const int left : {2, 1, 0}) {
    ASSERT_TRUE(stage.RunUntil([&] { return Company().Games.Slot.Free == left; }));
    Hall().With<localportal::BingoSmallGames>().NextSpin = {1, 2, 3};
  }
  stage.Run(20_s);
  stage.Shot("after the last free spin");
  EXPECT_EQ(Client().Account().Chips(), before);
}

// No message tells it, and the answer to the deal is lost.
TEST_F(BingoSmallStory, APaidHandWaitsForItsPlayerWithItsStake) {
  using namespace rules::bingo;
  ComeIn();
  GoTo("201");
  for (const char* way : {"BTN_More", "BTN_SmallGames"}) {
    stage.Click(way);
    stage.Run(1_s);
  }
  Company().Games.Poker.Free = 0;
  Choose("TAB_SmallGame", 1);
  stage.Run(1_s);  // until the button takes a touch
  stage.Click("BTN_MoreSmall");
  stage.Get<bingo::BingoBus>().Ignore<Messages<MiniGamesPokerDealResponse>>();
  stage.Click("BTN_SmallPlay");
  stage.Run(2_s);
  const auto worth = [this] { return Company().Games.Poker.WorthOf(30); };
  ComeIn();
  EXPECT_EQ(worth(), 60) << "after a new start";

  const auto signIn = [&](const std::string& who, int freeDeals = 1) {
    auto& preferences = stage.Get<core::PlayerPrefService>();
    preferences.SignIn(who);
    stage.RunUntil([&] { return !preferences.IsReading(); });
    UserLoginProfile told;
    told.profile.ID = who;
    told.profile.mini_games = {{0, {30}}, {freeDeals, {30, 60}}};
    stage.Get<bingo::BingoBus>().Send(told);
    stage.Run(2_s);  // until it is kept
    return worth();
  };
  const std::string me = Client().Account().User.ID;
  Company().Games.FreeCards = 0;
  EXPECT_EQ(signIn("4711"), FreeBet) << "it is somebody else's";
  EXPECT_EQ(Company().Games.FreeCards, 21);
  EXPECT_EQ(signIn(me), 60);
  signIn(me, 0);
  signIn("4711");
  EXPECT_EQ(signIn(me), FreeBet) << "it has ended, and this one is free";
}

// What was free is gone, and as many cards are bought for the next game.
TEST_F(BingoSmallStory, BuysAsManyCardsAgain) {
  ComeIn();
  GoTo("201");
  stage.Click("BTN_More");
  stage.Run(0.5_s);
  stage.Click("BTN_SmallGames");
  stage.Run(1_s);
  Choose("TAB_SmallGame", 2);
  const auto& games = Company().Games;
  ASSERT_EQ(games.FreeCards, 21);
  const int64_t before = games.PlayChips;
  stage.Click("TGL_SmallAuto");
  stage.Click("BTN_SmallPlay");
  stage.Run(0.5_s);
  EXPECT_EQ(games.FreeCards, 5);
  EXPECT_EQ(games.PlayChips, before);
  int64_t last = before, paid = 0;
  stage.RunUntil([&] { return (paid = std::exchange(last, games.PlayChips) - games.PlayChips) > 0; });
  EXPECT_EQ(paid, 16 * 2'500);
  EXPECT_EQ(games.FreeCards, 5);
}
