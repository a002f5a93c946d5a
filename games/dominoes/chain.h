#pragma once
#include <vector>

#include "rules/dominoes.h"
#include "tables/pieces/places.h"

namespace dominoes {

// Where the tiles of a chain lie. It begins in the middle: its right arm winds downwards, its left one upwards, doubles
// lie across, and all of it shrinks until it fits the cloth.
struct Chain {
  double X = 960, Y = 478;            // the middle of the cloth's free part
  double Width = 1180, Height = 420;  // … and its size
  double TileWidth = 76;              // at most
  double Longest = 6.5;               // tiles' widths from the middle to where an arm turns

  std::vector<tables::Place> Lay(const rules::dominoes::Tiles& tiles, int first) const;
};

}  // namespace dominoes
