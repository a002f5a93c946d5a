#pragma once
#include <QtQml/qqmlregistration.h>
#include <QtCore/QVariant>
#include <QtQuick/QQuickItem>
#include <optional>

namespace engine {

// What a player did with a control.
struct Gesture {
  enum class Kind { Press, Toggle, Select, Text };
  Kind What;
  QString Control;  // its objectName
  QVariant Value;   // on or off, the index, the text
  int Part = 0;     // of what has that index, such as a seat at a table
  double Held = 0;  // for so many seconds the finger lay there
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
  Q_INVOKABLE void select(int index, int part = 0) { Tell(Gesture::Kind::Select, index, part); }
  Q_INVOKABLE void edit(const QString& text) { Tell(Gesture::Kind::Text, text); }
  // A finger comes down, or goes without having meant it.
  Q_INVOKABLE void hold(bool isHeld);

 private:
  void Tell(Gesture::Kind what, const QVariant& value, int part = 0);

  std::optional<double> m_heldSince;
};

}  // namespace engine
