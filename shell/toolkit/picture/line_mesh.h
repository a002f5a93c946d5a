#pragma once
#include <QtCore/QList>
#include <QtCore/QPointF>
#include <array>
#include <vector>

namespace shell {

// A corner of a triangle: where it lies, and which point of the picture lies there, each side from 0 to 1.
struct Corner {
  QPointF At, Picture;
};
using Triangle = std::array<Corner, 3>;

// The triangles of a thick line through points. The picture goes along each part of the line, from its lower edge to
// the upper; parts meet in a corner, and what is open at its outer side is filled.
std::vector<Triangle> LineMesh(const QList<QPointF>& points, double halfWidth);

}  // namespace shell
