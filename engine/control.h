#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QVariant>
#include <QtQuick/QQuickItem>

namespace engine {

// What a player did with a control.
struct Gesture {
  enum class Kind { Press, Toggle, Select, Text };
  Kind What;
  QString Control;  // its objectName
  QVariant Value;   // on or off, the index, the text
};

// The root of every button, toggle, choice and field. Its QML draws it and calls one of the
// functions; the scene tells those who listen to its objectName.
class Control : public QQuickItem {
  Q_OBJECT
  QML_ELEMENT

 public:
  using QQuickItem::QQuickItem;

  Q_INVOKABLE void press() { Tell(Gesture::Kind::Press, {}); }
  Q_INVOKABLE void toggle(bool on) { Tell(Gesture::Kind::Toggle, on); }
  Q_INVOKABLE void select(int index) { Tell(Gesture::Kind::Select, index); }
  Q_INVOKABLE void edit(const QString& text) { Tell(Gesture::Kind::Text, text); }

 private:
  void Tell(Gesture::Kind what, const QVariant& value);
};

}  // namespace engine
