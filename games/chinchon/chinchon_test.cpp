/*
 * Checks State without a screen or a portal: protobuf messages written as text are handed to its
 * constructor, as for someone who comes back to a running match, or to Take, as pushed events.
 * What the state then answers about moves, clocks, scores and the end is compared with the rules.
 * Cards are written as rank and suit, and "me" is the player whose view is built.
 */
#include <gmock/gmock.h>

#include "chinchon/state.h"
#include "stage/text_form.h"

namespace chinchon {
namespace {

using stage::From;
// The text is spliced into larger messages, so each card ends with a space and several results can
// simply be joined. It fits wherever the field is called cards.
std::string CardsOf(const Cards& cards) {
  std::string text;
  for (const auto& card : cards)
    text += "cards { rank: " + std::to_string(card.Rank) + " suit: " + std::to_string(card.Suit) + " } ";
  return text;
}

const tables::Sitting AtTheTable = {{0, "me"}, {1, "he"}, {2, "she"}};

// The match lists its players as it likes, and a time that has not come as it likes.
TEST(ChinchonState, TakesSeatsFromTheTableAndKnowsARoundThatRuns) {
  State state("me",
              From<Match>("options { players: 3 } players { id: 'she' } players { id: 'me' } "
                          "started_at { seconds: 5 } playing: 'me' round { ended_at { seconds: -62135596800 } }"),
              {{0, "she"}, {2, "me"}});
  EXPECT_TRUE(state.MayDraw());
  EXPECT_EQ(state.Seats()[0].Position, 2u);
  state = State("me", From<Match>("options { players: 3 } players { id: 'she' } players { id: 'me' }"),
                {{0, "she"}, {2, "me"}});
  state.Take(From<TableJoinedEvent>("player { id: 'he' position: 1 }"));
  EXPECT_EQ(state.Seats()[0].Player, "me");
  EXPECT_EQ(state.Seats()[2].Player, "he");
}

TEST(ChinchonState, WhoComesBackAfterDrawingMayThrow) {
  const std::string hand = CardsOf({{1, 1}, {3, 1}, {5, 1}, {7, 2}, {11, 2}, {2, 3}, {4, 3}});
  const std::string match =
      "started_at { seconds: 5 } playing: 'me' drawn: true options { players: 2 } players { id: 'me' " + hand;
  const State drawn("me", From<Match>(match + CardsOf({{12, 4}}) + "}"), {{0, "me"}});
  EXPECT_TRUE(drawn.MayThrow() && !drawn.MayDraw());
  const State before("me", From<Match>(match + "}"), {{0, "me"}});
  EXPECT_TRUE(!before.MayThrow() && before.MayDraw());
}

// Whatever our own rules say of it.
TEST(ChinchonState, ClosesAndAddsWhenThePortalAllowsIt) {
  State state("me", From<Match>("started_at { seconds: 5 } playing: 'me' options { players: 2 } players { id: 'me' }"),
              AtTheTable);
  const std::string loose = CardsOf({{1, 1}, {3, 1}, {5, 1}, {7, 2}, {11, 2}, {2, 3}, {4, 3}, {12, 4}});
  const std::string closed = CardsOf({{1, 1}, {2, 1}, {3, 1}, {4, 1}, {5, 1}, {6, 1}, {7, 1}, {12, 4}});
  // The event calls its field hand where the match says cards, so the word is replaced in the
  // copy. The search goes on from the last place and ends, as "hand" doesn't contain "cards".
  const auto draws = [&](std::string hand, const std::string& more) {
    for (size_t at = 0; (at = hand.find("cards", at)) != hand.npos;) hand.replace(at, 5, "hand");
    state.Take(From<DeckCardTookEvent>("player_id: 'me' " + hand + more));
  };
  draws(loose, "allow_to_close: true closing_card { rank: 12 suit: 4 }");
  EXPECT_TRUE(state.MayCloseWith({12, 4}));
  // Without the 12 the seven cards run from 1 to 7 in one suit, yet the field is not set, which
  // reads as false, and the portal's no counts.
  draws(closed, "");
  EXPECT_FALSE(state.MayClose());
  for (const std::string closer : {"he", "me"})  // who has closed may add to a rival's melds, too
    for (const bool isAllowed : {true, false}) {
      // The closing comes first, since nothing can be added outside that stage. A missing
      // allowed_discards is again a no that was told, not a question left open for our own rules.
      state.Take(From<RoundClosedEvent>("closer_id: '" + closer + "' closer_card { rank: 1 suit: 3 }"));
      state.Take(From<RoundPlayerPlaysShownEvent>("player_id: 'he' plays { id: 'a' } " +
                                                  std::string(isAllowed ? "allowed_discards: true" : "")));
      EXPECT_EQ(state.MayTryToAdd(), isAllowed);
    }
}

TEST(ChinchonState, LooseCardsGoToTheClosersMeldsOnly) {
  struct {
    const char *Closer, *Showing, *Left;  // in the closer's hand
    bool MayAdd;
  } cases[] = {{"he", "he", "cards {}", true},
               {"he", "he", "", false},  // seven that fit
               {"he", "she", "cards {}", false},
               {"me", "me", "cards {}", false}};
  // An empty "cards {}" is one card whose face is unknown, enough to make the player hold
  // something. The match says nothing of allowed discards, so our own rule decides: the closer
  // must be the one showing, must have a card left, and must not be me.
  for (const auto& one : cases) {
    const std::string closer = one.Closer;
    const State state(
        "me",
        From<Match>("started_at { seconds: 5 } options { players: 3 } round { closer_player: '" + closer +
                    "' } plays_shown { key: '" + one.Showing + "' value { plays { id: 'a' " +
                    CardsOf({{3, 1}, {4, 1}, {5, 1}}) + "} } } players { id: 'he' " + one.Left +
                    " } players { id: 'she' cards {} } players { id: 'me' " + CardsOf({{6, 1}, {12, 4}}) + "}"),
        AtTheTable);
    EXPECT_EQ(state.MayAdd(), one.MayAdd) << one.Closer << " " << one.Showing;
    // The 6 goes on from 3, 4, 5 in the same suit; the 12 of another suit fits nowhere.
    EXPECT_EQ(state.MayAdd({6, 1}, state.Melds[0]), one.MayAdd);
    EXPECT_FALSE(state.MayAdd({12, 4}, state.Melds[0]));
  }
}

// Whoever may add to open melds has a clock; mine runs only if a card of mine fits, else I would be called for nothing.
TEST(ChinchonState, ClocksRunForWhoeverMayAdd) {
  const auto turn = [](const std::string& showing, const std::string& mine) {
    State state("me",
                From<Match>("started_at { seconds: 5 } options { players: 3 } players { id: 'he' } "
                            "players { id: 'she' } players { id: 'me' " +
                            mine + "}"),
                AtTheTable);
    state.Take(From<RoundClosedEvent>("closer_id: '" + showing + "' closer_card { rank: 1 suit: 3 }"));
    state.Take(From<RoundPlayerPlaysShownEvent>("player_id: '" + showing +
                                                "' allowed_discards: true turn { seconds: 8 } plays { id: 'a' " +
                                                CardsOf({{3, 1}, {4, 1}, {5, 1}}) + "}"));
    EXPECT_EQ(state.Turn().Seconds, 8);
    return state.Turn().Players;
  };
  EXPECT_THAT(turn("he", CardsOf({{12, 4}})), testing::ElementsAre("she"));
  EXPECT_THAT(turn("he", CardsOf({{6, 1}})), testing::UnorderedElementsAre("me", "she"));
  EXPECT_THAT(turn("me", ""), testing::UnorderedElementsAre("he", "she"));
}

// What is left over counts for whoever closes, too.
TEST(ChinchonState, KnowsThatClosingPutsOneOut) {
  // Without the 12 there remain a run of 1, 2, 3, three fives, and a loose 4 worth 4 points. 45
  // and 4 make 49, below the limit of 50; 46 and 4 reach it exactly, which is already out.
  const std::string hand = CardsOf({{1, 1}, {2, 1}, {3, 1}, {5, 3}, {5, 4}, {5, 1}, {4, 4}, {12, 4}});
  for (const auto& [mode, points, out] : {std::tuple("MODE_CLASSIC", "45", std::optional<int>()),
                                          {"MODE_CLASSIC", "46", 50},
                                          {"MODE_CLASSIC", "47", 51},
                                          {"MODE_ARCADE", "47", std::nullopt}}) {
    const State state(
        "me",
        From<Match>(
            "started_at { seconds: 5 } playing: 'me' options { players: 2 points_limit: 50 mode: " + std::string(mode) +
            " } points { key: 'me' value: " + points + " } players { id: 'me' " + hand + "}"),
        AtTheTable);
    EXPECT_EQ(state.OutWith({12, 4}), out) << mode << " " << points;
  }
}

// Only where points count can one be out; another portal may say so of others, too.
TEST(ChinchonState, OffersAWayBackForHalfTheStake) {
  for (const std::string mode : {"MODE_ARCADE", "MODE_EXPRESS", "MODE_CLASSIC"}) {
    State state("me",
                From<Match>("started_at { seconds: 5 } options { players: 3 mode: " + mode +
                            " points_limit: 50 bet: 1000 } "
                            "players { id: 'me' } players { id: 'he' } players { id: 'she' }"),
                AtTheTable);
    state.Take(
        From<RoundEndedEvent>("round_summary { key: 'me' value: 52 } match_summary { key: 'me' value: 52 } "
                              "players_state { key: 'me' value: PLAYER_STATE_WAITING_TO_RETURN } winner: 'he'"));
    ASSERT_TRUE(state.Scores());
    if (mode != "MODE_CLASSIC") {
      EXPECT_FALSE(state.Scores()->ReturnPrice) << mode;
      continue;
    }
    EXPECT_EQ(state.Scores()->ReturnPrice, 500);
    EXPECT_THAT(state.Scores()->Columns[0].Values, testing::ElementsAre("+52", "0", "52"));
    state.Take(From<PlayerReturnedEvent>("player_id: 'me' returning_points: 31 pot: 3500"));
    EXPECT_FALSE(state.Scores()->ReturnPrice);
    EXPECT_THAT(state.Scores()->Columns[0].Values, testing::ElementsAre("–", "–", "31"));
  }
}

// The points tell who has won a round, and a winner who leaves during the vote is still seen.
TEST(ChinchonState, TellsTheResultAndKeepsItsWinner) {
  const tables::Sitting two = {{0, "me"}, {1, "he"}};
  State state("me",
              From<Match>("started_at { seconds: 5 } options { players: 2 mode: MODE_CLASSIC } players { id: 'me' } "),
              two);
  // "gone" has the fewest points but no seat, so the round goes to "he" with 4. My 52 less the 30
  // of this round gives the 22 from before.
  state.Take(
      From<RoundEndedEvent>("round_summary { key: 'me' value: 30 } round_summary { key: 'he' value: 4 } "
                            "round_summary { key: 'gone' value: 1 } "
                            "match_summary { key: 'me' value: 52 } match_summary { key: 'he' value: 9 }"));
  EXPECT_TRUE(state.Scores()->Columns[1].IsBest);
  EXPECT_THAT(state.Scores()->Columns[0].Values, testing::ElementsAre("+30", "22", "52"));
  // The order matters: once the match has ended, someone who leaves keeps the seat, and so the
  // name and points remain for the result.
  state.Take(From<MatchEndedEvent>("winner: 'he'"));
  state.Take(From<TableLeftEvent>("player_id: 'he'"));
  EXPECT_EQ(state.Seats()[1].Player, "he");
  ASSERT_EQ(state.End()->Result.size(), 2u);
  EXPECT_EQ(state.End()->Result[0].Points, 52);
  EXPECT_EQ(state.End()->Result[1].Points, 9);
}

// Whoever has more points may have won: then they are told with the reason, or not at all.
TEST(ChinchonState, TellsNoPointsThatSpeakForTheLoser) {
  // The winner has 30 points against my 5, so "fewest win" can't be the reason. A chinchón
  // explains it and the points are told; otherwise both rule and result stay empty.
  for (const bool isChinchon : {true, false}) {
    State state("me", From<Match>("started_at { seconds: 5 } options { players: 2 mode: MODE_CLASSIC }"),
                {{0, "me"}, {1, "he"}});
    state.Take(From<RoundClosedEvent>(isChinchon ? "closer_id: 'he' with_chinchon: true" : "closer_id: 'he'"));
    state.Take(From<RoundEndedEvent>("match_summary { key: 'me' value: 5 } match_summary { key: 'he' value: 30 }"));
    state.Take(From<MatchEndedEvent>("winner: 'he'"));
    EXPECT_EQ(state.End()->Rule.key, isChinchon ? "CHINCHON_WINS_MATCH" : "");
    EXPECT_EQ(state.End()->Result.empty(), !isChinchon);
  }
}

}  // namespace
}  // namespace chinchon
