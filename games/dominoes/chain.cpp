#include "dominoes/chain.h"

#include <algorithm>
#include <cstdlib>

namespace dominoes {

using rules::dominoes::Tile;
using rules::dominoes::Tiles;

// A tile's picture stands upright, its first half above.
Chain::Lying Chain::First(const Tile& tile) { return {0, 0, tile.IsDouble() ? 0 : -90.0, tile.IsDouble()}; }
Chain::Lying Chain::Seen(Lying lying, bool isRight) {
  if (!isRight) lying.X = -lying.X, lying.Y = -lying.Y;
  return lying;
}

void Chain::Arm::Turn() {
  if (std::abs(m_column) < m_columns) return;
  if (m_gone < m_run) {
    ++m_gone;
    m_heading = 0;
  } else {
    m_gone = 0;
    m_heading = m_column > 0 ? -1 : 1;
  }
}

Chain::Lying Chain::Arm::Add(const Tile& tile) {
  const int before = m_heading;
  if (!tile.IsDouble() && !m_isFirst)
    Turn();
  else if (m_heading == 0)
    ++m_gone;
  m_isFirst = false;
  m_column = std::clamp(m_column + m_heading, -m_columns, m_columns);

  Lying next{m_last.X, m_last.Y, tile.IsDouble() ? (m_heading ? 0 : -90.0) : m_heading * -90.0,
             (m_heading == 0) != tile.IsDouble()};
  if (m_heading && (before || !m_last.IsUpright)) {
    next.X += m_heading * (m_last.HalfWidth() + next.HalfWidth());
  } else {
    // Round a corner the halves that touch lie one above the other.
    next.X += (m_heading - before) * (next.HalfWidth() - m_last.HalfWidth());
    next.Y += m_last.HalfHeight() + next.HalfHeight();
  }
  m_last = next;
  return next;
}

Chain::Chain(const Tiles& tiles, size_t first, const Cloth& cloth)
    : m_right(First(tiles.empty() ? Tile() : tiles.at(first)), cloth),
      m_left(m_right),
      m_isEmpty(tiles.empty()),
      m_x(cloth.X),
      m_y(cloth.Y),
      m_unit(cloth.TileWidth) {
  if (m_isEmpty) return;
  std::vector<Lying> all(tiles.size());
  all[first] = First(tiles[first]);
  for (size_t i = first + 1; i < tiles.size(); ++i) all[i] = m_right.Add(tiles[i]);
  for (size_t i = first; i-- > 0;) all[i] = Seen(m_left.Add(tiles[i]), false);

  double least[2] = {0, 0}, most[2] = {0, 0};
  const auto hold = [&](const Lying& one, double longest = 1) {
    const double at[2] = {one.X, one.Y};
    const double half[2] = {std::min(longest, one.HalfWidth()), std::min(longest, one.HalfHeight())};
    for (int i = 0; i < 2; ++i) {
      least[i] = std::min(least[i], at[i] - half[i]);
      most[i] = std::max(most[i], at[i] + half[i]);
    }
  };
  for (const auto& one : all) hold(one);
  for (const bool isRight : {false, true}) {
    hold(Seen(Arm(isRight ? m_right : m_left).Add({0, 1}), isRight));
    hold(Seen(Arm(isRight ? m_right : m_left).Add({0, 0}), isRight), 0.5);  // its ends may stand out a little
  }

  // In steps, so that it does not move with each tile.
  while (m_unit * (most[0] - least[0]) > cloth.Width || m_unit * (most[1] - least[1]) > cloth.Height) m_unit *= 0.95;
  const auto slide = [this](double size, double from, double to) {
    const double room = size / 2 / m_unit;
    return m_unit * (std::max(0.0, -room - from) - std::max(0.0, to - room));
  };
  m_x += slide(cloth.Width, least[0], most[0]);
  m_y += slide(cloth.Height, least[1], most[1]);
  for (const auto& one : all) m_places.push_back(At(one, int(m_places.size())));
}

tables::Place Chain::Next(const Tile& tile, bool isRight) const {
  return At(m_isEmpty ? First(tile) : Seen(Arm(isRight ? m_right : m_left).Add(tile), isRight), int(m_places.size()));
}

tables::Place Chain::At(const Lying& lying, int level) const {
  return {m_x + lying.X * m_unit, m_y + lying.Y * m_unit, m_unit * 0.97, lying.Angle, level};
}

}  // namespace dominoes
