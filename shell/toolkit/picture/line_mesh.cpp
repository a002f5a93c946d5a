#include "shell/toolkit/picture/line_mesh.h"

#include <QtCore/QLineF>
#include <cmath>

namespace shell {
namespace {

constexpr double Straight = 0.01;  // degrees

struct Edges {
  QLineF Left, Right;
};

Edges EdgesOf(QPointF from, QPointF to, double halfWidth) {
  const QLineF middle(from, to);
  const QPointF side = QPointF(-middle.dy(), middle.dx()) * (halfWidth / middle.length());
  return {QLineF(from + side, to + side), QLineF(from - side, to - side)};
}

// To the left above 0, from -180 to 180.
double TurnBetween(const QLineF& one, const QLineF& next) {
  const double cross = one.dx() * next.dy() - one.dy() * next.dx();
  const double dot = one.dx() * next.dx() + one.dy() * next.dy();
  return std::atan2(cross, dot) * 180 / M_PI;
}

// Where two parts' edges meet becomes the end of the one and the beginning of the next.
QPointF Join(QLineF& one, QLineF& next) {
  QPointF corner;
  if (one.intersects(next, &corner) == QLineF::NoIntersection) corner = one.center();
  one.setP2(corner);
  next.setP1(corner);
  return corner;
}

}  // namespace

std::vector<Triangle> LineMesh(const QList<QPointF>& given, double halfWidth) {
  QList<QPointF> points;
  for (const auto& point : given)
    if (points.isEmpty() || QLineF(points.last(), point).length() > 0) points.append(point);
  std::vector<Triangle> mesh;
  if (points.size() < 2) return mesh;

  constexpr QPointF LeftStart(0, 0), LeftEnd(0, 1), RightEnd(1, 1), RightStart(1, 0);
  Edges part = EdgesOf(points[0], points[1], halfWidth);
  for (qsizetype i = 1; i < points.size(); ++i) {
    const bool isLast = i + 1 == points.size();
    Edges next = isLast ? part : EdgesOf(points[i], points[i + 1], halfWidth);
    const double turn = isLast ? 0 : TurnBetween(QLineF(points[i - 1], points[i]), QLineF(points[i], points[i + 1]));
    std::optional<Triangle> gap;
    if (turn > Straight) {
      const QPointF outer = part.Right.p2();
      const QPointF inner = Join(part.Left, next.Left);
      gap = {{{inner, LeftStart}, {outer, RightEnd}, {next.Right.p1(), RightStart}}};
    } else if (turn < -Straight) {
      const QPointF outer = part.Left.p2();
      const QPointF inner = Join(part.Right, next.Right);
      gap = {{{outer, LeftStart}, {next.Left.p1(), LeftEnd}, {inner, RightEnd}}};
    }
    const Corner leftStart{part.Left.p1(), LeftStart}, leftEnd{part.Left.p2(), LeftEnd},
        rightEnd{part.Right.p2(), RightEnd}, rightStart{part.Right.p1(), RightStart};
    mesh.push_back({leftStart, leftEnd, rightEnd});
    mesh.push_back({rightEnd, rightStart, leftStart});
    if (gap) mesh.push_back(*gap);
    part = next;
  }
  return mesh;
}

}  // namespace shell
