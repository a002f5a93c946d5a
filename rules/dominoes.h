#pragma once
#include <vector>

#include "rules/offer.h"

// Dominoes with the double-six set: whoever can play must; otherwise they take from the stock until a tile fits.
namespace rules::dominoes {

struct Tile {
  int First = 0, Second = 0;
  bool IsDouble() const { return First == Second; }
  int Pips() const { return First + Second; }
  Tile Turned() const { return {Second, First}; }
  bool Is(const Tile& other) const { return *this == other || *this == other.Turned(); }
  bool operator==(const Tile&) const = default;
};
using Tiles = std::vector<Tile>;

constexpr int HandSize = 7;

enum class Mode { OneVsOne = 1, TwoVsTwo = 2, ThreeOrMore = 3 };
const Offer& Offered();
Mode ModeOf(const Choice& choice);
int PointsOf(const Choice& choice);
inline int SeatsOf(Mode mode) { return mode == Mode::OneVsOne ? 2 : 4; }
// Partners have neighbouring positions and sit opposite one another. Sides count from 1.
inline int SideOf(int position, Mode mode) { return mode == Mode::TwoVsTwo ? position / 2 + 1 : position + 1; }
// Positions in the order of turns.
std::vector<int> TurnOrder(Mode mode);

Tiles All();
int Pips(const Tiles& tiles);

// The tile turned as it will lie at this end of the chain, when that is read from its left end.
Tile LaidTo(const Tiles& chain, const Tile& tile, bool isRight);

// A tile at one end of the chain, turned so.
struct Laying {
  Tile Lies;
  bool IsRight = true;
  bool operator==(const Laying&) const = default;
};
// `opens`: the first tile of a match is the highest double or, without one, the heaviest.
std::vector<Laying> MovesOf(const Tiles& hand, const Tiles& chain, bool opens = false);
const Tile& Opening(const Tiles& hand);

}  // namespace rules::dominoes
