// How residents answer bets at poker.
#include "localportal/tables/poker.h"

#include <gtest/gtest.h>

#include "rules/cards_told.h"

namespace localportal::poker {
namespace {

using rules::Cards;

// Two players, before the flop or with ten blinds in the pot: the other one has bet so much.
wire::MatchSnapshot Asked(const Cards& hand, int64_t cash, int64_t bet, const Cards& board) {
  wire::MatchSnapshot seen;
  rules::Put(board, seen.mutable_community_cards());
  if (!board.empty()) seen.add_pots()->set_amount(2'000);
  seen.mutable_settings()->set_big_blind_amount(200);
  for (const int64_t paid : {int64_t(200), bet}) {
    auto& chair = *seen.add_chairs();
    chair.set_id(seen.chairs_size() - 1);
    chair.mutable_bet()->set_amount(uint64_t(paid));
    chair.mutable_player()->set_starter(true);
  }
  auto& me = *seen.mutable_chairs(0)->mutable_player();
  me.set_cash(uint64_t(cash));
  me.add_allowed_actions(wire::PLAYER_ACTION_FOLD);
  me.add_allowed_actions(wire::PLAYER_ACTION_CALL);
  rules::Put(hand, me.mutable_hand()->mutable_cards());
  return seen;
}

// Of 20 residents.
int CallsOf(const Cards& hand, int64_t cash, int64_t bet, const Cards& board = {}) {
  const auto seen = Asked(hand, cash, bet, board);
  int calls = 0;
  for (uint64_t seed = 1; seed <= 20; ++seed) {
    Mind mind(seed);
    calls += NextCall(seen, 0, mind).Is<wire::CallRequest>();
  }
  return calls;
}

TEST(PokerResidents, RiskAllOnlyWithCardsThatAreWorthIt) {
  const Cards aces = {{14, 1}, {14, 2}}, middling = {{12, 1}, {6, 2}}, worst = {{7, 1}, {2, 2}};
  EXPECT_EQ(CallsOf(aces, 20'000, 20'000), 20);
  EXPECT_EQ(CallsOf(middling, 20'000, 20'000), 0);
  EXPECT_EQ(CallsOf(middling, 20'000, 400), 20);
  EXPECT_EQ(CallsOf(worst, 2'000, 20'000), 0) << "for chips that can't be won";
}

TEST(PokerResidents, PayABetOnTheRiverOnlyWithAPair) {
  const Cards board = {{13, 1}, {9, 2}, {8, 3}, {3, 4}, {2, 1}};
  EXPECT_EQ(CallsOf({{13, 2}, {12, 3}}, 20'000, 2'000, board), 20) << "or any cards win by a bet";
  EXPECT_EQ(CallsOf({{14, 2}, {7, 3}}, 20'000, 2'000, board), 0) << "or whoever waits for a pair wins without end";
}

TEST(PokerResidents, RaiseMoreTheBolderTheyAre) {
  auto seen = Asked({{10, 2}, {9, 3}}, 20'000, 400, {{13, 1}, {9, 2}, {4, 3}});
  seen.mutable_chairs(0)->mutable_player()->add_allowed_actions(wire::PLAYER_ACTION_RAISE);
  const auto raises = [&seen](double bold) {
    int count = 0;
    for (uint64_t seed = 1; seed <= 200; ++seed) {
      Mind mind(seed);
      mind.Bold = bold;
      mind.Skill = 0.6;
      count += NextCall(seen, 0, mind).Is<wire::RaiseRequest>();
    }
    return count;
  };
  EXPECT_GT(raises(0.3), 10);
  EXPECT_GT(raises(0.9), 2 * raises(0.3));
}

}  // namespace
}  // namespace localportal::poker
