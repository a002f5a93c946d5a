#include <gmock/gmock.h>

#include "belote/state.h"

using namespace belote;

namespace {

belote::Card SentCard(int rank, int suit, const std::string& id = "", uint32_t value = 0) {
  belote::Card card;
  card.set_rank(CardRank(rank));
  card.set_suit(CardSuit(suit));
  card.set_id(id);
  card.set_value(value);
  return card;
}

// Four around a table, whose players the portal lists in the order of play.
MatchView AtTheTable(bool isStarted) {
  MatchView match;
  for (const char* id : {"ann", "bob", "cid", "dora"}) match.add_players()->set_id(id);
  match.mutable_settings()->set_points(501);
  match.mutable_started_at()->set_seconds(isStarted ? 1000 : -62135596800);
  match.mutable_ended_at()->set_seconds(-62135596800);
  if (!isStarted) return match;
  for (const auto& [id, players] :
       std::map<std::string, std::vector<const char*>>{{"one", {"ann", "cid"}}, {"two", {"bob", "dora"}}}) {
    auto& team = *match.add_teams();
    team.set_id(id);
    for (const char* player : players) team.add_players(player);
  }
  (*match.mutable_round()->mutable_summary()->mutable_total_points())["one"] = 120;
  (*match.mutable_round()->mutable_summary()->mutable_total_points())["two"] = 60;
  return match;
}

std::vector<std::string> PlayersIn(const std::vector<tables::SeatFacts>& seats) {
  std::vector<std::string> players;
  for (const auto& seat : seats) players.push_back(seat.Player);
  return players;
}

TEST(BeloteState, SeatsPartnersOppositeOneAnother) {
  for (const bool isStarted : {false, true}) {
    const State state("cid", AtTheTable(isStarted));
    const auto seats = state.Seats();
    EXPECT_THAT(PlayersIn(seats), testing::ElementsAre("cid", "dora", "ann", "bob"));
    EXPECT_EQ(seats[0].Position, 1u);  // in the portal's count partners are neighbours
    EXPECT_EQ(seats[2].Side, tables::Side::Ally);
    EXPECT_EQ(seats[1].Side, tables::Side::Rival);
  }
}

TEST(BeloteState, TellsTheScoreFromASnapshot) {
  const State state("bob", AtTheTable(true));
  ASSERT_EQ(state.Sides().size(), 2u);
  EXPECT_EQ(state.Sides()[0].Points, 60);
  EXPECT_EQ(state.Sides()[1].Points, 120);
  EXPECT_EQ(state.Sides()[1].Of, 501);
}

TEST(BeloteState, AsksForTheTrumpAfterARestart) {
  auto match = AtTheTable(true);
  match.set_turn("ann");
  *match.mutable_dealer()->mutable_trump() = SentCard(9, CARD_SUIT_HEARTS);
  State state("ann", match);
  EXPECT_TRUE(state.MayTake());
  EXPECT_FALSE(state.MayName(CARD_SUIT_SPADES));
  match.mutable_dealer()->mutable_trump_election()->set_round(2);
  state = State("ann", match);
  EXPECT_FALSE(state.MayTake());
  EXPECT_TRUE(state.MayName(CARD_SUIT_SPADES));
  EXPECT_TRUE(state.MayName(CARD_SUIT_HEARTS)) << "nobody has said that it is barred";
  EXPECT_FALSE(State("bob", match).MayChoose());
  // The same, with rounds counted from 0.
  match.mutable_dealer()->mutable_trump_election()->set_round(1);
  match.mutable_dealer()->mutable_trump_election()->set_declined(4);
  EXPECT_TRUE(State("ann", match).MayName(CARD_SUIT_SPADES));
  AvailableSuitsForTrumpShown shown;
  shown.add_suits_for_trump()->set_suit(CARD_SUIT_HEARTS);  // what is offered may be named, whatever was proposed
  state.Take(shown);
  EXPECT_TRUE(state.MayName(CARD_SUIT_HEARTS));
  EXPECT_FALSE(state.MayName(CARD_SUIT_SPADES));
  state.Take(RoundSummarizedEvent());
  EXPECT_FALSE(state.Scores()) << "nobody took it";
}

TEST(BeloteState, SendsACardBackAsItCame) {
  State state("ann", AtTheTable(true));
  CardDealtEvent dealt;
  dealt.set_player_id("ann");
  *dealt.mutable_card() = SentCard(10, CARD_SUIT_CLUBS, "c-17", 10);
  state.Take(dealt);
  EXPECT_EQ(state.AsSent({10, CARD_SUIT_CLUBS}).id(), "c-17");
  EXPECT_EQ(state.AsSent({10, CARD_SUIT_CLUBS}).value(), 10u);
}

TEST(BeloteState, BearsASnapshotThatLacksAlmostAll) {
  MatchView match;
  match.add_players()->set_id("ann");
  match.mutable_started_at()->set_seconds(5);
  match.mutable_round()->add_trick_history();
  (*match.mutable_round()->mutable_summary()->mutable_total_points())["nobody"] = 1;
  const State state("ann", match);
  EXPECT_EQ(state.Seats().size(), 2u);
  EXPECT_FALSE(state.Scores());
}

// Who plays alone has a name, and of three the others share what the taker loses. Who has won a round, the points tell.
TEST(BeloteState, SaysHowTheTakerHasFared) {
  struct {
    std::vector<const char*> Players;
    const char* Taker;
    std::vector<uint32_t> Points;
    const char *Says, *Of;
  } cases[] = {{{"ann", "bob"}, "bob", {40, 122}, "BELOTE_RIVAL_MADE", "bob"},
               {{"ann", "bob"}, "bob", {162, 0}, "BELOTE_RIVAL_FAILED", "bob"},
               {{"ann", "bob"}, "ann", {0, 162}, "BELOTE_FAILED_TO_RIVAL", "bob"},
               {{"ann", "bob", "cid"}, "bob", {40, 82, 40}, "BELOTE_RIVAL_MADE", "bob"},
               {{"ann", "bob", "cid"}, "bob", {60, 0, 102}, "BELOTE_RIVAL_SHARES", "bob"},
               {{"ann", "bob", "cid"}, "bob", {102, 0, 60}, "BELOTE_RIVAL_SHARES", "bob"},
               {{"ann", "bob", "cid"}, "ann", {0, 60, 102}, "BELOTE_WE_FAILED", ""},
               {{"ann", "bob", "cid"}, "ann", {82, 40, 40}, "BELOTE_WE_MADE", ""}};
  for (const auto& one : cases) {
    MatchView match;
    for (const char* id : one.Players) match.add_players()->set_id(id);
    match.mutable_started_at()->set_seconds(1000);
    State state("ann", match);
    TrumpAcceptedEvent accepted;
    accepted.set_player_id(one.Taker);
    accepted.set_suit(CARD_SUIT_CLUBS);
    state.Take(accepted);
    RoundSummarizedEvent round;
    for (size_t i = 0; i < one.Players.size(); ++i)
      (*round.mutable_summaries())[one.Players[i]].set_round_points(one.Points[i]);
    const auto told = state.Shows(round).Notice;
    EXPECT_EQ(told.key, one.Says);
    EXPECT_EQ(told.Player, one.Of);
  }
}

}  // namespace
