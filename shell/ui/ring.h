#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtGui/QColor>

#include "shell/ui/painted.h"

namespace shell {

// A ring that fills clockwise: progress, or the time that is left.
class Ring : public Painted {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(qreal value MEMBER m_value NOTIFY changed)  // 0 to 1
  Q_PROPERTY(qreal start MEMBER m_start NOTIFY changed)  // where it begins: 0 is the top, 0.25 the right
  Q_PROPERTY(qreal thickness MEMBER m_thickness NOTIFY changed)
  Q_PROPERTY(QColor color MEMBER m_color NOTIFY changed)
  Q_PROPERTY(QColor track MEMBER m_track NOTIFY changed)  // the rest; a pale shade of the colour unless set

 public:
  using Painted::Painted;
  void paint(QPainter* painter) override;

 private:
  qreal m_value = 1;
  qreal m_start = 0;
  qreal m_thickness = 10;
  QColor m_color = Qt::white;
  QColor m_track;
};

}  // namespace shell
