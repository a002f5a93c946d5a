#include "shell/toolkit/picture/textured_poly_line.h"

#include <QtGui/QPainter>
#include <algorithm>
#include <cmath>

#include "shell/toolkit/picture/line_mesh.h"
#include "shell/ui/pictures.h"

namespace shell {
namespace {

// As a graphics card does it: a painter would leave a fine gap between triangles.
void Fill(QImage& canvas, const Triangle& triangle, const QTransform& toPixels, const QImage& picture) {
  const QPointF a = toPixels.map(triangle[0].At), b = toPixels.map(triangle[1].At), c = toPixels.map(triangle[2].At);
  const double area = (b.x() - a.x()) * (c.y() - a.y()) - (b.y() - a.y()) * (c.x() - a.x());
  if (std::abs(area) < 1e-6) return;
  const int left = std::max(0, int(std::floor(std::min({a.x(), b.x(), c.x()}))));
  const int right = std::min(canvas.width() - 1, int(std::ceil(std::max({a.x(), b.x(), c.x()}))));
  const int top = std::max(0, int(std::floor(std::min({a.y(), b.y(), c.y()}))));
  const int bottom = std::min(canvas.height() - 1, int(std::ceil(std::max({a.y(), b.y(), c.y()}))));
  for (int y = top; y <= bottom; ++y) {
    auto* pixels = reinterpret_cast<QRgb*>(canvas.scanLine(y));
    for (int x = left; x <= right; ++x) {
      const QPointF p(x + 0.5, y + 0.5);
      const double toB = ((p.x() - a.x()) * (c.y() - a.y()) - (p.y() - a.y()) * (c.x() - a.x())) / area;
      const double toC = ((b.x() - a.x()) * (p.y() - a.y()) - (b.y() - a.y()) * (p.x() - a.x())) / area;
      if (toB < 0 || toC < 0 || toB + toC > 1) continue;
      const QPointF at = triangle[0].Picture * (1 - toB - toC) + triangle[1].Picture * toB + triangle[2].Picture * toC;
      const int u = std::clamp(int(at.x() * picture.width()), 0, picture.width() - 1);
      const int v = std::clamp(int((1 - at.y()) * picture.height()), 0, picture.height() - 1);
      pixels[x] = reinterpret_cast<const QRgb*>(picture.constScanLine(v))[u];
    }
  }
}

}  // namespace

void TexturedPolyLine::paint(QPainter* painter) {
  const double thickness = std::max(2.0, m_thickness);
  if (m_name.isEmpty()) {
    for (const auto& [color, part] : {std::pair(m_shade, 1.5), {m_color, 1.0}, {m_core, 0.3}}) {
      painter->setPen(QPen(color, part * thickness, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
      if (color.alpha() > 0) painter->drawPolyline(m_points.constData(), int(m_points.size()));
    }
    return;
  }
  const QImage picture = Pictures::Read(m_name, {}, m_color).convertToFormat(QImage::Format_ARGB32_Premultiplied);
  if (picture.isNull()) return;
  QImage canvas(Pixels(), QImage::Format_ARGB32_Premultiplied);
  canvas.fill(Qt::transparent);
  const auto toPixels = QTransform::fromScale(Pixels().width() / width(), Pixels().height() / height());
  for (const auto& triangle : LineMesh(m_points, thickness / 2)) Fill(canvas, triangle, toPixels, picture);
  painter->drawImage(boundingRect(), canvas);
}

}  // namespace shell
