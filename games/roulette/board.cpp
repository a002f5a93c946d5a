#include "roulette/board.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace roulette {

using rules::roulette::Kind, rules::roulette::Spots, rules::roulette::SpotOn;

namespace {

// Of the numbers: three rows, the lowest holds 1, 4 …
constexpr double Left = 100, Top = 4, CellWidth = 100, CellHeight = 108;
constexpr double Right = Left + 12 * CellWidth, Low = Top + 3 * CellHeight, End = 1396, OutsideHeight = 82;
constexpr double Border = 0.25;  // so much of a cell's width and height means its neighbours, too
constexpr double Rim = 16;       // below the numbers: streets and lines

// An oval: fifteen numbers above and below, four at the left end, three at the right one.
constexpr double TrackLeft = 4, TrackTop = 340, TrackWidth = 1392, Radius = 78, InnerRadius = 26;
constexpr double TrackCell = (TrackWidth - 2 * Radius) / 15;
constexpr int TrackStart = 20;  // the pocket of 24, where the upper stretch begins at its left end

std::vector<int> One(int spot) { return spot < 0 ? std::vector<int>() : std::vector{spot}; }
int NumberIn(int column, int row) { return 3 * column + row + 1; }

Area CellOf(int number) {
  if (number == 0) return {4, Top, 96, 3 * CellHeight};
  const int column = (number - 1) / 3, row = (number - 1) % 3;
  return {Left + column * CellWidth, Low - (row + 1) * CellHeight, CellWidth, CellHeight};
}

// Below the numbers and on their lower edge: the street above, or the two that meet there.
std::vector<int> StreetsAt(int column, int side) {
  std::vector<int> numbers;
  for (const int one : {column, column + side})
    if (one >= 0 && one < 12 && (numbers.empty() || side))
      for (int row = 0; row < 3; ++row) numbers.push_back(NumberIn(one, row));
  return One(SpotOn(numbers));
}

std::vector<int> AmongNumbers(Point at, bool hasRim) {
  const double x = at.X - Left, y = Low - at.Y;  // from the lower left corner
  const int column = int(std::floor(x / CellWidth)), row = std::clamp(int(std::floor(y / CellHeight)), 0, 2);
  const double dx = x - (column + 0.5) * CellWidth, dy = y - (row + 0.5) * CellHeight;
  int side = std::abs(dx) < CellWidth * (1 - Border) / 2 ? 0 : dx < 0 ? -1 : 1;
  int up = std::abs(dy) < CellHeight * (1 - Border) / 2 ? 0 : dy < 0 ? -1 : 1;
  if (column < 0) return One(side > 0 ? SpotOn({0, row + 1}) : 0);
  if (column == 11 && side > 0) side = 0;
  if (row == 2 && up > 0) up = 0;
  if (row == 0 && up < 0 && !hasRim) up = 0;
  if (column == 0 && side < 0) {  // no chip lies on the corners with the zero: the nearer border counts
    const bool isBeside = up == 0 || std::abs(dx) > std::abs(dy) || (row == 0 && dy <= 0 && !hasRim);
    (isBeside ? up : side) = 0;
  }
  if (row == 0 && up < 0) return StreetsAt(column, side);
  std::vector<int> numbers = {NumberIn(column, row)};
  if (side) numbers.push_back(side < 0 && column == 0 ? 0 : NumberIn(column + side, row));
  if (up) numbers.push_back(NumberIn(column, row + up));
  if (side && up) numbers.push_back(NumberIn(column + side, row + up));
  return One(SpotOn(numbers));
}

std::vector<int> AmongOutsideBets(Point at) {
  if (at.X < Left || at.X >= Right || at.Y > Low + 2 * OutsideHeight) return {};
  const double along = (at.X - Left) / (Right - Left);
  const Kind rows[] = {Kind::Half, Kind::Parity, Kind::Color, Kind::Color, Kind::Parity, Kind::Half};
  const int firsts[] = {1, 2, 1, 2, 1, 19};
  const bool isDozen = at.Y < Low + OutsideHeight;
  const int cell = int(along * (isDozen ? 3 : 6));
  const Kind kind = isDozen ? Kind::Dozen : rows[cell];
  const int first = isDozen ? 12 * cell + 1 : firsts[cell];
  const auto found =
      std::ranges::find_if(Spots(), [&](const auto& spot) { return spot.Is == kind && spot.Numbers.front() == first; });
  return One(int(found - Spots().begin()));
}

int OnWheel(int steps) { return rules::roulette::Wheel()[size_t((TrackStart + steps) % rules::roulette::Pockets)]; }

std::vector<int> OnTheTrack(Point at) {
  const double x = at.X - TrackLeft, y = at.Y - TrackTop;
  if (x < 0 || x > TrackWidth || y < 0 || y > 2 * Radius) return {};
  const bool isLeft = x < Radius, isRight = x >= TrackWidth - Radius;
  if (isLeft || isRight) {
    const double dx = x - (isLeft ? Radius : TrackWidth - Radius), dy = y - Radius;
    const double distance = std::hypot(dx, dy);
    if (distance < InnerRadius || distance > Radius) return {};
    // From the top of either end, clockwise at the right one.
    const double down = std::clamp(std::acos(std::clamp(-dy / distance, -1.0, 1.0)) / std::numbers::pi, 0.0, 0.999);
    return rules::roulette::Neighbours(isLeft ? OnWheel(36 - int(down * 4)) : OnWheel(15 + int(down * 3)));
  }
  const int cell = std::clamp(int((x - Radius) / TrackCell), 0, 14);
  if (y < Radius - InnerRadius) return rules::roulette::Neighbours(OnWheel(cell));
  if (y > Radius + InnerRadius) return rules::roulette::Neighbours(OnWheel(32 - cell));
  return x < TrackWidth / 2 ? rules::roulette::Tier() : rules::roulette::Voisins();
}

Area OutsideArea(const rules::roulette::Spot& spot) {
  const int first = spot.Numbers.front();
  if (spot.Is == Kind::Column) return {Right, Low - first * CellHeight, End - Right, CellHeight};
  if (spot.Is == Kind::Dozen) return {Left + (first - 1) / 12 * 400.0, Low, 400, OutsideHeight};
  const int cell = spot.Is == Kind::Half     ? (first == 1 ? 0 : 5)
                   : spot.Is == Kind::Parity ? (first == 2 ? 1 : 4)
                                             : (first == 1 ? 2 : 3);
  return {Left + cell * 200.0, Low + OutsideHeight, 200, OutsideHeight};
}

}  // namespace

