#include "reminders.h"

#include <QtCore/QCryptographicHash>
#include <QtCore/QDeadlineTimer>
#include <QtCore/QDir>
#include <QtCore/QProcess>
#include <QtCore/QSaveFile>
#include <QtCore/QStandardPaths>
#include <QtDBus/QDBusConnectionInterface>

#include "engine/system.h"

namespace {

constexpr int MillisecondsToHandOver = 5000;

// Ends when the reminder has gone, which waits for whoever is away. A touch opens the app, in a unit of its own, since
// this one is stopped by it. It is a file, since systemd loses each $ of a command when it reads its units anew.
constexpr const char* Show =
    R"sh(touched=$(notify-send -t 0 -a Veltra -i applications-games -A default=Veltra -- "$TITLE" "$BODY")
test "$touched" = default && exec systemd-run --user --collect --setenv=VELTRA_REMINDER --setenv=VELTRA_DEVICE "$@"
)sh";

// Where the user's systemd listens, and has a folder for what others asked of it.
QDir Systemd() { return QDir(qEnvironmentVariable("XDG_RUNTIME_DIR") + QStringLiteral("/systemd")); }

// What a touch opens. ./play says how it was started; without it, it is this program.
QStringList Opened() {
  const auto play = qEnvironmentVariable("VELTRA_PLAY").split(QLatin1Char('\n'), Qt::SkipEmptyParts);
  if (!play.isEmpty()) return play;
  const auto& options = engine::App::Current().Options();
  QStringList app = QCoreApplication::arguments();
  app.front() = QCoreApplication::applicationFilePath();
  app.resize(app.size() - qsizetype(options.Arguments.size()));  // a link is followed once
  return app;
}

// Somebody else's portal on this machine may have ended by then, and the next one listens elsewhere.
bool IsPortalLasting() {
  return qEnvironmentVariableIsSet("VELTRA_PLAY") || engine::App::Current().Setting("needs-network") != "no";
}

bool CanBeShown() {
  if (!IsPortalLasting()) return false;
  if (!Systemd().exists(QStringLiteral("private")) ||
      QStandardPaths::findExecutable(QStringLiteral("notify-send")).isEmpty())
    return false;
  const QString server = QStringLiteral("org.freedesktop.Notifications");
  auto* bus = QDBusConnection::sessionBus().interface();
  return bus && (bus->isServiceRegistered(server) || bus->activatableServiceNames().value().contains(server));
}

// What the units of this device's reminders begin with: a folder is a device.
QString UnitsOf(const std::filesystem::path& folder) {
  const auto hash = QCryptographicHash::hash(QByteArray::fromStdString(folder.string()), QCryptographicHash::Md5);
  return QStringLiteral("veltra-%1-").arg(QString::fromLatin1(hash.toHex().left(8)));
}

}  // namespace

Reminders::Reminders() : m_areShown(CanBeShown()), m_units(UnitsOf(engine::App::Current().Options().DataFolder)) {
  if (!m_areShown) return;
  if (!QDir(Systemd().filePath(QStringLiteral("transient"))).entryList({m_units + QLatin1Char('*')}).isEmpty())
    QProcess::startDetached(QStringLiteral("systemctl"),
                            {QStringLiteral("--user"), QStringLiteral("stop"), m_units + QLatin1Char('*')});
  bool isOpened = false;
  const int id = qEnvironmentVariableIntValue("VELTRA_REMINDER", &isOpened);
  if (isOpened) OpenWith(id);
  Get<engine::System>().OnFocus(this, [this](bool) { OpenWith(-1); });  // it has been told
  engine::App::Current().AtQuit(this, [this] { HandOver(); });
}

void Reminders::HandOver() {
  const QString show = qEnvironmentVariable("XDG_RUNTIME_DIR") + QStringLiteral("/veltra-reminder.sh");
  QSaveFile script(show);
  if (!script.open(QIODevice::WriteOnly) || script.write(Show) < 0 || !script.commit())
    return qWarning("Nothing will be remembered: %s cannot be written", qPrintable(show));
  const QString device = QString::fromStdString(engine::App::Current().Options().DataFolder.string());

  QStringList all;
  for (const auto& [id, reminder] : Scheduled()) all += m_units + QString::number(id) + QStringLiteral(".service");
  std::vector<std::unique_ptr<QProcess>> asking;
  for (const auto& [id, reminder] : Scheduled()) {
    const QString number = QString::number(id);
    const auto at = std::chrono::system_clock::to_time_t(*reminder.At);
    asking.push_back(std::make_unique<QProcess>());
    asking.back()->start(
        QStringLiteral("systemd-run"),
        QStringList{
            QStringLiteral("--user"), QStringLiteral("--collect"), QStringLiteral("--unit=") + m_units + number,
            QStringLiteral("--on-calendar=@%1").arg(at),
            QStringLiteral("--property=KillSignal=SIGINT"),  // takes the reminder away
            // Who has been gone for long sees only the last.
            QStringLiteral("--property=Conflicts=") + all.join(QLatin1Char(' ')),
            QStringLiteral("--setenv=VELTRA_REMINDER=") + number, QStringLiteral("--setenv=VELTRA_DEVICE=") + device,
            QStringLiteral("--setenv=TITLE=") + QString::fromStdString(reminder.Title),
            QStringLiteral("--setenv=BODY=") + QString::fromStdString(reminder.Body), QStringLiteral("sh"), show} +
            Opened());
  }
  const QDeadlineTimer patience(MillisecondsToHandOver);
  for (const auto& one : asking) one->waitForFinished(int(patience.remainingTime()));
}
