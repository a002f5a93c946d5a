#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtGui/QColor>

namespace shell {

// The colours of one material under light from above: its face from top to bottom, the rim that
// catches the light, the darker lower edge, and the text that reads well on it.
class Surface : public QObject {
  Q_OBJECT
  QML_ELEMENT
  Q_PROPERTY(QColor light MEMBER Light NOTIFY changed)
  Q_PROPERTY(QColor dark MEMBER Dark NOTIFY changed)
  Q_PROPERTY(QColor rim MEMBER Rim NOTIFY changed)
  Q_PROPERTY(QColor edge MEMBER Edge NOTIFY changed)
  Q_PROPERTY(QColor text MEMBER Text NOTIFY changed)

 public:
  using QObject::QObject;

  QColor Light = Qt::white;
  QColor Dark = Qt::white;
  QColor Rim = Qt::white;
  QColor Edge = Qt::black;
  QColor Text = Qt::white;

 Q_SIGNALS:
  void changed();
};

}  // namespace shell
