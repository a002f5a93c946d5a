#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QObject>
#include <QtGui/QColor>

namespace shell {

// Makes what players wrote safe for a label with styles: it reads as it was written, whatever tags are in it. ChatText
// shows it.
class SafeText : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

 public:
  // A message as chats send it, with its emoji, after its sender's name. Without a name it stands alone.
  Q_INVOKABLE QString chat(const QString& sender, const QColor& senderColor, const QString& message) const;
};

}  // namespace shell
