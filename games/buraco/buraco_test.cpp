#include <gmock/gmock.h>

#include "buraco/state.h"
#include "stage/text_form.h"

namespace buraco {
namespace {

using stage::From;
const tables::Sitting Four = {{0, "ana"}, {1, "me"}, {2, "ivo"}, {3, "eva"}};

TEST(BuracoState, KnowsAfterALostLineThatARoundRunsAndWhetherIHaveDrawn) {
  // The rivals drew in their last turn, and nothing has ended yet.
  const std::string running =
      "team_one: 'me' team_one: 'ana' team_two: 'eva' team_two: 'ivo' turn: 'me' started_at { seconds: 5 } round { "
      "ended_at { seconds: -62135596800 } teams { hands { key: 'me' } } teams { has_drawn: true hands { key: 'ivo' } } "
      "}";
  State state("me", From<Match>(running), Four);
  state.Take(From<MatchDescriptor>("options { team_size: 2 turn_time: 30 }"));
  EXPECT_TRUE(state.MayDraw());
  EXPECT_EQ(state.Turn().Seconds, 15);
}

TEST(BuracoState, ReadsWhatAMeldIsAndWhatASnapshotLeavesOut) {
  // Neither kind nor flag tells anything, the deck is not listed, and of the pile only the last card.
  const State state("me",
                    From<Match>("started_at { seconds: 5 } round { pot {} pot { rank: 9 suit: '♣' } pot {} "
                                "pot_last_card { rank: 4 suit: '♦' } stocks {} stocks { consumed: true } "
                                "teams { hands { key: 'me' value { cards { rank: 3 suit: '♦' } } } "
                                "combinations { key: 'a' value { id: 'a' points: 345 "
                                "state: STATE_TWO_TO_TWO_BASKET cards { rank: 5 suit: '♥' } "
                                "cards { rank: 6 suit: '♥' } cards { rank: 7 suit: '♥' } } } } }"),
                    Four);
  const auto& melds = state.Melds[0];
  ASSERT_EQ(melds.size(), 1u);
  EXPECT_EQ(state.Counts(melds[0]).Is, Combination::STATE_TWO_TO_TWO_BASKET);
  EXPECT_EQ(state.OnBoard(0), 345);
  EXPECT_EQ(state.Pile.back(), (rules::Card{4, 3}));
  EXPECT_EQ(state.Deck, 108 - 11 - 3 - 1 - 3);
}

TEST(BuracoState, CountsTheCardsOfWhoHasLeftAsTheirsAndNotAsTheDecks) {
  const State state("me",
                    From<Match>("started_at { seconds: 5 } round { teams { hands { key: 'me' } "
                                "hands { key: 'gone' value { cards {} cards {} } } } }"),
                    Four);
  EXPECT_EQ(state.Deck, 108 - 2);
}

TEST(BuracoState, SeatsWhoComesLater) {
  State state("me", From<Match>("team_one: 'me' started_at {}"), {{1, "me"}});
  state.Take(From<MatchDescriptor>("options { team_size: 2 }"));
  state.Take(From<TableJoinedEvent>("player { id: 'ivo' position: 2 }"));
  state.Take(From<RoundStartedEvent>(""));
  state.Take(From<PlayPerformedEvent>(
      "player_id: 'ivo' combination { id: '1' points: 25 cards { rank: 5 suit: '♥' } cards { rank: 6 suit: '♥' } "
      "cards { rank: 7 suit: '♥' } }"));
  EXPECT_EQ(state.Melds[1].size(), 1u);
  EXPECT_EQ(state.Sides()[1].Points, 25);  // as the portal counts
}

TEST(BuracoState, LaysWhatIsOfferedAsItWasOfferedThoughNoRuleOfOursKnowsIt) {
  State state("me", From<Match>(""), Four);
  state.Take(From<RoundStartedEvent>(""));
  state.Take(From<TurnChangedEvent>("player_id: 'me'"));
  state.Take(From<DeckCardDrawnEvent>(
      "player_id: 'me' hand { rank: 5 suit: '♥' } hand { rank: 9 suit: '♣' } hand { rank: 3 suit: '♦' } "
      "plays { combination { id: 'x' } play { rank: 9 suit: '♣' } play { rank: 5 suit: '♥' } }"));
  const auto hand = state.Hand;
  ASSERT_EQ(hand.size(), 3u);
  const auto play = state.PlayWith({hand[0], hand[1]});
  ASSERT_TRUE(play);
  EXPECT_EQ(play->combination().id(), "x");
  EXPECT_EQ(play->play(0).rank(), 9);
  EXPECT_FALSE(state.PlayWith({hand[0], hand[2]}));
}

TEST(BuracoState, SaysWhoIsOutWhicheverIsToldFirst) {
  State state("me", From<Match>(""), Four);
  state.Take(From<RoundStartedEvent>(""));
  state.Take(From<DiscardedEvent>("player_id: 'ana' card { rank: 5 suit: '♥' }"));
  state.Take(RoundEndedEvent());
  const auto cue = state.Shows(From<RoundSummarizedEvent>("team_1_close_points: 100"));
  ASSERT_EQ(cue.Bubbles.size(), 1u);
  EXPECT_EQ(cue.Bubbles[0].Player, "ana");
}

TEST(BuracoState, SendsAJokerBackAsItCame) {
  State state("me", From<Match>(""), Four);
  state.Take(From<RoundStartedEvent>(""));
  state.Take(From<DeckCardDrawnEvent>("player_id: 'me' hand { rank: 15 suit: 'red' } hand { rank: 9 suit: '♣' }"));
  EXPECT_EQ(state.AsSent(state.Hand[0]).rank(), 15u);
  EXPECT_EQ(state.AsSent(state.Hand[0]).suit(), "red");
}

}  // namespace
}  // namespace buraco
