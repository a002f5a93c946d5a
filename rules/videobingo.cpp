#include "rules/videobingo.h"

#include <algorithm>
#include <bit>
#include <cstdlib>

namespace rules::videobingo {

constexpr uint32_t MostCells = 64;

Cells Between(Place from, Place to, uint32_t rows, uint32_t columns) {
  const int64_t top = std::min(from.Row, to.Row), bottom = std::max(from.Row, to.Row);
  const int64_t left = std::min(from.Column, to.Column), right = std::max(from.Column, to.Column);
  Cells cells = 0;
  if (uint64_t(rows) * columns > MostCells) return cells;
  for (int64_t row = top; row <= std::min<int64_t>(bottom, int64_t(rows) - 1); ++row)
    for (int64_t column = left; column <= std::min<int64_t>(right, int64_t(columns) - 1); ++column) {
      const int64_t down = std::abs(row - int64_t(from.Row)), aside = std::abs(column - int64_t(from.Column));
      if (top == bottom || left == right || down == aside) cells |= Cells(1) << (row * columns + column);
    }
  return cells;
}

uint32_t LinesIn(Cells pattern, uint32_t rows, uint32_t columns) {
  uint32_t lines = 0;
  for (uint32_t row = 0; row < rows; ++row) {
    const Cells line = Between({row, 0}, {row, columns - 1}, rows, columns), filled = pattern & line;
    if (filled == line)
      ++lines;
    else if (filled)
      return 0;
  }
  return lines;
}

int LastOf(Cells pattern, Cells marked) {
  const Cells open = pattern & ~marked;
  return std::has_single_bit(open) ? std::countr_zero(open) : -1;
}

}  // namespace rules::videobingo
