#include "parcheesi/parcheesi_board.h"

#include <QtGui/QPainter>
#include <QtGui/QPainterPath>

#include "parcheesi/state.h"

namespace parcheesi {

using namespace rules::parcheesi;

namespace {

struct Enamel {
  QColor Light, Main, Dark;
};
Enamel EnamelOf(Color color) {
  switch (color) {
    case Color::Yellow:
      return {"#FFD75E", "#F5A01B", "#A85B08"};
    case Color::Blue:
      return {"#62A8FF", "#2763D6", "#163A86"};
    case Color::Red:
      return {"#FF7B80", "#D92F4D", "#8A1C3B"};
    case Color::Green:
      return {"#4FD898", "#14965B", "#0A573A"};
    default:
      return {"#FFFDF7", "#F8EAD0", "#8A7455"};
  }
}

// Lit from above.
QLinearGradient Lit(const QRectF& area, const QColor& light, const QColor& dark) {
  QLinearGradient gradient(area.topLeft(), area.bottomLeft());
  gradient.setColorAt(0, light);
  gradient.setColorAt(1, dark);
  return gradient;
}

// A cell is let into the board: dark above, bright below.
void DrawCell(QPainter& painter, const QPolygonF& shape, const QBrush& ground) {
  painter.setPen(Qt::NoPen);
  painter.setBrush(ground);
  painter.drawPolygon(shape);
  painter.save();
  QPainterPath inside;
  inside.addPolygon(shape);
  painter.setClipPath(inside);
  painter.setBrush(Qt::NoBrush);
  painter.setPen(QPen(QColor(60, 30, 10, 42), 3.4));
  painter.drawPolygon(shape.translated(0.6, 1.6));
  painter.setPen(QPen(QColor(255, 255, 255, 120), 3));
  painter.drawPolygon(shape.translated(-0.6, -1.4));
  painter.restore();
  painter.setPen(QPen(QColor(111, 84, 52, 170), 1.8, Qt::SolidLine, Qt::SquareCap, Qt::RoundJoin));
  painter.drawPolygon(shape);
}

void DrawSafe(QPainter& painter, QPointF middle, const QColor& line) {
  painter.setBrush(QColor(255, 255, 255, 90));
  painter.setPen(QPen(line, 3));
  painter.drawEllipse(middle, 16.5, 16.5);
}

void DrawNest(QPainter& painter, QPointF middle, Color color) {
  const Enamel enamel = EnamelOf(color);
  const QRectF yard(middle.x() - 172, middle.y() - 172, 344, 344);
  painter.setPen(QPen(enamel.Dark, 4));
  painter.setBrush(Lit(yard, enamel.Light, enamel.Main));
  painter.drawRoundedRect(yard, 38, 38);
  painter.setBrush(Qt::NoBrush);
  painter.setPen(QPen(QColor(255, 255, 255, 105), 3.5));
  painter.drawRoundedRect(yard.adjusted(12, 12, -12, -12), 28, 28);
  painter.setPen(Qt::NoPen);
  painter.setBrush(QColor(enamel.Dark.red(), enamel.Dark.green(), enamel.Dark.blue(), 130));
  painter.drawEllipse(middle + QPointF(0, 6), 136, 135);
  QRadialGradient floor(middle - QPointF(0, 50), 190);
  floor.setColorAt(0, "#FFFFFF");
  floor.setColorAt(0.6, "#FBF0DA");
  floor.setColorAt(1, "#E9D3A8");
  painter.setBrush(floor);
  painter.drawEllipse(middle, 133, 133);
  painter.setBrush(Qt::NoBrush);
  painter.setPen(QPen(enamel.Main, 4, Qt::CustomDashLine, Qt::RoundCap));
  QPen dots(enamel.Main, 4.4, Qt::CustomDashLine, Qt::RoundCap);
  dots.setDashPattern({0.01, 2.9});
  painter.setPen(dots);
  painter.drawEllipse(middle, 120, 120);
}

void DrawHollow(QPainter& painter, QPointF middle, Color color) {
  const Enamel enamel = EnamelOf(color);
  const QRectF area(middle.x() - 40, middle.y() - 31, 80, 62);
  QColor light = enamel.Light, dark = enamel.Main;
  light.setAlphaF(0.30F);
  dark.setAlphaF(0.55F);
  painter.setPen(QPen(enamel.Main, 3));
  painter.setBrush(Lit(area, dark, light));  // a hollow is dark above
  painter.drawEllipse(area);
}

void DrawStar(QPainter& painter, QPointF middle) {
  const auto disc = [&](double radius, const QBrush& brush, double lower = 0) {
    painter.setPen(Qt::NoPen);
    painter.setBrush(brush);
    painter.drawEllipse(middle + QPointF(0, lower), radius, radius);
  };
  const QRectF area(middle.x() - 46, middle.y() - 46, 92, 92);
  disc(47, QColor(50, 25, 5, 150), 4);
  disc(46, Lit(area, "#FFF0B0", "#DC8F12"));
  disc(37, QColor("#8F4E06"));
  disc(36, Lit(area, "#23448F", "#122453"), 1);
  QPolygonF star;
  for (int point = 0; point < 10; ++point) {
    const double radius = point % 2 ? 12.5 : 29, angle = point * M_PI / 5;
    star.append(middle + QPointF(radius * std::sin(angle), -radius * std::cos(angle)));
  }
  painter.setBrush(Lit(area.adjusted(0, 16, 0, -16), "#FFF4C2", "#F0A21E"));
  painter.drawPolygon(star);
}

}  // namespace

void ParcheesiBoard::paint(QPainter* painter) {
  const Layout layout{Color(m_nearest)};
  painter->scale(width() / Layout::Size, height() / Layout::Size);
  for (const Color color : Colors) DrawNest(*painter, layout.NestOf(color), color);
  QFont font(QStringLiteral("Fredoka SemiBold"));
  font.setPixelSize(23);
  painter->setFont(font);
  for (const auto& [cell, field] : layout.Fields()) {
    if (IsNest(cell)) {
      DrawHollow(*painter, field.Middle, field.Is);
      continue;
    }
    const Enamel enamel = EnamelOf(field.Is);
    const bool isSafe = IsSafe(cell), isPlain = field.Is == Color::None;
    if (isPlain && isSafe)
      DrawCell(*painter, field.Shape, Lit(field.Shape.boundingRect(), "#DCE5F7", "#B9C7E4"));
    else
      DrawCell(*painter, field.Shape, Lit(field.Shape.boundingRect(), enamel.Light, enamel.Main));
    const bool isEnd = !isPlain && isSafe && cell == EndOf(field.Is);
    const QPointF mark = isEnd ? field.Middle : field.Middle + (field.Middle - field.Number) * 0.4;
    if (isSafe) DrawSafe(*painter, mark, isPlain ? QColor("#5F70A0") : QColor("#FFFFFF"));
    if (IsCorridor(cell)) continue;
    // Beside the mark of a safe cell, unless the cell is all of it.
    painter->setPen(isPlain ? QColor("#5B4A45") : QColor("#FFFFFF"));
    const QPointF at = isEnd ? field.Middle : field.Number;
    painter->drawText(QRectF(at.x() - 30, at.y() - 20, 60, 41), Qt::AlignCenter, QString::number(cell));
  }
  painter->setBrush(Qt::NoBrush);
  painter->setPen(QPen(QColor("#FFF7E8"), 4, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  for (const Color color : Colors) painter->drawPolygon(layout.At(GoalOf(color)).Shape);
  DrawStar(*painter, {Layout::Size / 2, Layout::Size / 2});
}

}  // namespace parcheesi
