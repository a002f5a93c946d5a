// What the client's start is compared with: an empty Qt Quick window. Prints a line when it stands.
#include <QtGui/QGuiApplication>
#include <QtQml/QQmlApplicationEngine>
#include <QtQuick/QQuickWindow>
#include <cstdio>

int main(int argc, char** argv) {
  QGuiApplication application(argc, argv);
  QQmlApplicationEngine engine;
  engine.loadData("import QtQuick\nWindow { visible: true; width: 1920; height: 1080 }");
  auto* window = qobject_cast<QQuickWindow*>(engine.rootObjects().value(0));
  if (!window) return 1;
  QObject::connect(
      window, &QQuickWindow::frameSwapped, window,
      [] {
        std::puts("ready");
        std::fflush(stdout);
      },
      Qt::SingleShotConnection);
  return QGuiApplication::exec();
}
