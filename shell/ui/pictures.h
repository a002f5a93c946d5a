#pragma once
#include <QtCore/QUrl>
#include <QtQml/QQmlEngine>

namespace shell {

// Where pictures are found by their name in art/. Each is read and scaled once in this process and
// kept while there is room, so that a screen opens without delay when it comes again.
class Pictures : public QObject {
  Q_OBJECT
  QML_ELEMENT
  QML_SINGLETON

 public:
  static Pictures* create(QQmlEngine* qml, QJSEngine*);

  Q_INVOKABLE QUrl named(const QString& name) const;

 private:
  explicit Pictures(QObject* parent) : QObject(parent) {}
};

}  // namespace shell
