#include "shell/ui/ring.h"

#include <QtGui/QPainter>

namespace shell {

constexpr float PaleShade = 0.25;
constexpr int FullTurn = 360 * 16;  // in the painter's sixteenths of a degree

void Ring::paint(QPainter* painter) {
  const qreal inset = m_thickness / 2 + 0.5;
  const QRectF circle = boundingRect().adjusted(inset, inset, -inset, -inset);
  QColor track = m_track;
  if (!track.isValid()) (track = m_color).setAlphaF(PaleShade * m_color.alphaF());
  painter->setPen(QPen(track, m_thickness));
  painter->drawEllipse(circle);

  const qreal value = std::clamp(m_value, 0.0, 1.0);
  if (value <= 0) return;
  painter->setPen(QPen(m_color, m_thickness, Qt::SolidLine, Qt::RoundCap));
  painter->drawArc(circle, qRound((0.25 - m_start) * FullTurn), -qRound(value * FullTurn));
}

}  // namespace shell
