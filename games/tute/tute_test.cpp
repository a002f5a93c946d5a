/*
 * Checks the state alone, without a screen or a portal. Messages are written as protobuf text, a
 * State is built from a snapshot, events are fed to it, and its answers are compared. Most cases
 * start from the same running match and add what they need.
 */
#include <gmock/gmock.h>

#include "stage/text_form.h"
#include "tute/state.h"

namespace tute {
namespace {

using stage::From;
// Two players with one card each; mine is the king of cups. There is no round in it, and without
// one the constructor treats the match as not started, so each test adds its own. The space at the
// end lets more fields follow.
const std::string Running =
    "started_at { seconds: 5 } options { mode: MODE_1_VS_1 match_rounds: 2 } players { id: 'me' hand_cards: 1 hand { "
    "rank: CARD_RANK_KING suit: CARD_SUIT_CUPS } } players { id: 'ana' hand_cards: 1 } ";

TEST(TuteState, MyTurnGoesOnAfterALostLine) {
  const State state("me", From<Match>(Running + "turn { player: 'me' remaining { seconds: 12 } } round { "
                                                "next_trick_allowed_announcements { kind: ANNOUNCEMENT_KIND_FORTY "
                                                "suit: CARD_SUIT_CUPS } }"));
  EXPECT_TRUE(state.MayPlay());
  EXPECT_EQ(state.Turn().Seconds, 12);
  EXPECT_TRUE(state.MayDeclare(spanish::CARD_SUIT_CUPS));
  // An empty remaining reads as zero seconds, which is the edge that still counts as my turn.
  const State late("me", From<Match>(Running + "turn { player: 'me' remaining {} } round {}"));
  EXPECT_TRUE(late.MayPlay()) << "in its last second";
  const State paused("me", From<Match>(Running + "turn { player: 'me' remaining { seconds: -1 } } round {}"));
  EXPECT_FALSE(paused.MayPlay()) << "it is still to come";
}

// The offers arrive before the turn does, so TurnChangedEvent must not clear them. Playing a card
// does.
TEST(TuteState, WhatIsOfferedBeforeATurnHoldsInIt) {
  State state("me", From<Match>(Running + "round {}"));
  // A twenty in trumps is a twenty if the portal says so.
  state.Take(From<AllowedAnnouncementsOnTrickEvent>(
      "player_id: 'me' announcements { kind: ANNOUNCEMENT_KIND_TWENTY suit: CARD_SUIT_CUPS }"));
  state.Take(From<TrumpCardChangeAllowedOnTrickEvent>(
      "player_id: 'me' allowed_card { rank: CARD_RANK_SEVEN suit: CARD_SUIT_CUPS }"));
  state.Take(From<TurnChangedEvent>("to_player_id: 'me' duration { seconds: 20 }"));
  EXPECT_TRUE(state.MayDeclare() && state.MayChangeTrump());
  EXPECT_EQ(state.Offered.Songs.at(spanish::CARD_SUIT_CUPS), ANNOUNCEMENT_KIND_TWENTY);
  const auto played = From<PlayPerformedEvent>("player_id: 'me' card { rank: CARD_RANK_KING suit: CARD_SUIT_CUPS }");
  state.Take(played);
  EXPECT_FALSE(state.Offered || state.Changing || state.IsPuzzled.Is);
  // Each hand began with one card. The first play brings mine to 0 without a puzzle, and the same
  // play again then comes from an empty hand.
  state.Take(played);
  EXPECT_TRUE(state.IsPuzzled.Is) << "a card from an empty hand";
}

TEST(TuteState, TellsWhatWasPaidAndWhoHasLeft) {
  State state("me", From<Match>(Running + "pot: 2000 round {}"));
  EXPECT_EQ(state.Spent(From<CashChargedEvent>("amount: 1000")), 1000) << "nobody is named: it is mine";
  EXPECT_EQ(state.Spent(From<CashChargedEvent>("amount: 1000 player_id: 'ana'")), 0);
  state.Take(From<PlayerLeftEvent>("player_id: 'ana' pot: 2000"));
  EXPECT_TRUE(state.Seats()[1].HasLeft);
  // Joining again takes back the mark of having left.
  state.Take(From<PlayerJoinedEvent>("player_id: 'ana' pot: 2000"));
  EXPECT_FALSE(state.Seats()[1].HasLeft);
  // The payment comes before the end of the match, and the prize must still be there afterwards.
  state.Take(From<CashPaidEvent>("player_id: 'me' amount: 1900"));
  state.Take(From<MatchEndedEvent>("winner: 'me'"));
  EXPECT_EQ(state.End()->Prize, 1900);
}

TEST(TuteState, WhoReturnsDuringTheVoteSeesTheEnd) {
  // There is no ended_at here, so the vote alone must end the match. The winner comes from the
  // rounds won, 2 against 1.
  const State state("me", From<Match>(Running + "in_rematch_vote: true round {} rounds_won { key: 'ana' value: 2 } "
                                                "rounds_won { key: 'me' value: 1 }"));
  EXPECT_FALSE(state.IsPlaying());
  ASSERT_TRUE(state.End());
  EXPECT_THAT(state.End()->Winners, testing::ElementsAre("ana"));
}

TEST(TuteState, NamesWhatTheLastTrickCountsMore) {
  // Ana has 5 points, and the three and the king on the table are worth 10 and 4. A total of 29
  // leaves 10 more, which is named; 19 leaves 0, so the plain words are used. With a card still in
  // each hand it isn't the last trick, whatever is left over.
  struct {
    const char *Held, *Total, *Bubble;
  } cases[] = {{"0", "29", "TUTE_LAST_TRICK"}, {"0", "19", "YOU_WINNER"}, {"1", "29", "YOU_WINNER"}};
  for (const auto& [held, total, bubble] : cases) {
    const std::string cards = std::string(" hand_cards: ") + held;
    State state("me", From<Match>("started_at { seconds: 5 } options { mode: MODE_1_VS_1 } players { id: 'me'" + cards +
                                  " } players { id: 'ana'" + cards +
                                  " } round { summary { total_points { key: 'ana' value: 5 } } current_trick { "
                                  "player_tricks { player: 'me' card { rank: CARD_RANK_THREE suit: CARD_SUIT_CUPS } } "
                                  "player_tricks { player: 'ana' card { rank: CARD_RANK_KING suit: CARD_SUIT_CLUBS } } "
                                  "} }"));
    const auto ended =
        From<TrickEndedEvent>("winner: 'ana' total_player_points { key: 'ana' value: " + std::string(total) + " }");
    const auto says = state.Shows(ended).Bubbles[0].Says;
    EXPECT_EQ(says.key, bubble);
    if (!says.values.empty()) EXPECT_EQ(says.values[0], "10");
  }
}

// Also where the portal doesn't count them.
TEST(TuteState, CountsTheRoundsThatWereWon) {
  // Once without a count, where the state adds the round itself, and once with the portal's count.
  // Both must come to 1.
  for (const std::string told : {"", "total_rounds_won: 1"}) {
    State state("me", From<Match>(Running + "round {}"));
    const auto ended = From<RoundEndedEvent>("winner: 'ana' summaries { key: 'ana' value { round_points: 70 " + told +
                                             " } } summaries { key: 'me' value { round_points: 60 } }");
    state.Take(ended);
    state.Take(ended);  // told once more after a lost line
    // Column 1 is ana, and value 1 is the row of rounds won. The event was taken twice, yet it
    // must not say "2/2".
    EXPECT_EQ(state.Scores()->Columns[1].Values[1], "1/2");
    state.Take(From<MatchEndedEvent>("winner: 'ana'"));
    ASSERT_EQ(state.End()->Result.size(), 2u);
    // The end shows rounds won as points, not the 70 of the round.
    EXPECT_EQ(state.End()->Result[1].Points, 1);
  }
}

}  // namespace
}  // namespace tute
