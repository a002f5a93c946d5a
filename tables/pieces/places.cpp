#include "tables/pieces/places.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace tables {
namespace {

double FromMiddle(int index, int of) { return index - (of - 1) / 2.0; }

}  // namespace

double Fan::Step(int of) const { return std::min(Width * Spread, (Room - Width) / std::max(1, of - 1)); }

Place Fan::At(int index, int of, bool isRaised) const {
  const double offset = FromMiddle(index, of), step = Step(of);
  return {X + offset * step, Y + offset * offset * step * Bend / 115 - (isRaised ? Raised : 0), Width, offset * Bend,
          index};
}

int Fan::IndexAt(double x, int of) const {
  return std::clamp(int(std::lround((x - X) / Step(of) + (of - 1) / 2.0)), 0, std::max(0, of - 1));
}

double Row::Length(int of) const {
  return Width + std::min(Width * Step * std::max(0, of - 1), std::max(0.0, Room - Width));
}

Place Row::At(int index, int of) const {
  return {X + (of > 1 ? index * (Length(of) - Width) / (of - 1) : 0), Y, Width, 0, index};
}

Place Heap::At(int index) const {
  // Steps of the golden ratio never line up, and the same card always lies the same way.
  const auto scatter = [index](double step) { return 2 * std::fmod(index * step, 1.0) - 1; };
  if (index == 0) return {X, Y, Width, 0, 0};
  return {X + 7 * scatter(0.754878), Y + 5 * scatter(0.569840) - std::min(index, 8), Width, Askew * scatter(0.618034),
          index};
}

Place OpenPile::At(int index, int of) const {
  constexpr double Corner = 0.35, Edge = 0.5;  // of a card's width, which must show beside and above the next
  double width = Width;
  int rows = of > MostInRow ? 2 : 1;
  const auto step = [&] { return rows > 1 ? (Height - width * CardShape) / (rows - 1) : 0; };
  for (;; width *= 0.94) {
    const int most = std::max(MostInRow, 1 + int((Room - width) / (width * Corner)));
    rows = std::max(rows, (of + most - 1) / most);
    if (rows <= 2 || step() >= width * Edge || width < Width / 2) break;
    rows = 2;  // smaller ones may do with less
  }
  const int inRow = std::max(1, (of + rows - 1) / rows), line = index / inRow;
  const Row row{X - (Width - width) / 2, Y - (Width - width) * CardShape / 2 + line * std::min(width * 0.9, step()),
                width, Room, 0.68};
  Place place = row.At(index % inRow, inRow);
  place.Level = index;
  return place;
}

Place Stock::At(int index) const { return {X, Y - std::min(index / 7, 7) * 4.0, Width, 0, index}; }

std::vector<Row> Melds::Lay(const std::vector<int>& sizes) const {
  std::vector<Row> rows;
  for (double width = Width;; width *= 0.92) {
    rows.clear();
    const int fitting = int((Height + Gap) / (width * CardShape + Gap));
    const int most = std::clamp(fitting, 1, MostRows);
    double x = 0;
    int row = 0;
    for (const int size : sizes) {
      Row meld{0, 0, width, Room};
      const double length = meld.Length(size);
      if (x > 0 && x + length > Room) {
        x = 0;
        ++row;
      }
      meld.X = X + (IsFromRight ? Room - x - length : x) + width / 2;
      meld.Y = Y + row * (width * CardShape + Gap) + width * CardShape / 2;
      rows.push_back(meld);
      x += length + Gap;
    }
    if (row < most || width < Width / 4) return rows;
  }
}

Place Cross::At(int seat, int seats) const {
  struct Spot {
    double X, Y, Angle;
  };
  // For a card of 148.
  static constexpr std::array<Spot, 4> four = {{{0, 112, 2}, {-178, 4, -6}, {-6, -110, 5}, {178, -6, 7}}};
  static constexpr std::array<Spot, 3> three = {{{0, 112, 2}, {-150, -40, -6}, {150, -46, 7}}};
  static constexpr std::array<Spot, 2> two = {{{0, 74, 3}, {0, -74, -4}}};
  const Spot& spot = seats == 2 ? two[size_t(seat % 2)] : seats == 3 ? three[size_t(seat % 3)] : four[size_t(seat % 4)];
  const double unit = Width / 148;
  return {X + spot.X * unit, Y + spot.Y * unit, Width, spot.Angle, seat};
}

Place Backs::At(int index, int of) const {
  const double offset = FromMiddle(index, of), unit = Width / 62;
  const double x = offset * 20 * unit, y = offset * offset * 1.4 * unit;
  const double turn = Angle * std::numbers::pi / 180;
  return {X + x * std::cos(turn) - y * std::sin(turn), Y + x * std::sin(turn) + y * std::cos(turn), Width,
          Angle + offset * 6, index};
}

}  // namespace tables
