#pragma once
#include <array>
#include <vector>

#include "rules/dominoes.h"
#include "tables/pieces/places.h"

namespace dominoes {

struct Box {
  double Left = 0, Top = 0, Right = 0, Bottom = 0;
  bool Meets(const Box& other) const {
    return Left < other.Right && other.Left < Right && Top < other.Bottom && other.Top < Bottom;
  }
};

// The part of the table that is free for the chain.
struct Cloth {
  double X = 960, Y = 440, Width = 1320, Height = 520;  // its middle and size
  // By seat and pot, by the notice, and by the table's round corners.
  std::array<Box, 4> Taken = {{{820, 0, 1520, 245}, {600, 627, 1320, 1080}, {0, 0, 300, 262}, {1620, 0, 1920, 262}}};
  double TileWidth = 76;  // at most
  int Columns = 5;        // of tiles on either side, until an arm turns
  int Run = 1;            // … and goes so many tiles up or down
};

// Where a chain's tiles lie. It begins in the middle: its right arm winds downwards, its left one upwards, doubles lie
// across. All of it slides or shrinks before it leaves the cloth, and there is always room for one more at either end.
class Chain {
 public:
  Chain() : Chain({}, 0) {}
  // `first`: the tile with which it began.
  Chain(const rules::dominoes::Tiles& tiles, size_t first, const Cloth& cloth = Cloth());

  const std::vector<tables::Place>& Places() const { return m_places; }
  // Where one more would lie.
  tables::Place Next(const rules::dominoes::Tile& tile, bool isRight) const;

 private:
  // In widths of a tile.
  struct Lying {
    double X = 0, Y = 0, Angle = 0;
    bool IsUpright = true;
    double HalfWidth() const { return IsUpright ? 0.5 : 1; }
    double HalfHeight() const { return IsUpright ? 1 : 0.5; }
  };
  // One end of the chain as it grows, seen as if it went to the right: the left arm is the same, turned round.
  class Arm {
   public:
    Arm(const Lying& first, const Cloth& cloth) : m_last(first), m_columns(cloth.Columns), m_run(cloth.Run) {}
    Lying Add(const rules::dominoes::Tile& tile);

   private:
    void Turn();
    Lying m_last;
    int m_columns, m_run;
    int m_heading = 1, m_column = 0, m_gone = 0;  // 1: right, 0: down, -1: left
    bool m_isFirst = true;
  };
  static Lying First(const rules::dominoes::Tile& tile);
  static Lying Seen(Lying lying, bool isRight);
  tables::Place At(const Lying& lying, int level) const;
  bool Fits(const std::vector<Box>& held, const Cloth& cloth);

  Arm m_right, m_left;
  bool m_isEmpty;
  double m_x, m_y, m_unit;
  std::vector<tables::Place> m_places;
};

}  // namespace dominoes
