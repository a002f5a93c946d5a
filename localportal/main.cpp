// The local portal as a program of its own, for ./play: prints its address, that of its web server and that of bingo,
// and serves until it is told to end.
#include <sys/resource.h>

#include <QtCore/QCommandLineParser>
#include <QtCore/QCoreApplication>
#include <QtNetwork/QTcpServer>
#include <csignal>
#include <cstdio>

#include "engine/loop.h"
#include "localportal/bingo/hall.h"
#include "localportal/http.h"
#include "localportal/people/residents.h"
#include "localportal/portal.h"

namespace {

// Each player's lines are files, and few are allowed unless one asks.
void AllowManyFiles() {
  rlimit files = {};
  if (getrlimit(RLIMIT_NOFILE, &files) != 0) return;
  files.rlim_cur = files.rlim_max;
  setrlimit(RLIMIT_NOFILE, &files);
}

// Three in a row that are free, since a client looks for the web server at the port after the portal's. 0 if there are
// none.
int FirstFreePort() {
  for (int tries = 0; tries < 100; ++tries) {
    QTcpServer servers[3];
    if (!servers[0].listen(QHostAddress::LocalHost)) return 0;
    const quint16 first = servers[0].serverPort();
    if (first < 65'534 && servers[1].listen(QHostAddress::LocalHost, first + 1) &&
        servers[2].listen(QHostAddress::LocalHost, first + 2))
      return first;
  }
  return 0;
}

}  // namespace

int main(int argc, char** argv) {
  AllowManyFiles();
  QCoreApplication application(argc, argv);
  QCommandLineParser line;
  const QCommandLineOption folder(QStringLiteral("folder"), QStringLiteral("Where the players are kept."),
                                  QStringLiteral("path"));
  const QCommandLineOption port(QStringLiteral("port"), QStringLiteral("The port; a free one if none is given."),
                                QStringLiteral("number"), QStringLiteral("0"));
  const QCommandLineOption alone(QStringLiteral("alone"),
                                 QStringLiteral("Its residents sleep: nobody calls or plays."));
  line.addOptions({folder, port, alone});
  line.addHelpOption();
  line.process(application);

  engine::Loop loop(engine::Loop::Pace::Real);
  std::unique_ptr<localportal::Portal> portal;
  try {
    localportal::PortalOptions options{.Folder = line.value(folder).toStdString(), .IsObserved = false};
    const int chosen = line.isSet(port) ? line.value(port).toInt() : FirstFreePort();
    if (chosen > 0) options.Port = chosen, options.WebPort = chosen + 1, options.SocketPort = chosen + 2;
    portal = std::make_unique<localportal::Portal>(options);
  } catch (const std::exception& problem) {
    std::fprintf(stderr, "%s\n", problem.what());
    return 1;
  }
  if (!portal->IsUp()) return 1;
  const std::string bingo = portal->Get<localportal::WebSockets>().Address() + localportal::BingoHall::Path;
  std::printf("%s %s %s\n", portal->Address().c_str(), portal->Get<localportal::Http>().Address().c_str(),
              bingo.c_str());
  std::fflush(stdout);
  std::signal(SIGTERM, [](int) { QCoreApplication::quit(); });
  std::signal(SIGINT, [](int) { QCoreApplication::quit(); });
  if (!line.isSet(alone)) portal->Get<localportal::Residents>().Wake();
  loop.Start();
  return QCoreApplication::exec();
}
