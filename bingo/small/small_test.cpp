#include <gmock/gmock.h>

#include "bingo/small/small_bingo.h"
#include "bingo/small/small_games.h"
#include "rules/small_games.h"

namespace bingo {
namespace {

using namespace rules::bingo;
using testing::ElementsAre;

// All ways in which the reels can stop, with the spins that neighbours give back
TEST(BingoSmallSlot, GivesBackNinetyFivePercent) {
  int64_t chips = 0, spins = 0, ways = 0;
  for (int a = 1; a <= 7; ++a)
    for (int b = 1; b <= 7; ++b)
      for (int c = 1; c <= 7; ++c, ++ways) {
        const auto outcome = SmallSlot::OutcomeOf({a, b, c});
        (outcome.Is == SmallSlot::FreeSpin ? spins : chips) += outcome.Is == SmallSlot::Experience ? 0 : outcome.Times;
      }
  EXPECT_NEAR(double(chips) / double(ways - spins), 0.95, 0.005);
}

// A play that costs nothing is gone when it has been played, and not when it was refused.
TEST(BingoSmallGames, CountWhatIsFree) {
  SmallGames games;
  UserLoginProfile me;
  me.profile.mini_games = {{1, {30, 60}}, {0, {30, 60}}};
  games.Take(me);
  EXPECT_EQ(games.Slot.CostOf(60), 0);
  games.Slot.Staked = 0;
  games.Take(MiniGamesResponse{});
  EXPECT_EQ(games.Slot.Free, 1);
  games.Take(MiniGamesResponse{.spin = {"a", "b", "c"}});
  EXPECT_EQ(games.Slot.Free, 0);
  games.Slot.Staked = games.Slot.CostOf(60);
  EXPECT_EQ(games.Slot.Staked, 60);
  games.Take(FreeSpinsGift{2, "Ann"});
  games.Take(MiniGamesResponse{.spin = {"a", "b", "c"}});
  EXPECT_EQ(games.Slot.Free, 2) << "that one was paid";
  games.Take(FreeDealGift{1});
  games.Take(MiniGamesPokerDealResponse{.cardsValues = {"ACE", "TWO", "SIX", "TEN", "JOKER"}});
  EXPECT_EQ(games.Poker.Free, 0);
  EXPECT_TRUE(games.Dealt) << "some of them may be exchanged";
  games.Take(MiniGamesPokerDrawResponse{});
  EXPECT_FALSE(games.Dealt);
}

// A lost line ends no hand: the portal tells it as one more free deal.
TEST(BingoSmallGames, BringBackAPaidHandForWhatItCost) {
  SmallGames games;
  const auto signIn = [&games](int freeDeals) {
    UserLoginProfile me;
    me.profile.mini_games = {{0, {30}}, {freeDeals, {30, 3000}}};
    games.Take(me);
    return games.Poker.WorthOf(30);
  };
  const MiniGamesPokerDealResponse hand{.cardsValues = {"ACE", "TWO", "SIX", "TEN", "JOKER"}};
  games.Poker.Staked = 300;  // before the app was started anew
  EXPECT_EQ(signIn(1), 300);
  signIn(0);
  games.Poker.Staked = 3000;
  games.Take(hand);
  EXPECT_EQ(signIn(1), 3000);
  EXPECT_EQ(signIn(1), 3000);
  games.Poker.Staked = games.Poker.CostOf(30);
  games.Take(hand);
  EXPECT_EQ(games.Poker.Staked, 3000);
  EXPECT_EQ(games.Poker.Free, 0);
  games.Take(MiniGamesPokerDrawResponse{});
  EXPECT_EQ(signIn(1), FreeBet) << "it was played";
}

TEST(BingoSmallCards, KeepTheirWords) {
  EXPECT_EQ(CardOf(WordsOf(rules::Card{14, 4})), (rules::Card{14, 4}));
  EXPECT_EQ(WordsOf(rules::Card{1, 0}).Value, "JOKER");
  EXPECT_FALSE(CardOf({"EMPEROR", "HEARTS"}));
}

TEST(BingoSmallBingo, PaysEachCardOnce) {
  rules::Chance chance(7);
  SmallBingo game;
  for (const int cards : SmallBingo::Packs)
    for (int round = 0; round < 200; ++round) {
      game.Begin(cards, chance);
      int wins = 0;
      while (!game.IsOver())
        for (const auto win : game.Call()) wins += win != SmallBingo::Gift;
      EXPECT_EQ(wins, std::ranges::count_if(game.Cards(), [](const auto& card) { return !card.Winning.empty(); }));
      EXPECT_TRUE(int(game.Called().size()) == SmallBingo::Calls || wins == cards);
    }
  EXPECT_THAT((std::vector{SmallBingo::StepOf(1), SmallBingo::StepOf(9), SmallBingo::StepOf(10), SmallBingo::StepOf(29),
                           SmallBingo::StepOf(30), SmallBingo::StepOf(34)}),
              ElementsAre(0u, 0u, 1u, 4u, 5u, 5u));
}

}  // namespace
}  // namespace bingo
