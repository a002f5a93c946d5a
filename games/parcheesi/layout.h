#pragma once
#include <QtGui/QPolygonF>
#include <map>
#include <string>

#include "rules/parcheesi.h"

namespace parcheesi {

// Where each cell lies on the board, from its upper left corner. Whoever sits nearest has their nest at the lower left.
class Layout {
 public:
  static constexpr double Size = 968, Depth = 44, Width = 88, Nest = 352;

  struct Field {
    QPolygonF Shape;  // none in a nest
    QRectF Lit;       // what shines of it
    QPointF Middle;
    QPointF Aside;                                               // from there to the second pawn on it
    QPointF Number;                                              // the middle of what is written there
    rules::parcheesi::Color Is = rules::parcheesi::Color::None;  // its ground
  };

  explicit Layout(rules::parcheesi::Color nearest);
  const std::map<int, Field>& Fields() const { return m_fields; }
  // The board's middle if there is no such cell.
  const Field& At(int cell) const;
  // Where the foot of a pawn stands that shares its cell with others.
  QPointF FootAt(int cell, int index, int of) const;
  QPointF NestOf(rules::parcheesi::Color color) const;  // its middle

 private:
  int QuarterOf(rules::parcheesi::Color color) const;
  void AddArm(rules::parcheesi::Color color);

  rules::parcheesi::Color m_nearest;
  std::map<int, Field> m_fields;
};

}  // namespace parcheesi
