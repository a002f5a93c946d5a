#pragma once
#include <QtCore/QVariant>
#include <QtGui/QImage>

#include "shell/ui/painted.h"
#include "shell/ui/surface.h"

namespace portal {

// The turning part of a prize wheel: a slice for each prize, with its text. It is drawn once, and then again at each
// angle: turned as an item, its edges would fray.
class WheelFace : public shell::Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QStringList prizes MEMBER m_prizes NOTIFY faceChanged)       // clockwise, the first at the top
  Q_PROPERTY(int best MEMBER m_best NOTIFY faceChanged)                   // the slice in gold
  Q_PROPERTY(QVariantList surfaces MEMBER m_surfaces NOTIFY faceChanged)  // the others' materials, in turn
  Q_PROPERTY(shell::Surface* gold MEMBER m_gold NOTIFY faceChanged)
  Q_PROPERTY(QString font MEMBER m_font NOTIFY faceChanged)
  Q_PROPERTY(QColor rim MEMBER m_rim NOTIFY faceChanged)  // between the slices
  Q_PROPERTY(qreal turn MEMBER m_turn NOTIFY changed)     // degrees, clockwise
  Q_PROPERTY(int lit MEMBER m_lit NOTIFY changed)         // the slice that has won; -1 if none has

 public:
  explicit WheelFace(QQuickItem* parent = nullptr);
  void paint(QPainter* painter) override;

 Q_SIGNALS:
  void faceChanged();

 private:
  QImage Drawn(const QSize& pixels) const;
  void DrawSlice(QPainter& painter, int slice, qreal radius) const;
  void DrawPrize(QPainter& painter, int slice, qreal radius) const;
  const shell::Surface* SurfaceOf(int slice) const;
  qreal Step() const { return 360.0 / qreal(std::max<qsizetype>(1, m_prizes.size())); }

  QStringList m_prizes;
  int m_best = -1;
  QVariantList m_surfaces;
  shell::Surface* m_gold = nullptr;
  QString m_font;
  QColor m_rim = Qt::white;
  qreal m_turn = 0;
  int m_lit = -1;
  QImage m_face;
};

}  // namespace portal
