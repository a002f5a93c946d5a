#include <gmock/gmock.h>

#include <set>

#include "blackjack/state.h"
#include "localportal/blackjack/blackjack.h"
#include "stage/town.h"

namespace blackjack {
namespace {

using Is = State::Is;

// The portal deals thousands of hands, and each answer is looked at step by step.
struct Hands : testing::Test {
  stage::Town Town;
  localportal::Accounts& Players = Town.Portal().Get<localportal::Accounts>();
  localportal::Blackjack& House = Town.Portal().Get<localportal::Blackjack>();
  const localportal::Account Me = Players.Create("player", false);
};

Hand HandOf(uint32_t primary, uint32_t secondary, uint32_t best) {
  Hand hand;
  hand.mutable_values()->set_primary(primary);
  hand.mutable_values()->set_secondary(secondary);
  hand.mutable_values()->set_best(best);
  return hand;
}

}  // namespace

TEST_F(Hands, AreSeenInTheirOrder) {
  Players.Pay(Me.Id, 10'000'000);
  rules::Chance whims(5);
  std::set<size_t> split;
  for (int i = 0; i < 1500 || (split.size() < 3 && i < 50'000); ++i) {
    State state;
    auto told = House.Start(Me, 50).Given();
    EXPECT_TRUE(state.Take(told));
    std::multiset<size_t> results;
    for (;;) {
      Is last = Is::Card;
      double seconds = 0;
      while (const auto step = state.Next()) {
        const auto& dealer = state.Spots();
        if (step->What == Is::Turn) EXPECT_EQ(dealer[1].Face, 0u);
        if (step->What == Is::Result && state.IsOver())
          EXPECT_EQ(state.DealersCards(), size_t(state.Told().dealer_hand().cards_size()));
        if (step->What == Is::Result) results.insert(step->Hand);
        EXPECT_GE(step->After, 0.2);
        seconds += step->After;
        last = step->What;
        state.See(*step);
        ASSERT_LT(seconds, 20);
      }
      EXPECT_EQ(state.IsOver(), last == Is::Sum);
      for (size_t hand = 0; hand < size_t(told.table().player_hands_size()); ++hand)
        EXPECT_EQ(state.CardsOf(hand), size_t(told.table().player_hands(int(hand)).cards_size()));
      if (state.IsOver()) break;
      const auto move = rules::blackjack::Moves[size_t(whims.Below(int(std::size(rules::blackjack::Moves))))];
      const auto answer = House.Do(Me, told.table().match_id(), move);
      if (answer.Refused()) continue;
      told = answer.Given();
      EXPECT_FALSE(state.Take(told));
    }
    split.insert(results.size());
    EXPECT_EQ(std::set(results.begin(), results.end()).size(), results.size()) << "a result is seen once";
    EXPECT_EQ(results.size(), size_t(told.table().player_hands_size()));
    EXPECT_FALSE(state.Take(told));
    EXPECT_FALSE(state.Next()) << "told once more, nothing happens again";
  }
  EXPECT_GE(split.size(), 3u);
}

TEST(Totals, AreReadAsTold) {
  const struct {
    uint32_t Primary, Secondary, Best;
    const char* Text;
  } cases[] = {{7, 17, 17, "7/17"}, {11, 21, 21, "21"}, {12, 12, 12, "12"}, {5, 15, 15, "5/15"}, {22, 22, 22, "22"}};
  for (const auto& one : cases) {
    GameSnapshot told;
    auto& hand = *told.mutable_table()->add_player_hands() = HandOf(one.Primary, one.Secondary, one.Best);
    hand.add_cards()->set_visible(true);
    State state;
    state.Take(told);
    state.See(*state.Next());
    EXPECT_EQ(state.TotalOf(0), one.Text);
  }
}

TEST(Results, AreCalledByWhatCounts) {
  const struct {
    const char* Id;
    uint32_t Best;
    bool IsBlackjack;
    const char* Result;
    uint64_t Payoff = 0;
  } cases[] = {{"lose", 22, false, "busted"},
               {"lose", 20, false, "lose"},
               {"lose", 20, false, "insured", 7500},
               {"push", 21, true, "blackjack"},
               {"surrendered", 16, false, "surrendered"}};
  for (const auto& one : cases) {
    GameSnapshot told;
    auto& hand = *told.mutable_table()->add_player_hands() = HandOf(one.Best, one.Best, one.Best);
    hand.mutable_state()->set_id(one.Id);
    hand.mutable_state()->set_final(true);
    hand.set_blackjack(one.IsBlackjack);
    hand.set_payoff(one.Payoff);
    State state;
    state.Take(told);
    EXPECT_EQ(state.ResultOf(0), "");
    state.See(*state.Next());
    EXPECT_EQ(state.ResultOf(0), one.Result);
  }
}

}  // namespace blackjack
