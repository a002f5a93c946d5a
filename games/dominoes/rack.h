#pragma once
#include "rules/dominoes.h"
#include "tables/pieces/places.h"

namespace dominoes {

// My tiles, upright on a base that grows with them. They stand as they came until they are sorted; more than it holds
// scroll.
class Rack {
 public:
  static constexpr int Least = 7, Most = 11;  // that it is made for

  // Those that stay keep their place. New ones stand at the end, which is then seen.
  void Hold(const rules::dominoes::Tiles& hand);
  void Sort();
  void Scroll(int by);
  // Until this tile is seen.
  void See(const rules::dominoes::Tile& tile);

  const rules::dominoes::Tiles& Tiles() const { return m_tiles; }
  int IndexOf(const rules::dominoes::Tile& tile) const;
  bool IsSeen(int index) const { return index >= m_first && index < m_first + Most; }
  bool HasMoreLeft() const { return m_first > 0; }
  bool HasMoreRight() const { return m_first + Most < int(m_tiles.size()); }

  // Where a tile stands, and the base: its middle and width.
  tables::Place At(int index, bool isChosen = false) const;
  double Middle() const;
  double Width() const;

 private:
  double Step() const;
  int Seen() const;

  rules::dominoes::Tiles m_tiles;
  int m_first = 0;  // that is seen
};

}  // namespace dominoes
