#pragma once
#include <vector>

#include "rules/roulette.h"

// Where the places for chips lie on the board's picture, and which of them a finger means. Units are those of the
// screen; the board's upper left corner is 0, 0.
namespace roulette {

struct Point {
  double X = 0, Y = 0;
};
struct Area {
  double X = 0, Y = 0, Width = 0, Height = 0;
  Point Middle() const { return {X + Width / 2, Y + Height / 2}; }
};

// The spots that a chip dropped here would lie on; none if it would lie on none. With the racetrack open, a touch there
// means a number and its neighbours on the wheel, or one of the two runs that have a name.
std::vector<int> SpotsAt(Point at, bool hasTrack);
// Where that chip lies.
Point PlaceOf(int spot);
// What lights up for it: its own field, unless it lies on numbers, and each number that it covers.
std::vector<Area> LitBy(int spot);
// The same on the racetrack, for a number.
Area OnTrack(int number);

// Hidden while the racetrack is open: it lies there.
bool IsBelowNumbers(int spot);

}  // namespace roulette
