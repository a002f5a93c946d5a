#pragma once
#include <QtCore/QPointF>

#include "shell/ui/painted.h"

namespace shell {

// A thick line through points, drawn with a picture, for example the winning line of a slot machine. The picture lies
// across the line: soft at both sides makes a soft line. Without one the line is plain, and can have a wider shade
// below it and a thin core upon it.
class TexturedPolyLine : public Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QList<QPointF> points MEMBER m_points NOTIFY changed)  // from the item's upper left corner
  Q_PROPERTY(qreal thickness MEMBER m_thickness NOTIFY changed)
  Q_PROPERTY(QString name MEMBER m_name NOTIFY changed)
  Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed)
  Q_PROPERTY(QColor shade MEMBER m_shade NOTIFY changed)
  Q_PROPERTY(QColor core MEMBER m_core NOTIFY changed)

 public:
  using Painted::Painted;
  void paint(QPainter* painter) override;

 private:
  QList<QPointF> m_points;
  qreal m_thickness = 12;
  QString m_name;
  QColor m_color = Qt::white, m_shade = Qt::transparent, m_core = Qt::transparent;
};

}  // namespace shell
