// Prints the table of ./bench.
#include <QtCore/QProcess>
#include <QtCore/QTemporaryDir>
#include <QtGui/QGuiApplication>

#include "engine/app.h"
#include "engine/loop.h"
#include "table.h"

int main(int argc, char** argv) {
  QGuiApplication application(argc, argv);
  qInstallMessageHandler([](QtMsgType, const QMessageLogContext&, const QString&) {});  // a log that nobody keeps

  // Alternating runs keep what else the machine does from deciding.
  char program[] = "bench", shuffle[] = "--benchmark_enable_random_interleaving=true";
  char* flags[] = {program, shuffle, nullptr};
  int count = 2;
  benchmark::Initialize(&count, flags);

  QProcess server;
  server.start(QCoreApplication::applicationDirPath() + QStringLiteral("/line_server"), QStringList());
  if (!server.waitForReadyRead()) return 2;
  const QTemporaryDir folder;
  engine::Loop loop(engine::Loop::Pace::Real);
  engine::AppOptions options;
  options.DataFolder = folder.path().toStdString();
  options.Settings["portal"] = server.readLine().trimmed().toStdString();
  options.Sandbox = std::make_shared<engine::Sandbox>();
  int shortfalls = 0;
  {
    engine::App app(options);
    std::vector<Row> rows = ProcessRows();
    for (auto& more : {CallRows(), BusRows(), ListRows()}) rows.insert(rows.end(), more.begin(), more.end());
    shortfalls = Measure(rows, argc > 1 ? argv[1] : "");
  }
  server.closeWriteChannel();
  server.waitForFinished();
  return shortfalls == 0 ? 0 : 1;
}
