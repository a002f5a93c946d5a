#include "dominoes/chain.h"

#include <algorithm>
#include <cstdlib>

namespace dominoes {

using rules::dominoes::Tile;
using rules::dominoes::Tiles;

namespace {
constexpr double SlidesBy = 4;
}  // namespace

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

  std::vector<Box> held;
  const auto hold = [&](const Lying& one, double longest = 1) {
    const double width = std::min(longest, one.HalfWidth()), height = std::min(longest, one.HalfHeight());
    held.push_back({one.X - width, one.Y - height, one.X + width, one.Y + height});
  };
  for (const auto& one : all) hold(one);
  for (const bool isRight : {false, true}) {
    hold(Seen(Arm(isRight ? m_right : m_left).Add({0, 1}), isRight));
    hold(Seen(Arm(isRight ? m_right : m_left).Add({0, 0}), isRight), 0.5);  // its ends may stand out a little
  }
  while (!Fits(held, cloth)) m_unit *= 0.95;  // in steps, so that it does not move with each tile
  for (const auto& one : all) m_places.push_back(At(one, int(m_places.size())));
}

// Slides no further than it must.
bool Chain::Fits(const std::vector<Box>& held, const Cloth& cloth) {
  Box all;
  for (const Box& one : held)
    all = {std::min(all.Left, one.Left), std::min(all.Top, one.Top), std::max(all.Right, one.Right),
           std::max(all.Bottom, one.Bottom)};
  const double width = cloth.Width / 2 / m_unit, height = cloth.Height / 2 / m_unit;
  if (all.Right - all.Left > 2 * width || all.Bottom - all.Top > 2 * height) return false;
  m_x = cloth.X + m_unit * (std::max(0.0, -width - all.Left) - std::max(0.0, all.Right - width));

  const auto isFree = [&](const Box& one) {
    const Box lies = {m_x + one.Left * m_unit, m_y + one.Top * m_unit, m_x + one.Right * m_unit,
                      m_y + one.Bottom * m_unit};
    return std::ranges::none_of(cloth.Taken, [&](const Box& taken) { return lies.Meets(taken); });
  };
  const double highest = m_unit * (-height - all.Top), lowest = m_unit * (height - all.Bottom);
  for (double far = 0; far <= cloth.Height; far += SlidesBy)
    for (const double by : {-far, far}) {
      m_y = cloth.Y + by;
      if (by >= highest && by <= lowest && std::ranges::all_of(held, isFree)) return true;
    }
  return false;
}

tables::Place Chain::Next(const Tile& tile, bool isRight) const {
  return At(m_isEmpty ? First(tile) : Seen(Arm(isRight ? m_right : m_left).Add(tile), isRight), int(m_places.size()));
}

tables::Place Chain::At(const Lying& lying, int level) const {
  return {m_x + lying.X * m_unit, m_y + lying.Y * m_unit, m_unit * 0.97, lying.Angle, level};
}

}  // namespace dominoes
