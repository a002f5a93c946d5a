#pragma once
#include <cstdint>

// The patterns of video bingo's cards. The portal pays by them, and the client shows them.
namespace rules::videobingo {

// Some cells of one card, a bit each: row by row from the top left.
using Cells = uint64_t;

struct Place {
  uint32_t Row = 0, Column = 0;
};

// A straight run along a row, a column or a diagonal, both ends included: those of its cells that the card has.
Cells Between(Place from, Place to, uint32_t rows, uint32_t columns);

// How many rows a pattern fills, if it consists of whole rows and of nothing else; else 0.
uint32_t LinesIn(Cells pattern, uint32_t rows, uint32_t columns);

// The cell that a pattern lacks if it lacks just one; else -1.
int LastOf(Cells pattern, Cells marked);

}  // namespace rules::videobingo
