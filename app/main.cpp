// The client as players start it.
#include <QtCore/QCommandLineParser>
#include <QtCore/QFile>
#include <QtCore/QStandardPaths>
#include <QtGui/QIcon>
#include <QtGui/QScreen>
#include <QtWidgets/QApplication>
#include <cstdio>
#include <cstdlib>

#include "core/configuration/settings.h"
#include "core/scene_utils.h"
#include "engine/app.h"
#include "engine/doors/web_page.h"
#include "engine/loop.h"
#include "engine/scenes.h"
#include "photo_dialog.h"
#include "portal/lobby/game_link.h"
#include "portal/startup/first_scene.h"
#include "reminders.h"
#include "shell/ui/pictures.h"

namespace {

constexpr int UnknownGame = 2;  // ./play knows it

// Ends the program with a word to whoever has typed it.
[[noreturn]] void RefuseGame(const std::string& name) {
  std::string known = "games";
  for (const auto& game : portal::NamesOfGames()) known += ", " + game;
  std::printf("There is no game called %s. There are: %s.\n", name.c_str(), known.c_str());
  std::exit(UnknownGame);
}

engine::AppOptions ReadOptions(const QGuiApplication& application) {
  QCommandLineParser line;
  const QCommandLineOption portal(QStringLiteral("portal"), QStringLiteral("Another backend than the packed one."),
                                  QStringLiteral("host:port"));
  const QCommandLineOption web(QStringLiteral("web"), QStringLiteral("Another server for the app's files."),
                               QStringLiteral("address"));
  const QCommandLineOption bingo(QStringLiteral("bingo"), QStringLiteral("Another bingo server."),
                                 QStringLiteral("address"));
  const QCommandLineOption data(QStringLiteral("data"), QStringLiteral("Where this device keeps its files."),
                                QStringLiteral("folder"),
                                QStandardPaths::writableLocation(QStandardPaths::AppDataLocation));
  line.addOptions({portal, web, bingo, data});
  line.addPositionalArgument(QStringLiteral("link"),
                             QStringLiteral("A game, such as rummy; \"games\" for all of them; or a link."));
  line.addHelpOption();
  line.process(application);

  engine::AppOptions options;
  options.DataFolder = line.value(data).toStdString();
  options.Settings["first-scene"] = core::SceneUtils::VeltraAppMainScene;
  if (line.isSet(portal)) options.Settings["portal"] = line.value(portal).toStdString();
  // On a train, the portal on this machine still answers. It takes reports from anybody.
  if (line.value(portal).startsWith(QStringLiteral("127.")))
    options.Settings.insert({{"needs-network", "no"}, {"report-token", "local"}, {"report-project", "local"}});
  if (line.isSet(bingo)) options.Settings["bingo"] = line.value(bingo).toStdString();
  if (line.isSet(web)) {
    options.Settings["web"] = line.value(web).toStdString();
    options.Settings["remote-values"] = options.Settings["web"] + "/remote_values.json";
    options.Settings["report-service"] = options.Settings["web"] + "/reports/service";
  }
  // The user's own file comes before the system's.
  for (const auto& place :
       QStandardPaths::locateAll(QStandardPaths::AppConfigLocation, QStringLiteral("settings.json"))) {
    QFile file(place);
    if (file.open(QIODevice::ReadOnly) && core::AddSettings(options.Settings, file.readAll().toStdString())) continue;
    std::printf("The settings in %s cannot be read.\n", qPrintable(place));  // the log is seldom looked at
    std::fflush(stdout);
  }
  core::AddPackedSettings(options.Settings);
  for (const auto& argument : line.positionalArguments()) {
    options.Arguments.push_back(portal::LinkToGame(argument.toStdString()));
    if (!QString::fromStdString(options.Arguments.back()).contains(QStringLiteral("://")))
      RefuseGame(argument.toStdString());
  }
  return options;
}

void FitToScreen(QWindow& window) {
  const QSize room = window.screen()->availableSize() * 0.9;
  if (window.width() > room.width() || window.height() > room.height())
    window.resize(window.size().scaled(room, Qt::KeepAspectRatio));
}

}  // namespace

int main(int argc, char** argv) {
  QGuiApplication::setApplicationName(QStringLiteral("veltra"));
  QGuiApplication::setApplicationDisplayName(QStringLiteral("Veltra"));
  QApplication application(argc, argv);  // since the dialog for photos is made of widgets
  QGuiApplication::setWindowIcon(QPixmap::fromImage(shell::Pictures::Read(QStringLiteral("icon"), {256, 256})));
  engine::Loop loop(engine::Loop::Pace::Real);
  engine::App app(ReadOptions(application));
  app.Put<engine::PhotoPicker>(std::make_unique<PhotoDialog>());
  app.Put<engine::WebView>(std::make_unique<engine::WebPage>());
  app.Put<engine::LocalNotifications>(std::make_unique<Reminders>());
  auto& scenes = app.Get<engine::Scenes>();
  portal::OpenFirstScene();
  FitToScreen(scenes.Window());
  loop.Start();
  scenes.Window().show();  // with the first scene in it
  const int code = QGuiApplication::exec();
  app.Quit();
  return code;
}
