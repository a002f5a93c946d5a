#include "parcheesi/layout.h"

namespace parcheesi {

using namespace rules::parcheesi;

namespace {

constexpr double ArmLength = Layout::Depth * Rows, Centre = Layout::Size / 2;

// A point of the left arm, on the arm that lies so many quarters further against the clock.
QPointF Turned(QPointF point, int quarters) {
  for (; quarters > 0; --quarters) point = {point.y(), Layout::Size - point.x()};
  return point;
}
QPolygonF Turned(const QPolygonF& shape, int quarters) {
  QPolygonF turned;
  for (const auto& point : shape) turned.append(Turned(point, quarters));
  return turned;
}

}  // namespace

Layout::Layout(Color nearest) : m_nearest(nearest) {
  for (const Color color : Colors) AddArm(color);
  for (int pawn = 1; pawn <= Pawns; ++pawn) {
    const int place = (pawn - 1) % PawnsEach;
    m_fields[rules::parcheesi::NestOf(pawn)] = {
        .Middle = NestOf(OwnerOf(pawn)) + QPointF(place % 2 ? 54 : -54, place < 2 ? -46 : 54), .Is = OwnerOf(pawn)};
  }
}

int Layout::QuarterOf(Color color) const {
  int quarters = 0;
  while (After(m_nearest, quarters) != color && quarters < 3) ++quarters;
  return quarters;
}

QPointF Layout::NestOf(Color color) const { return Turned({Nest / 2, Size - Nest / 2}, QuarterOf(color)); }

void Layout::AddArm(Color color) {
  const int quarters = QuarterOf(color);
  const auto arm = ArmOf(color);
  const QPointF aside = Turned({Centre, Centre + 23}, quarters) - QPointF(Centre, Centre);
  for (size_t i = 0; i + 1 < arm.size(); ++i) {
    const int row = int(i) / 3, lane = int(i) % 3;  // the middle, seen towards it the left, the right
    const double x = row * Depth, y = Nest + (lane == 0 ? 1 : lane == 1 ? 0 : 2) * Width;
    QPolygonF shape = {{x, y}, {x + Depth, y}, {x + Depth, y + Width}, {x, y + Width}};
    const QRectF lit = Turned(shape, quarters).boundingRect();
    if (row == Rows - 1 && lane != 0) shape.insert(2, {ArmLength + Depth, y + Width / 2});  // up to the next arm's
    const int cell = arm[i];
    const bool isColored = lane == 0 || cell == StartOf(color);
    m_fields[cell] = {.Shape = Turned(shape, quarters),
                      .Lit = lit,
                      .Middle = Turned({x + Depth / 2, y + Width / 2}, quarters),
                      .Aside = aside,
                      .Number = Turned({x + Depth / 2, y + (lane == 0   ? 44
                                                            : lane == 1 ? 17
                                                                        : 71)},
                                       quarters),
                      .Is = isColored ? color : Color::None};
  }
  const QPolygonF goal = {{ArmLength, Centre - 44},
                          {ArmLength + 44, Centre - 88},
                          {Centre, Centre},
                          {ArmLength + 44, Centre + 88},
                          {ArmLength, Centre + 44}};
  const QPointF middle = Turned({ArmLength + 46, Centre}, quarters);
  m_fields[arm.back()] = {.Shape = Turned(goal, quarters),
                          .Lit = {middle.x() - 36, middle.y() - 36, 72, 72},
                          .Middle = middle,
                          .Aside = aside,
                          .Is = color};
}

const Layout::Field& Layout::At(int cell) const {
  static const Field middle{.Middle = {Centre, Centre}};
  const auto found = m_fields.find(cell);
  return found == m_fields.end() ? middle : found->second;
}

QPointF Layout::FootAt(int cell, int index, int of) const {
  const Field& field = At(cell);
  if (of < 2) return field.Middle;
  const double place = IsGoal(cell) ? 2.0 * index - (of - 1) : index == 0 ? -1 : 1;
  return field.Middle + field.Aside * place * (IsGoal(cell) ? 0.74 : 1);
}

}  // namespace parcheesi
