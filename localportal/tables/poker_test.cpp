// How residents answer bets at poker.
#include "localportal/tables/poker.h"

#include <gtest/gtest.h>

#include "rules/cards_told.h"

namespace localportal::poker {
namespace {

using rules::Cards;

// Two players before the flop: the other one has bet so much.
int CallsOf(const Cards& hand, int64_t cash, int64_t bet) {
  wire::MatchSnapshot seen;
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

}  // namespace
}  // namespace localportal::poker
