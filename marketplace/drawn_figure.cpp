/*
 * Shows one figure's picture by its key: at once if Figures has it drawn, else when OnDrawn tells
 * that key.
 */
#include "marketplace/drawn_figure.h"

#include "marketplace/figures.h"

namespace marketplace {

DrawnFigure::DrawnFigure(QQuickItem* parent) : PaintedPicture(parent) {
  Get<Figures>().OnDrawn.Add(this, [this](const std::string& key) {
    if (key == m_key.toStdString()) Take();
  });
}

void DrawnFigure::SetSubject(const QString& subject) {
  if (subject == m_subject) return;
  m_subject = subject;
  setProperty("image", QImage());
  Take();
}

void DrawnFigure::SetKey(const QString& key) {
  m_key = key;
  Take();
}

void DrawnFigure::Take() {
  // A null picture isn't drawn yet, so the old one is left standing.
  if (const QImage drawn = Get<Figures>().Drawn(m_key.toStdString()); !drawn.isNull()) setProperty("image", drawn);
}

}  // namespace marketplace
