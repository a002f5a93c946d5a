#pragma once
#include <QtCore/QUrl>
#include <QtGui/QColor>
#include <QtGui/QImage>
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

  // With a tint every colour is darkened towards it; white changes nothing. What will hardly be seen again in this
  // size, such as the loading screen's, needs not be kept.
  Q_INVOKABLE QUrl named(const QString& name, const QColor& tint = Qt::white, bool isKept = true) const;

  static bool Knows(const QString& name);
  // The same picture for what is drawn by hand, no larger than wanted. None if there is no such picture.
  static QImage Read(const QString& name, QSize wanted = {}, const QColor& tint = Qt::white);
  // Lets go of those that nobody shows: the device runs short of memory.
  static void Forget();

 private:
  explicit Pictures(QObject* parent) : QObject(parent) {}
};

}  // namespace shell
