#include "slots/machine/candy_text.h"

#include <QtGui/QFontMetricsF>
#include <QtGui/QPainter>
#include <QtGui/QPainterPath>

namespace slots {
namespace {

// In parts of the letters' size
constexpr qreal Rim = 0.075, Depth = 0.06, Capital = 0.7;

}  // namespace

void CandyText::paint(QPainter* painter) {
  QFont font(m_font);
  font.setPixelSize(m_size);
  const qreal natural = QFontMetricsF(font).horizontalAdvance(m_text), room = width() - 2 * Rim * m_size;
  const qreal scale = natural > room ? room / natural : 1, size = m_size;

  QPainterPath letters;
  letters.setFillRule(Qt::WindingFill);
  letters.addText(-natural / 2, Capital / 2 * size, font, m_text);
  painter->translate(boundingRect().center());
  painter->scale(scale, scale);

  // No brush: the rim is wider than the letters are deep, and the face covers what lies within.
  painter->setPen(QPen(m_edge, 2 * Rim * size, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin));
  painter->translate(0, Depth * size);
  painter->drawPath(letters);
  painter->translate(0, -Depth * size);
  painter->drawPath(letters);

  QLinearGradient face(0, -Capital / 2 * size, 0, Capital / 2 * size);
  face.setColorAt(0.15, m_light);
  face.setColorAt(0.95, m_dark);
  painter->setPen(Qt::NoPen);
  painter->setBrush(face);
  painter->drawPath(letters);
}

}  // namespace slots