std::vector<int> SpotsAt(Point at, bool hasTrack) {
  if (at.X < 0 || at.Y < 0) return {};
  if (at.Y < Low && at.X >= Right) {
    if (at.X > End) return {};
    const int row = std::clamp(int((Low - at.Y) / CellHeight), 0, 2);
    std::vector<int> numbers;
    for (int column = 0; column < 12; ++column) numbers.push_back(NumberIn(column, row));
    return One(SpotOn(numbers));
  }
  if (at.Y < Low) return AmongNumbers(at, !hasTrack);
  if (hasTrack) return OnTheTrack(at);
  if (at.Y < Low + Rim && at.X >= Left && at.X < Right) return AmongNumbers({at.X, Low - 1}, true);
  return AmongOutsideBets(at);
}

Point PlaceOf(int spot) {
  const auto& on = Spots().at(size_t(spot));
  // Beside what is written there, so that it stays readable.
  if (on.Is >= Kind::Column) {
    const Area area = OutsideArea(on);
    return on.Is == Kind::Column ? Point{area.Middle().X, area.Y + 84}
                                 : Point{area.X + area.Width - 46, area.Middle().Y};
  }
  if (on.Is == Kind::Straight) {
    const Point middle = CellOf(on.Numbers.front()).Middle();
    return {middle.X + 20, middle.Y + 28};
  }
  if (on.Is == Kind::Split && on.Numbers.front() == 0) return {Left, CellOf(on.Numbers.back()).Middle().Y};
  Point sum;
  for (const int number : on.Numbers) {
    sum.X += CellOf(number).Middle().X / double(on.Numbers.size());
    sum.Y += CellOf(number).Middle().Y / double(on.Numbers.size());
  }
  return {sum.X, on.Is == Kind::Street || on.Is == Kind::Line ? Low : sum.Y};
}

std::vector<Area> LitBy(int spot) {
  const auto& on = Spots().at(size_t(spot));
  std::vector<Area> areas;
  if (on.Is >= Kind::Column) areas.push_back(OutsideArea(on));
  for (const int number : on.Numbers) areas.push_back(CellOf(number));
  return areas;
}

Area OnTrack(int number) {
  const int steps =
      (rules::roulette::PocketOf(number) - TrackStart + rules::roulette::Pockets) % rules::roulette::Pockets;
  const double height = Radius - InnerRadius;
  if (steps < 15) return {TrackLeft + Radius + steps * TrackCell, TrackTop, TrackCell, height};
  if (steps >= 18 && steps < 33)
    return {TrackLeft + Radius + (32 - steps) * TrackCell, TrackTop + 2 * Radius - height, TrackCell, height};
  const bool isLeft = steps >= 33;
  const double turn = std::numbers::pi * (isLeft ? (36 - steps + 0.5) / 4 : (steps - 15 + 0.5) / 3);
  const double middle = (Radius + InnerRadius) / 2;
  const double x =
      TrackLeft + (isLeft ? Radius - middle * std::sin(turn) : TrackWidth - Radius + middle * std::sin(turn));
  return {x - height / 2, TrackTop + Radius - middle * std::cos(turn) - height / 2, height, height};
}

bool IsBelowNumbers(int spot) {
  const Kind kind = Spots().at(size_t(spot)).Is;
  return kind == Kind::Street || kind == Kind::Line || kind > Kind::Column;
}

}  // namespace roulette
