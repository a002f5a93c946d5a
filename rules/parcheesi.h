#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/offer.h"

// Parcheesi: the pawns of four colours leave their nests with a 5, run round the ring, up the corridor of their colour
// and into its goal. Two of a colour block a cell; a single one can be captured.
namespace rules::parcheesi {

enum class Mode { OneVsOne = 1, TwoVsTwo = 2, FreeForAll = 3 };
const Offer& Offered();
Mode ModeOf(const Choice& choice);
const std::string& NameOf(Mode mode);
inline int SeatsOf(Mode mode) { return mode == Mode::OneVsOne ? 2 : 4; }

enum class Color { None = 0, Yellow = 3, Blue, Red, Green };
// In the order of turns, in which the pawns run as well: against the clock.
constexpr std::array Colors = {Color::Yellow, Color::Blue, Color::Red, Color::Green};
Color After(Color color, int places = 1);
// Players who are not alone against each other sit opposite one another.
Color ColorOf(int position, Mode mode);
int TeamOf(int position, Mode mode);  // from 1

// ---- Cells and pawns, by number

// The ring is 1 to 68; then come each colour's corridor with its goal, and the nests, a cell for each pawn.
constexpr int Ring = 68, Rows = 8;
constexpr int PawnsEach = 4, Pawns = 16;  // from 1, colour by colour
constexpr int FirstOfCorridors = 69, FirstNest = 101;

// Where an arm of the board begins: 68, 17, 34, 51.
int EndOf(Color color);
int OnRing(int number);  // counted round
int StartOf(Color color);
int GoalOf(Color color);
// From the start to the goal; the last eight are the corridor.
const std::vector<int>& PathOf(Color color);
// An arm, from its end to the centre: in each row the middle cell, its left and its right neighbour; then the goal.
std::vector<int> ArmOf(Color color);

inline bool IsNest(int cell) { return cell >= FirstNest; }
inline bool IsCorridor(int cell) { return cell >= FirstOfCorridors && cell < FirstNest; }  // or goal
bool IsGoal(int cell);
bool IsSafe(int cell);

inline Color OwnerOf(int pawn) { return pawn < 1 || pawn > Pawns ? Color::None : Colors[size_t(pawn - 1) / PawnsEach]; }
inline int NestOf(int pawn) { return FirstNest + pawn - 1; }

// All cells of a walk, the first included. Beyond the goal a pawn turns back, and never leaves the corridor.
std::vector<int> Walk(Color color, int from, int steps);
// The same for a move that somebody else tells of: straight there if it is no such walk.
std::vector<int> WayOf(int pawn, int from, int to, int steps);

// ---- How long it takes to see: the portal waits for it

constexpr double SecondsOfRoll = 1.1, SecondsOfCell = 0.11, SecondsOfCapture = 1.8;
inline double SecondsOfWay(const std::vector<int>& way) { return 0.15 + SecondsOfCell * double(way.size()); }

// ---- What can be done

constexpr int ForCapture = 20, ForGoal = 10;  // steps that are earned
constexpr int Exit = 5;

struct Dice {
  std::array<int, 2> Values{};
  std::array<bool, 2> AreUsed{};
  bool IsDouble() const { return Values[0] == Values[1]; }
  bool AreFresh() const { return !AreUsed[0] && !AreUsed[1]; }
  bool operator==(const Dice&) const = default;
};

struct Run {
  enum class Kind { Dice, Open, Reward };
  Run::Kind Is = Kind::Dice;
  int Pawn = 0, From = 0, To = 0;
  std::vector<int> With;  // which of the dice
  int Steps = 0;
  int Earns = 0;
  bool operator==(const Run&) const = default;
};

struct Board {
  parcheesi::Mode Mode = Mode::OneVsOne;
  std::array<int, Pawns + 1> At{};  // where each pawn stands; 0: nobody plays it

  void Place(Color color);  // its pawns, into their nests
  std::vector<int> On(int cell) const;
  bool IsBlocked(int cell) const;
  int Home(Color color) const;  // how many have arrived
  // Whose pawns a player moves: a partner's, once all their own are home.
  Color PlayedBy(Color color) const;
  bool AreRivals(Color one, Color other) const;

  // A 5 must bring a pawn out, and a double must open a blockade; nothing else is allowed then.
  std::vector<Run> RunsOf(Color color, const Dice& dice) const;
  std::vector<Run> RewardsOf(Color color, int steps) const;
  // The pawn that is sent home by it, or 0.
  int Do(const Run& move);
  bool operator==(const Board&) const = default;

 private:
  void Add(std::vector<Run>& moves, Run move) const;
  int CapturedBy(int pawn, int cell) const;
};

}  // namespace rules::parcheesi
