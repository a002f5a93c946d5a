/*
 * Works out the cells of the board and the moves that can be made on it. Cells and pawns are plain
 * numbers; the end, start and goal of a colour are derived from its place in Colors, and PathOf
 * joins them into one path of 72 cells that Walk steps along. RunsOf and RewardsOf propose moves
 * to Add, which fills in From, To and Earns and drops those that can't be made. Do carries out a
 * move as it stands, without testing it again, so it should be one that these returned for the
 * same board.
 */
#include "rules/parcheesi.h"

#include <algorithm>

namespace rules::parcheesi {
namespace {

constexpr int StartAfterEnd = 5, MostOnCell = 2;

// A colour that isn't in Colors, such as None, counts as the first, so the result can be used as
// an index.
size_t PlaceOf(Color color) {
  const auto found = std::find(Colors.begin(), Colors.end(), color);
  return found == Colors.end() ? 0 : size_t(found - Colors.begin());
}

}  // namespace

const Offer& Offered() {
  static const Offer offer{{{"mode", {"OneVsOne", "TwoVsTwo", "FreeForAll"}}}, UsualBets(), UsualRanges()};
  return offer;
}
Mode ModeOf(const Choice& choice) {
  const auto& names = Offered().Options[0].Names;
  const auto found = std::find(names.begin(), names.end(), choice["mode"]);
  // The names must stand in the order of the enum, which begins at 1. A missing or unknown mode
  // becomes OneVsOne.
  return found == names.end() ? Mode::OneVsOne : Mode(found - names.begin() + 1);
}
const std::string& NameOf(Mode mode) { return Offered().Options[0].Names[size_t(std::clamp(int(mode), 1, 3) - 1)]; }

Color After(Color color, int places) { return Colors[(PlaceOf(color) + size_t(places)) % Colors.size()]; }
Color ColorOf(int position, Mode mode) {
  // Positions 0 and 1 get yellow and red, which are two places apart in Colors. TeamOf puts these
  // two into team 1, and AreRivals and PlayedBy look for a partner two places on, so all four must
  // change together.
  constexpr std::array Opposite = {Color::Yellow, Color::Red, Color::Blue, Color::Green};
  return (mode == Mode::FreeForAll ? Colors : Opposite)[size_t(position) % Colors.size()];
}
int TeamOf(int position, Mode mode) { return mode == Mode::TwoVsTwo ? position / 2 + 1 : position + 1; }

// Two rings are added so that the remainder can't be negative: 0 gives 68, -5 gives 63, and 73
// gives 5.
int OnRing(int number) { return (number - 1 + 2 * Ring) % Ring + 1; }
int EndOf(Color color) { return OnRing(int(PlaceOf(color)) * Ring / int(Colors.size())); }
int StartOf(Color color) { return OnRing(EndOf(color) + StartAfterEnd); }
int GoalOf(Color color) { return FirstOfCorridors + int(PlaceOf(color) + 1) * Rows - 1; }

const std::vector<int>& PathOf(Color color) {
  // Made once for all colours, since callers get a reference. Yellow runs from 5 to 67, then 68,
  // then 69 to 76. The loop stops in front of the end, so that cell is added by itself.
  static const auto paths = [] {
    std::array<std::vector<int>, Colors.size()> all;
    for (const Color one : Colors) {
      auto& path = all[PlaceOf(one)];
      for (int cell = StartOf(one); cell != EndOf(one); cell = OnRing(cell + 1)) path.push_back(cell);
      path.push_back(EndOf(one));
      for (int row = 1; row <= Rows; ++row) path.push_back(GoalOf(one) - Rows + row);
    }
    return all;
  }();
  return paths[PlaceOf(color)];
}

std::vector<int> ArmOf(Color color) {
  std::vector<int> arm;
  const int end = EndOf(color);
  // For yellow the first row is 68, 67, 1 and the second 69, 66, 2. Eight rows and the goal make
  // 25 cells.
  for (int row = 0; row < Rows; ++row) {
    arm.push_back(row == 0 ? end : GoalOf(color) - Rows + row);
    arm.push_back(OnRing(end - 1 - row));
    arm.push_back(OnRing(end + 1 + row));
  }
  arm.push_back(GoalOf(color));
  return arm;
}

bool IsGoal(int cell) { return IsCorridor(cell) && (cell - FirstOfCorridors) % Rows == Rows - 1; }
bool IsSafe(int cell) {
  // For yellow these are 68, 5 and 63. Corridors don't count, though nobody can be captured there
  // either.
  return cell <= Ring && std::any_of(Colors.begin(), Colors.end(), [cell](Color color) {
           const int end = EndOf(color);
           return cell == end || cell == StartOf(color) || cell == OnRing(end - StartAfterEnd);
         });
}

std::vector<int> Walk(Color color, int from, int steps) {
  const auto& path = PathOf(color);
  const int goal = int(path.size()) - 1, corridor = goal - Rows + 1;
  int at = int(std::find(path.begin(), path.end(), from) - path.begin());
  // A nest isn't on the path, so find returns its end; from -1 the first step lands on the start.
  if (at > goal) at = -1;  // from a nest to the start
  std::vector<int> way = {from};
  for (int by = 1; steps > 0; --steps) {
    // Both turns are tested before the step, so the index never leaves the path. Yellow on 74 with
    // 5 steps goes 75, 76, 75, 74, 73.
    if (at == goal) by = -1;
    if (at == corridor && by < 0) by = 1;
    way.push_back(path[size_t(at += by)]);
  }
  return way;
}

std::vector<int> WayOf(int pawn, int from, int to, int steps) {
  // Leaving or entering a nest is no walk along the path, and the limit on steps keeps the list
  // short whatever number is told.
  if (from <= 0 || IsNest(from) || IsNest(to) || steps <= 0 || steps > Ring) return {from, to};
  const auto way = Walk(OwnerOf(pawn), from, steps);
  return way.back() == to ? way : std::vector{from, to};
}

void Board::Place(Color color) {
  for (int pawn = 1; pawn <= Pawns; ++pawn)
    if (OwnerOf(pawn) == color) At[size_t(pawn)] = NestOf(pawn);
}

// Pawns that nobody plays stand at 0, so cell 0 must give an empty list.
std::vector<int> Board::On(int cell) const {
  std::vector<int> pawns;
  for (int pawn = 1; pawn <= Pawns; ++pawn)
    if (cell && At[size_t(pawn)] == cell) pawns.push_back(pawn);
  return pawns;
}

// Asked for each cell on each way: no list is made for it.
bool Board::IsBlocked(int cell) const {
  if (cell > Ring) return false;
  // The search skips index 0, which is no pawn. Two finds are enough, as Add allows no move onto a
  // ring cell that holds two.
  const auto first = std::find(At.begin() + 1, At.end(), cell);
  const auto second = first == At.end() ? first : std::find(first + 1, At.end(), cell);
  return second != At.end() && OwnerOf(int(first - At.begin())) == OwnerOf(int(second - At.begin()));
}

int Board::Home(Color color) const { return int(std::count(At.begin() + 1, At.end(), GoalOf(color))); }

Color Board::PlayedBy(Color color) const {
  return Mode == Mode::TwoVsTwo && Home(color) == PawnsEach ? After(color, 2) : color;
}

bool Board::AreRivals(Color one, Color other) const {
  return one != other && !(Mode == Mode::TwoVsTwo && After(one, 2) == other);
}

int Board::CapturedBy(int pawn, int cell) const {
  if (cell > Ring || IsSafe(cell)) return 0;
  const auto there = On(cell);
  return there.size() == 1 && AreRivals(OwnerOf(pawn), OwnerOf(there[0])) ? there[0] : 0;
}

// If nothing is in its way.
void Board::Add(std::vector<Run>& moves, Run move) const {
  const Color color = OwnerOf(move.Pawn);
  move.From = At[size_t(move.Pawn)];
  // A pawn uses a whole 5 to leave its nest but moves only one cell, to its start.
  const auto way = Walk(color, move.From, IsNest(move.From) ? 1 : move.Steps);
  move.To = way.back();
  // Yellow on 74 with 4 steps is back on 74. A way of a single cell also ends here, and must,
  // because the range in the next line needs at least two.
  if (move.To == move.From) return;  // there and back changes nothing
  // Only the cells passed over are tested for a blockade. The last one has its own rule below, by
  // which two pawns of different colours keep others out as well.
  if (std::any_of(way.begin() + 1, way.end() - 1, [this](int cell) { return IsBlocked(cell); })) return;
  if (!IsGoal(move.To) && On(move.To).size() >= MostOnCell) return;
  move.Earns = IsGoal(move.To) ? ForGoal : CapturedBy(move.Pawn, move.To) ? ForCapture : 0;
  moves.push_back(std::move(move));
}

std::vector<Run> Board::RunsOf(Color color, const Dice& dice) const {
  // Up to three throws: dice of 2 and 3 give 2, 3 and 5, so their sum can bring a pawn out too.
  // Once a die is used, only the other is left.
  std::vector<std::pair<std::vector<int>, int>> throws;  // with which dice, and how far
  for (int die = 0; die < 2; ++die)
    if (!dice.AreUsed[size_t(die)]) throws.push_back({{die}, dice.Values[size_t(die)]});
  if (throws.size() == 2) throws.push_back({{0, 1}, dice.Values[0] + dice.Values[1]});

  std::vector<Run> exits, openings, others;
  for (int pawn = 1; pawn <= Pawns; ++pawn) {
    const int cell = At[size_t(pawn)];
    if (OwnerOf(pawn) != color || !cell || IsGoal(cell)) continue;
    for (const auto& [with, steps] : throws)
      if (IsNest(cell)) {
        if (steps == Exit) Add(exits, {.Pawn = pawn, .With = with, .Steps = steps});
      } else if (dice.IsDouble() && dice.AreFresh() && IsBlocked(cell)) {
        Add(openings, {.Is = Run::Kind::Open, .Pawn = pawn, .With = with, .Steps = steps});
      } else {
        Add(others, {.Pawn = pawn, .With = with, .Steps = steps});
      }
  }
  // Only moves that passed Add are in these lists. If two pawns already stand on the start,
  // `exits` stays empty and the 5 may be used elsewhere.
  return !exits.empty() ? exits : !openings.empty() ? openings : others;
}

std::vector<Run> Board::RewardsOf(Color color, int steps) const {
  // No dice belong to a reward, so With stays empty.
  std::vector<Run> moves;
  for (int pawn = 1; pawn <= Pawns; ++pawn)
    if (const int cell = At[size_t(pawn)]; OwnerOf(pawn) == color && cell && !IsNest(cell) && !IsGoal(cell))
      Add(moves, {.Is = Run::Kind::Reward, .Pawn = pawn, .Steps = steps});
  return moves;
}

int Board::Do(const Run& move) {
  // Must be asked before the pawn is set down: afterwards it would be found on the cell itself,
  // and a single rival would no longer be alone there.
  const int captured = CapturedBy(move.Pawn, move.To);
  if (captured) At[size_t(captured)] = NestOf(captured);
  At[size_t(move.Pawn)] = move.To;
  return captured;
}

}  // namespace rules::parcheesi
