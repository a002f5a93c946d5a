#include "tables/pieces/draw_poker.h"

#include <gmock/gmock.h>

#include "stage/text_form.h"

namespace tables {
namespace {

using rules::drawpoker::Prize;
using testing::ElementsAre;

using stage::From;

// Told in any order, with more than one hand holds.
const std::string dealt = R"(
  cards { rank: 13 suit: "♣" position_on_hand: 2 is_held: true }
  cards { rank: 13 suit: "♥" position_on_hand: 0 is_held: true }
  cards { rank: 1 suit: "♠" position_on_hand: 3 is_held: true }
  cards { rank: 17 suit: "♠" position_on_hand: 4 }
  cards { rank: 7 suit: "?" position_on_hand: 1 }
  cards { rank: 2 suit: "♦" position_on_hand: 5 }
  play_type: PLAY_TYPE_THREE_OF_A_KIND)";

}  // namespace

TEST(DrawPokerState, ReadsCardsByTheirPlaces) {
  DrawPoker state("me", {});
  state.Take(From<DrawPoker::DealtEvent>("primary_hand {" + dealt + "}"));
  EXPECT_THAT(state.Dealt.Faces, ElementsAre("K-heart", "", "K-club", "joker", "")) << "what nobody knows stays down";
  EXPECT_EQ(state.Dealt.Held.to_string(), "01101");
  const auto held = state.Holding(state.Dealt.Held);
  ASSERT_EQ(held.size(), 3u);
  EXPECT_EQ(held[2].suit(), "♠") << "as it came";

  // What I hold lies open in the others, too.
  const auto looks = LooksOf(state, state.Dealt.Held, 3, false);
  ASSERT_EQ(looks.size(), 3u);
  EXPECT_THAT(looks[2].cards, ElementsAre("K-heart", "", "K-club", "joker", ""));
  EXPECT_FALSE(looks[0].prized.has_value());
}

TEST(DrawPokerState, KeepsTheLastHandsUntilOthersAreDealt) {
  DrawPoker state("me", {});
  state.Take(From<DrawPoker::DealtEvent>("primary_hand {" + dealt + "}"));
  state.Take(From<DrawPoker::PaidEvent>("player_id: 'somebody' amount: 5"));
  state.Take(From<DrawPoker::PaidEvent>("amount: 900"));  // mine, since nobody is named
  state.Take(From<DrawPoker::DrawnEvent>("primary_hand {" + dealt + "} secondary_hands {" + dealt +
                                         "} secondary_hands { play_type: PLAY_TYPE_FLUSH }"));
  EXPECT_FALSE(state.IsPlaying());
  EXPECT_EQ(state.Last.Won, 900);
  EXPECT_EQ(state.Last.PartOf(0), 200);
  EXPECT_EQ(state.Last.PartOf(2), 500);
  // The next round may begin with an empty table, or tell the last one once more.
  const auto before = state;
  state.Take(From<DrawPoker::StartedEvent>("match { last_action: PLAYER_ACTION_PENDING_TO_PLAY }"));
  EXPECT_EQ(state.Last.Hands.size(), 3u);
  EXPECT_TRUE(state == before);
}

TEST(DrawPokerState, ASnapshotTellsWhetherTheCardsAreExchanged) {
  const std::string hand = "primary_hand {" + dealt + "}";
  const DrawPoker waits("me", From<DrawPoker::Snapshot>(hand + "last_action: PLAYER_ACTION_PLAY number_of_hands: 4"));
  EXPECT_TRUE(waits.MayDraw());
  EXPECT_EQ(waits.Count.Is, 4);
  const DrawPoker over("me", From<DrawPoker::Snapshot>(hand + "last_action: PLAYER_ACTION_END_PLAY total_won: 20"));
  EXPECT_TRUE(over.MayDeal()) << "one hand alone has no others beside it";
  EXPECT_EQ(over.Last.Won, 20);
  const DrawPoker golden("me", From<DrawPoker::Snapshot>("primary_hand { cards { is_gold: true rank: 3 } } "
                                                         "last_action: PLAYER_ACTION_PLAY"));
  EXPECT_TRUE(golden.MayDeal()) << "there is nothing to exchange";
}

TEST(DrawPokerState, TheGoldenCardEndsTheRoundAndItsPotMayBeToldInAnyOrder) {
  const auto wins = [](DrawPoker& state) { state.Take(From<DrawPoker::PotWonEvent>("player_id: 'me' amount: 20010")); };
  const auto pays = [](DrawPoker& state) { state.Take(From<DrawPoker::PaidEvent>("player_id: 'me' amount: 20010")); };
  const auto falls = [](DrawPoker& state) {
    state.Take(From<DrawPoker::DealtEvent>("primary_hand { cards { is_gold: true rank: 3 } }"));
  };
  using Order = std::vector<std::function<void(DrawPoker&)>>;
  for (const auto& order : {Order{wins, pays, falls}, {pays, falls}, {wins, falls, pays}, {falls, pays, wins}}) {
    DrawPoker state("me", {});
    state.Take(From<DrawPoker::DealtEvent>("primary_hand {" + dealt + "}"));
    state.Take(From<DrawPoker::PaidEvent>("amount: 20"));
    state.Take(From<DrawPoker::DrawnEvent>("primary_hand {" + dealt + "}"));
    for (const auto& tells : order) tells(state);
    EXPECT_TRUE(state.MayDeal());
    EXPECT_TRUE(state.Last.IsGolden() && state.Last.IsPaid());
    EXPECT_EQ(state.Last.Won, 20010);
    const auto looks = LooksOf(state, {}, 10, false);
    ASSERT_EQ(looks.size(), 10u) << "the others lie face down beside it";
    EXPECT_EQ(looks[0].sum, 20010);

    // Nothing of it is left for the next hands.
    state.Take(From<DrawPoker::DealtEvent>("primary_hand {" + dealt + "}"));
    state.Take(From<DrawPoker::DrawnEvent>("primary_hand { " + dealt + "}"));
    EXPECT_FALSE(state.Last.IsPaid());
    state.Take(From<DrawPoker::PaidEvent>("amount: 30"));
    EXPECT_EQ(state.Last.Won, 30);
  }
}

TEST(DrawPokerState, WhatCanBeChosenIsUsualUnlessItIsTold) {
  DrawPoker state("me", {});
  EXPECT_EQ(state.Bets.size(), 14u);
  state.Take(From<DrawPoker::Record>("possible_bets: [50, 20, 0] possible_hands: [3, 1, 400]"));
  EXPECT_THAT(state.Bets, ElementsAre(20, 50));
  EXPECT_THAT(state.Counts, ElementsAre(1, 3));
  EXPECT_THAT(DrawPoker("me", {}).Counts, testing::SizeIs(10));
}

}  // namespace tables
