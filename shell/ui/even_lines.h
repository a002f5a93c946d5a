#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>

namespace shell {

// Breaks a centred text into lines of much the same length, so that no word is left alone on the last one. Words uses
// it.
class EvenLines : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

 public:
  // The least width in which the text takes no more lines than in the whole room.
  Q_INVOKABLE qreal width(const QString& text, const QString& family, int pixelSize, qreal room) const;
};

}  // namespace shell
