/*
 * Checks how a match state answers questions about moves, turning back, partners, seats and
 * winners, and how the layout follows the nearest colour. MoveTo and Pawn write protobuf text for
 * one offer and one occupied cell; Match joins such pieces into a snapshot, which From parses and
 * State is built from. The tests then ask that state at once or first hand it events through Take.
 * Match gives die '0' the value 3 and die '1' the value 2, so a move that consumes die '0' runs
 * three cells.
 */
#include <gmock/gmock.h>

#include "parcheesi/layout.h"
#include "parcheesi/state.h"
#include "stage/text_form.h"

namespace parcheesi {
namespace {

using testing::ElementsAre;

using stage::From;
// Steps and dice are written independently of each other: the state sums the steps as they were
// sent and does not work them out from the dice.
std::string MoveTo(int pawn, int from, int to, const std::string& dice, int steps, int reward = 0) {
  return "allowed_actions { move_pawn_kind { " + dice + " movement { steps: " + std::to_string(steps) +
         " reward: " + std::to_string(reward) + " translation { pawn_index: " + std::to_string(pawn) +
         " from { number: " + std::to_string(from) + " } to { number: " + std::to_string(to) + " } } } } } ";
}
// The state renumbers indexes by colour, so a number given here stays the same only if that
// colour's pawns are listed from its first one without gaps: Pawn(2, 20) without a pawn 1 would
// become pawn 1.
std::string Pawn(int pawn, int cell) {
  return "cells { position { number: " + std::to_string(cell) + " } pawns { index: " + std::to_string(pawn) +
         " color: " + std::to_string(int(rules::parcheesi::OwnerOf(pawn))) + " } } ";
}

// Yellow is me, red my rival or partner.
State Match(const std::string& mode, const std::string& cells, const std::string& actions = {}) {
  // Being in turn matters: without in_turn the state stays in Stage::Waiting, and MayMove is false
  // whatever the actions are.
  return State("me",
               From<wire::Match>("players { id: 'me' color: COLOR_YELLOW } players { id: 'red' color: COLOR_RED } "
                                 "in_turn: 'me' options { mode: " +
                                 mode + " } table { board { " + cells +
                                 " } dice { index: '0' value: 3 } dice { index: '1' value: 2 } " + actions + " }"));
}

TEST(ParcheesiState, DiceAndCellsMeanTheMovesThatWereOffered) {
  const State state =
      Match("MODE_ONE_VS_ONE", Pawn(1, 71) + Pawn(2, 20),
            MoveTo(1, 71, 76, "with_dices: '0' with_dices: '1'", 11, 10) + MoveTo(1, 71, 76, "with_dices: '1'", 5, 10) +
                MoveTo(2, 20, 23, "with_dices: '0'", 3, 20));
  ASSERT_TRUE(state.MayMove());
  EXPECT_THAT(state.OfferTo(1, 76)->With(), ElementsAre("1"));  // the shortest way home
  // Dice match in any order, but all of them must be named: 1 and 0 find the 11 steps offered with
  // 0 and 1, not the 5 steps offered with 1 alone.
  EXPECT_EQ(state.OfferWith(1, {"1", "0"})->Steps(), 11);
  EXPECT_EQ(state.OfferWith(2, {"1"}), nullptr);
  // A reward above 19 means a capture: the 20 here counts, the 10 of the next line does not.
  EXPECT_TRUE(state.OfferTo(2, 23)->Captures());
  EXPECT_FALSE(state.OfferTo(1, 76)->Captures());
}

TEST(ParcheesiState, APawnTurnsBackWhereEveryMoveGoesBeyondTheGoal) {
  // Three steps from 74 pass 75 and 76 and end on 75, so the way touches the goal without stopping
  // there. One more offer that stops on 76 is enough to make the answer false.
  const std::string far = MoveTo(1, 74, 75, "with_dices: '0'", 3);
  EXPECT_TRUE(Match("MODE_ONE_VS_ONE", Pawn(1, 74), far).TurnsBack(1));
  EXPECT_FALSE(Match("MODE_ONE_VS_ONE", Pawn(1, 74), far + MoveTo(1, 74, 76, "with_dices: '1'", 2)).TurnsBack(1));
}

TEST(ParcheesiState, APawnRunsCellByCellAndItsDiceAreUsed) {
  State state = Match("MODE_ONE_VS_ONE", Pawn(1, 74) + Pawn(9, 20));
  // Die 0 is worth 3, and that gives the way its length: from 74 to 75 alone nobody could tell a
  // single step from a run to the goal and back.
  const auto moved = From<wire::PawnMovedEvent>(
      "color: COLOR_YELLOW translation { pawn_index: 1 from { number: 74 } to { number: 75 } } dices_consumed: '0'");
  state.Take(moved);
  EXPECT_THAT(state.Last.Way, ElementsAre(74, 75, 76, 75));  // back from the goal
  EXPECT_TRUE(state.Dice[0].IsUsed && !state.Dice[1].IsUsed);
  // The colour is the captor's; the pawn that goes home is red's.
  state.Take(From<wire::PawnCapturedEvent>(
      "color: COLOR_YELLOW translation { pawn_index: 9 from { number: 20 } to { number: 109 } }"));
  EXPECT_EQ(state.Board.At[9], 109);
  EXPECT_TRUE(state.Last.IsSentHome);
  // Nobody knows this pawn.
  state.Take(From<wire::PawnCapturedEvent>("translation { pawn_index: 77 to { number: 109 } }"));
  // Index 77 has no number on the board, so Go returns early and pawn 9 stays the last one that
  // moved.
  EXPECT_EQ(state.Last.Pawn, 9);
}

TEST(ParcheesiState, WhoIsHomePlaysForThePartner) {
  // No teams are named in this snapshot, so who is whose partner comes from the board's own rule
  // for colours.
  const std::string home = Pawn(1, 76) + Pawn(2, 76) + Pawn(3, 76) + Pawn(4, 76) + Pawn(9, 20);
  EXPECT_EQ(Match("MODE_TWO_VS_TWO", home).PlayedBy(Color::Yellow), Color::Red);
  EXPECT_EQ(Match("MODE_FREE_FOR_ALL", home).PlayedBy(Color::Yellow), Color::Yellow);
  EXPECT_EQ(Match("MODE_TWO_VS_TWO", "").PlayedBy(Color::Yellow), Color::Yellow);  // nothing is home yet
}

TEST(ParcheesiState, ColourAndTeamSayWhosePawnsAndPartnersTheyAre) {
  // Blue plays with yellow here, and the portal counts pawns as it likes.
  const State state("me", From<wire::Match>(R"(
    players { id: 'me' color: COLOR_YELLOW team: TEAM_TWO } players { id: 'you' color: COLOR_BLUE team: TEAM_TWO }
    players { id: 'a' color: COLOR_RED team: TEAM_ONE } players { id: 'b' color: COLOR_GREEN team: TEAM_ONE }
    in_turn: 'me' options { mode: MODE_TWO_VS_TWO } table {
      board { cells { position { number: 20 } pawns { index: 0 color: COLOR_BLUE } }
              cells { position { number: 30 } pawns { index: 7 color: COLOR_YELLOW } pawns { index: 3 color: COLOR_YELLOW } } }
      allowed_actions { move_pawn_kind { with_dices: '0' movement { translation {
        pawn_index: 7 from { number: 30 } to { number: 33 } } } } } })"));
  // Numbers go by colour, then by rising index: blue's 0 becomes pawn 5, yellow's 3 and 7 become
  // pawns 1 and 2. That is why the offer for index 7 is found under pawn 2.
  EXPECT_EQ(state.Board.At[5], 20);
  EXPECT_THAT(state.OffersOf(2), testing::SizeIs(1));
  EXPECT_FALSE(state.AreRivals(Color::Yellow, Color::Blue));
  EXPECT_TRUE(state.AreRivals(Color::Yellow, Color::Red));
  // One against one, any two colours may meet.
  const auto seats = State("me",
                           From<wire::Match>("players { id: 'me' color: COLOR_BLUE } players { id: 'you' color: "
                                             "COLOR_GREEN } options { mode: MODE_ONE_VS_ONE }"),
                           {{1, "me"}, {0, "you"}})
                         .Seats();
  ASSERT_THAT(seats, testing::SizeIs(2));
  EXPECT_EQ(seats[0].Player + seats[1].Player, "meyou");
  // Position comes from the sitting given to the constructor, not from the colour.
  EXPECT_EQ(seats[0].Position, 1u);
}

TEST(ParcheesiState, SeatsStandClockwiseFromMine) {
  const auto seats = State("me", From<wire::Match>("players { id: 'me' color: COLOR_GREEN } options { mode: "
                                                   "MODE_FREE_FOR_ALL }"))
                         .Seats();
  // No sitting is given, so green's position follows from its colour and is 3; the other seats
  // count down from there.
  std::vector<uint32_t> positions;
  for (const auto& seat : seats) positions.push_back(seat.Position);
  EXPECT_THAT(positions, ElementsAre(3, 2, 1, 0));  // green, red, blue, yellow
}

TEST(ParcheesiState, OneListedColourWinsForBothPartners) {
  const auto winnersOf = [](const std::string& mode) {
    State state = Match(mode, "");
    // Red and yellow are no rivals in two against two, so Take adds yellow behind the listed red.
    // The order is part of the check.
    state.Take(From<wire::MatchEndedEvent>("winners: COLOR_RED chips_per_winner: 500"));
    return state.End()->Winners;
  };
  EXPECT_THAT(winnersOf("MODE_TWO_VS_TWO"), ElementsAre("red", "me"));
  EXPECT_THAT(winnersOf("MODE_FREE_FOR_ALL"), ElementsAre("red"));
}

TEST(ParcheesiLayout, TheNearestNestIsAtTheLowerLeft) {
  // Each colour is the nearest one once, and the same points must come out every time.
  for (const Color color : rules::parcheesi::Colors) {
    const Layout layout(color);
    EXPECT_EQ(layout.NestOf(color), QPointF(176, 792));
    EXPECT_EQ(layout.At(rules::parcheesi::EndOf(color)).Middle, QPointF(22, 484));
    EXPECT_EQ(layout.Fields().size(), 116u);
  }
}

}  // namespace
}  // namespace parcheesi
