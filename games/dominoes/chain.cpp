#include "dominoes/chain.h"

#include <algorithm>
#include <cmath>

namespace dominoes {

using rules::dominoes::Tile;

namespace {

// In widths of a tile. A tile's picture stands upright, its first half above.
struct Lying {
  double X = 0, Y = 0, Angle = 0;
  bool IsUpright = true;
};

// One end of the chain as it grows: where the next tile begins, and where it goes.
class Arm {
 public:
  Arm(int side, bool beginsWithDouble, double longest)
      : m_side(side),
        m_heading(side),
        m_x(side * (beginsWithDouble ? 0.5 : 1)),
        m_lastWasDouble(beginsWithDouble),
        m_longest(longest) {}

  Lying Add(const Tile& tile) {
    const bool turns = m_heading * m_x + 2 > m_longest && !tile.IsDouble() && !m_hasJustTurned;
    if (turns) return Turn();
    m_hasJustTurned = false;
    m_lastWasDouble = tile.IsDouble();
    const double length = tile.IsDouble() ? 1 : 2;
    const Lying lying{m_x + m_heading * length / 2, m_y, tile.IsDouble() ? 0 : m_heading * m_side * -90.0,
                      tile.IsDouble()};
    m_x += m_heading * length;
    return lying;
  }

 private:
  // Down or up beside the last tile's outer half, and from there back.
  Lying Turn() {
    const double x = m_x - m_heading * 0.5;
    const double begin = m_y + m_side * (m_lastWasDouble ? 1 : 0.5);
    const Lying lying{x, begin + m_side, 0, true};
    m_y = begin + m_side * 1.5;
    m_heading = -m_heading;
    m_x = x + m_heading * 0.5;
    m_lastWasDouble = false;
    m_hasJustTurned = true;
    return lying;
  }

  const int m_side;  // 1: right and down; -1: left and up
  int m_heading;
  double m_x, m_y = 0;
  bool m_lastWasDouble, m_hasJustTurned = false;
  const double m_longest;
};

}  // namespace

std::vector<tables::Place> Chain::Lay(const rules::dominoes::Tiles& tiles, int first) const {
  if (tiles.empty()) return {};
  first = std::clamp(first, 0, int(tiles.size()) - 1);
  std::vector<Lying> all(tiles.size());
  const bool isDouble = tiles[size_t(first)].IsDouble();
  all[size_t(first)] = {0, 0, isDouble ? 0 : -90.0, isDouble};
  Arm right(1, isDouble, Longest), left(-1, isDouble, Longest);
  for (size_t i = size_t(first) + 1; i < tiles.size(); ++i) all[i] = right.Add(tiles[i]);
  for (int i = first - 1; i >= 0; --i) all[size_t(i)] = left.Add(tiles[size_t(i)]);

  double least[2] = {0, 0}, most[2] = {0, 0};
  for (const auto& one : all) {
    const double half[2] = {one.IsUpright ? 0.5 : 1.0, one.IsUpright ? 1.0 : 0.5}, at[2] = {one.X, one.Y};
    for (int i = 0; i < 2; ++i) {
      least[i] = std::min(least[i], at[i] - half[i]);
      most[i] = std::max(most[i], at[i] + half[i]);
    }
  }
  const double unit = std::min({TileWidth, Width / (most[0] - least[0]), Height / (most[1] - least[1])});
  // The first tile stays in the middle as long as there is room on both sides.
  const double room[2] = {Width / 2 / unit, Height / 2 / unit};
  double shift[2] = {0, 0};
  for (int i = 0; i < 2; ++i) shift[i] = std::max(0.0, -room[i] - least[i]) - std::max(0.0, most[i] - room[i]);
  std::vector<tables::Place> places;
  for (const auto& one : all)
    places.push_back({X + (one.X + shift[0]) * unit, Y + (one.Y + shift[1]) * unit, unit * 0.97, one.Angle,
                      int(places.size())});
  return places;
}

}  // namespace dominoes
