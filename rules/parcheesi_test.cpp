/*
 * Checks the rules of the board by setting up a position, asking which runs a throw allows and, in
 * some tests, carrying one out to see what changes. Race makes the positions: it places every
 * colour and then moves the listed pawns to their cells, so the tests need to name only the pawns
 * that matter. Targets reduces a list of runs to the distinct cells they reach, for cases where
 * order and pawn are of no interest.
 */
#include "rules/parcheesi.h"

#include <gmock/gmock.h>

#include <set>

namespace rules::parcheesi {
namespace {

using testing::AllOf;
using testing::Each;
using testing::ElementsAre;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;
using testing::UnorderedElementsAre;

// Yellow's pawns are 1 to 4, blue's 5 to 8, red's 9 to 12.
Board Race(const std::map<int, int>& at, Mode mode = Mode::FreeForAll) {
  Board board{.Mode = mode};
  for (const Color color : Colors) board.Place(color);
  // This has to follow Place, which would otherwise overwrite the listed cells. Pawns that are not
  // listed stay where Place has put them.
  for (const auto& [pawn, cell] : at) board.At[size_t(pawn)] = cell;
  return board;
}
std::set<int> Targets(const std::vector<Run>& moves) {
  std::set<int> cells;
  for (const auto& move : moves) cells.insert(move.To);
  return cells;
}

TEST(ParcheesiRules, TheBoardIsOneCross) {
  std::set<int> cells;
  for (const Color color : Colors) {
    const auto arm = ArmOf(color);
    EXPECT_THAT(arm, SizeIs(25));
    cells.insert(arm.begin(), arm.end());
    EXPECT_THAT(PathOf(color), SizeIs(72));
    EXPECT_EQ(PathOf(color).back(), arm.back());
    EXPECT_TRUE(IsSafe(StartOf(color)) && IsSafe(arm[13]) && IsSafe(arm[14]));  // the fifth row
  }
  // Four arms of 25 cells give 100 only if no two arms share a cell.
  EXPECT_THAT(cells, SizeIs(100));
  EXPECT_EQ(StartOf(Color::Yellow), 5);
  // Yellow starts on 5, so index 63 of its path is 5 + 63 = 68, the last cell before its corridor.
  EXPECT_EQ(PathOf(Color::Yellow)[63], 68);
  EXPECT_EQ(GoalOf(Color::Green), 100);
}

TEST(ParcheesiRules, BeyondTheGoalAPawnTurnsBack) {
  // The corridor is 69 to 75, the goal 76.
  EXPECT_THAT(Walk(Color::Yellow, 74, 4), ElementsAre(74, 75, 76, 75, 74));
  // One step reaches 76, seven lead back to 69, and the last two go forward again to 71.
  EXPECT_EQ(Walk(Color::Yellow, 75, 10).back(), 71);  // it turns a second time and stays in the corridor
  EXPECT_THAT(WayOf(1, 67, 70, 3), ElementsAre(67, 68, 69, 70));
  // Nine steps from 67 would end on 76, not on 70, so only the two ends are given.
  EXPECT_THAT(WayOf(1, 67, 70, 9), ElementsAre(67, 70));
  EXPECT_THAT(WayOf(1, 101, 5, 5), ElementsAre(101, 5));
}

TEST(ParcheesiRules, AFiveBringsAPawnOut) {
  // A five must be used to come out: pawn 1 could go on from 20, yet all three runs belong to the
  // pawns still at home.
  const auto board = Race({{1, 20}});
  for (const Dice dice : {Dice{{5, 3}}, Dice{{1, 4}}})
    EXPECT_THAT(board.RunsOf(Color::Yellow, dice), AllOf(SizeIs(3), Each(Field(&Run::To, 5))));
  // Two of any colour leave no room at the start.
  EXPECT_EQ(Targets(Race({{1, 5}, {2, 5}}).RunsOf(Color::Yellow, {{5, 3}})), (std::set{8, 10, 13}));
  // The three is of no use either, as yellow has no pawn on the way.
  EXPECT_THAT(Race({{5, 5}, {9, 5}}).RunsOf(Color::Yellow, {{5, 3}}), IsEmpty());
}

TEST(ParcheesiRules, TwoOfAColourBlockACell) {
  // Four would land on the pair at 24 and six would have to pass it.
  EXPECT_THAT(Race({{1, 20}, {5, 24}, {6, 24}}).RunsOf(Color::Yellow, {{4, 6}}), IsEmpty());
  // A double opens one's own.
  const auto moves = Race({{1, 20}, {2, 20}, {3, 30}}).RunsOf(Color::Yellow, {{2, 2}});
  EXPECT_THAT(moves, AllOf(SizeIs(6), Each(Field(&Run::Is, Run::Kind::Open))));
  EXPECT_THAT(Race({{1, 20}, {2, 20}, {3, 30}}).RunsOf(Color::Yellow, {{2, 2}, {true, false}}), SizeIs(3));
}

TEST(ParcheesiRules, ASinglePawnIsCaptured) {
  auto board = Race({{1, 20}, {5, 24}, {6, 29}});
  const auto moves = board.RunsOf(Color::Yellow, {{4, 6}});
  // The pawn on 20 can go 4, 6 or both together, to 24, 26 or 30. The first of these meets the
  // single blue pawn.
  ASSERT_THAT(moves, SizeIs(3));
  EXPECT_EQ(moves[0].Earns, ForCapture);
  EXPECT_EQ(board.Do(moves[0]), 5);
  EXPECT_EQ(board.At[5], 105);
  // 29 is safe.
  const auto safe = board.RunsOf(Color::Yellow, {{5, 6}, {false, true}});
  EXPECT_THAT(Targets(safe), ElementsAre(5));
  EXPECT_EQ(board.Do({.Pawn = 1, .To = 29}), 0);
}

TEST(ParcheesiRules, PartnersHelpEachOther) {
  auto board = Race({{1, 76}, {2, 76}, {3, 76}, {4, 20}, {9, 23}}, Mode::TwoVsTwo);
  EXPECT_EQ(board.PlayedBy(Color::Yellow), Color::Yellow);
  EXPECT_EQ(board.RunsOf(Color::Yellow, {{3, 1}})[0].Earns, 0);  // red is no rival
  board.At[4] = 76;
  EXPECT_EQ(board.PlayedBy(Color::Yellow), Color::Red);
  EXPECT_EQ(Race({{1, 76}, {2, 76}, {3, 76}, {4, 76}}).PlayedBy(Color::Yellow), Color::Yellow);
}

}  // namespace
}  // namespace rules::parcheesi
