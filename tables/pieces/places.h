#pragma once
#include <vector>

namespace tables {

// Where a piece lies on the screen, in units: its middle, its width, how it is turned, and what it lies over.
struct Place {
  double X = 0, Y = 0;
  double Width = 148;
  double Angle = 0;
  int Level = 0;
  bool operator==(const Place&) const = default;
};

constexpr double CardShape = 1.42;  // its height for a width of 1

// Below are pure functions from "the third of eight cards in my hand" to a place.

// My hand: a shallow fan.
struct Fan {
  double X = 932, Y = 925;  // the middle of the middle card
  double Width = 168;
  double Room = 1240;
  double Spread = 0.82;  // how much of a card shows, if there is room
  double Bend = 1.1;     // degrees between neighbours
  double Raised = 46;    // how much higher a chosen card stands
  Place At(int index, int of, bool isRaised = false) const;
  // Before which card a point lies, for a drop that sorts the hand.
  int IndexAt(double x, int of) const;
  double Step(int of) const;
};

// Cards in a row that overlap: the more there are, the more they do, so that they fit the room.
struct Row {
  double X = 0, Y = 0;  // the middle of the first card
  double Width = 120;
  double Room = 600;
  double Step = 0.42;  // in widths
  Place At(int index, int of) const;
  double Length(int of) const;
};

// A pile that grows untidy: the first card lies straight, later ones up to `Askew` degrees askew, each always the same.
struct Heap {
  double X = 0, Y = 0;
  double Width = 148;
  double Askew = 10;
  Place At(int index) const;
};

// A pile that all may look through, in as many rows as it takes to read each card.
struct OpenPile {
  double X = 0, Y = 0;  // the middle of the first card
  double Width = 120;
  double Room = 700;
  double Height = 300;
  int MostInRow = 7;
  Place At(int index, int of) const;
};

// A closed pile, which rises as it grows.
struct Stock {
  double X = 0, Y = 0;
  double Width = 148;
  Place At(int index) const;
};

// Melds of these sizes in rows from the left. When they don't fit, they shrink until they do.
struct Melds {
  double X = 0, Y = 0, Room = 600, Height = 400;  // the rectangle, from its upper left corner
  double Width = 120;
  int MostRows = 3;
  double Gap = 24;
  bool IsFromRight = false;
  std::vector<Row> Lay(const std::vector<int>& sizes) const;
};

// The cards of a trick in a cross, each before its player: 0 is me, then clockwise.
struct Cross {
  double X = 960, Y = 508;
  double Width = 148;
  Place At(int seat, int seats) const;
};

// A rival's cards as a small fan of backs, which points away from the seat by `Angle`.
struct Backs {
  double X = 0, Y = 0;
  double Width = 62;
  double Angle = 0;
  Place At(int index, int of) const;
};

}  // namespace tables
