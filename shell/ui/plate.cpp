#include "shell/ui/plate.h"

#include <QtGui/QPainter>

namespace shell {
namespace {

constexpr qreal ClearMargin = 0.5;  // keeps the outermost pixels smooth

void DrawRound(QPainter& painter, const QRectF& area, qreal radius, const QBrush& brush) {
  const qreal round = std::min({radius, area.width() / 2, area.height() / 2});
  painter.setBrush(brush);
  painter.drawRoundedRect(area, round, round);
}

}  // namespace

void Plate::SetLook(Surface* look) {
  if (look == m_look) return;
  if (m_look) disconnect(m_look, nullptr, this, nullptr);
  m_look = look;
  if (look) connect(look, &Surface::changed, this, &Plate::changed);
  Q_EMIT changed();
}

qreal Plate::Edge() const { return std::min(m_radius, height() / 2) + ClearMargin; }

void Plate::paint(QPainter* painter) {
  if (!m_look) return;
  painter->setPen(Qt::NoPen);
  painter->setCompositionMode(QPainter::CompositionMode_Source);  // a clear face shows no rim below it
  const QRectF all = boundingRect().adjusted(ClearMargin, ClearMargin, -ClearMargin, -ClearMargin);
  if (m_lip > 0) DrawRound(*painter, all.adjusted(0, m_sink, 0, 0), m_radius, m_look->Edge);

  const qreal sink = std::min(m_sink, m_lip);
  const QRectF face = all.adjusted(0, sink, 0, sink - m_lip);
  if (m_line > 0) DrawRound(*painter, face, m_radius, m_look->Rim);

  const QRectF inner = face.adjusted(m_line, m_line, -m_line, -m_line);
  QLinearGradient light(inner.topLeft(), inner.bottomLeft());
  light.setColorAt(0, m_look->Light);
  light.setColorAt(1, m_look->Dark);
  DrawRound(*painter, inner, m_radius - m_line, light);
}

}  // namespace shell
