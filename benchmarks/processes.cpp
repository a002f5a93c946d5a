#include <unistd.h>
#include <QtCore/QCoreApplication>
#include <QtCore/QElapsedTimer>
#include <QtCore/QFile>
#include <QtCore/QProcess>
#include <QtCore/QTemporaryDir>
#include <QtCore/QThread>

#include "table.h"

namespace {

constexpr int Patience = 60000;  // milliseconds

// A program beside this one, which tells in a line when it is ready and ends with its owner.
class Program {
 public:
  explicit Program(const QString& path, const QStringList& arguments = {}) {
    m_time.start();
    m_process.setStandardErrorFile(QProcess::nullDevice());  // its log
    m_process.start(QCoreApplication::applicationDirPath() + u'/' + path, arguments);
  }
  ~Program() {
    m_process.kill();
    m_process.waitForFinished();
  }
  // Empty if it ended without one.
  QString Line() {
    while (!m_process.canReadLine())
      if (!m_process.waitForReadyRead(Patience)) return {};
    m_seconds = double(m_time.nsecsElapsed()) * 1e-9;
    return QString::fromUtf8(m_process.readLine()).trimmed();
  }
  double SecondsUntilLine() const { return m_seconds; }

  // What it has taken of all processors so far.
  double ProcessorSeconds() const {
    QFile status(QStringLiteral("/proc/%1/stat").arg(m_process.processId()));
    if (!status.open(QIODevice::ReadOnly)) return 0;
    const QByteArray all = status.readAll();
    const auto fields = all.mid(all.lastIndexOf(')') + 2).split(' ');  // the name before it may hold anything
    return (fields.value(11).toDouble() + fields.value(12).toDouble()) / double(sysconf(_SC_CLK_TCK));
  }

  // What it holds in memory, in bytes.
  double Resident() const {
    QFile status(QStringLiteral("/proc/%1/status").arg(m_process.processId()));
    if (!status.open(QIODevice::ReadOnly)) return 0;
    for (const auto& line : status.readAll().split('\n'))
      if (line.startsWith("VmRSS:")) return line.mid(6).trimmed().split(' ').value(0).toDouble() * 1024;
    return 0;
  }

 private:
  QProcess m_process;
  QElapsedTimer m_time;
  double m_seconds = 0;
};

// A player who has been here before, and the portal that knows them. Nobody there asks them for anything.
struct Home {
  Home()
      : Portal(QStringLiteral("../app/localportal"),
               {QStringLiteral("--alone"), QStringLiteral("--folder"), Folder.filePath("portal")}) {
    Lobby = Portal.Line().split(u' ').first(2);  // not its address for bingo
    Lobby += Folder.filePath(QStringLiteral("device"));
    Program(QStringLiteral("lobby_window"), Lobby).Line();
  }
  static const QStringList& Arguments() {
    static Home home;
    return home.Lobby;
  }
  QTemporaryDir Folder;
  Program Portal;
  QStringList Lobby;
};

void Start(benchmark::State& state, const QString& path, const QStringList& arguments, bool isMemory) {
  constexpr int Settling = 1000;  // milliseconds
  for (auto _ : state) {
    Program program(path, arguments);
    if (program.Line() != QStringLiteral("ready")) return state.SkipWithError("it never became ready");
    state.SetIterationTime(program.SecondsUntilLine());
    if (!isMemory) continue;
    QThread::msleep(Settling);
    Tell(state, program.Resident());
  }
}

void StartLobby(benchmark::State& state) { Start(state, QStringLiteral("lobby_window"), Home::Arguments(), false); }
void StartEmpty(benchmark::State& state) { Start(state, QStringLiteral("empty_window"), {}, false); }
void LobbyMemory(benchmark::State& state) { Start(state, QStringLiteral("lobby_window"), Home::Arguments(), true); }
void EmptyMemory(benchmark::State& state) { Start(state, QStringLiteral("empty_window"), {}, true); }

// What the lobby takes in ten seconds, once nobody has touched it for a while.
void RestInLobby(benchmark::State& state) {
  constexpr int UntilRest = 16000, Measured = 10000;  // milliseconds
  for (auto _ : state) {
    Program program(QStringLiteral("lobby_window"), Home::Arguments());
    if (program.Line() != QStringLiteral("ready")) return state.SkipWithError("it never became ready");
    QThread::msleep(UntilRest);
    const double before = program.ProcessorSeconds();
    QThread::msleep(Measured);
    Tell(state, program.ProcessorSeconds() - before);
  }
}

// Memory after a screen was opened and closed so many times.
void OpenAndClose(benchmark::State& state, int times) {
  for (auto _ : state) {
    Program program(QStringLiteral("screen_again"), {QString::number(times)});
    if (program.Line() != QStringLiteral("ready")) return state.SkipWithError("it never became ready");
    Tell(state, program.Resident());
  }
}

// What a program that draws frames has measured by itself.
void Draw(benchmark::State& state, const QString& what, const QStringList& arguments) {
  for (auto _ : state) {
    Program program(what, arguments);
    const double seconds = program.Line().toDouble();
    if (seconds <= 0) return state.SkipWithError("it has drawn nothing");
    Tell(state, seconds);
  }
}

}  // namespace

std::vector<Row> ProcessRows() {
  const std::string window = "an empty Qt Quick window of the same size";
  return {{.What = "process start to a signed-in lobby that takes taps",
           .With = window,
           .Limit = 5,
           .Ours = StartLobby,
           .Theirs = StartEmpty,
           .Runs = 9},
          {.What = "memory in the lobby",
           .With = window,
           .Limit = 2.5,
           .Ours = LobbyMemory,
           .Theirs = EmptyMemory,
           .Runs = 3,
           .IsMemory = true},
          {.What = "ten seconds in the untouched lobby",
           .With = "the processor time that they may take",
           .Limit = 1,
           .Ours = RestInLobby,
           .Theirs =
               [](benchmark::State& state) {
                 for (auto _ : state) Tell(state, 0.2);
               }},
          {.What = "memory after one screen was opened and closed 500 times",
           .With = "after the 50th time",
           .Limit = 1.02,
           .Ours = [](benchmark::State& state) { OpenAndClose(state, 500); },
           .Theirs = [](benchmark::State& state) { OpenAndClose(state, 50); },
           .Runs = 3,
           .IsMemory = true},
          {.What = "sixty frames at the roulette table while the wheel turns",
           .With = "the wheel alone on one colour",
           .Limit = 5.4,
           .Ours = [](benchmark::State& state) { Draw(state, QStringLiteral("wheel_frames"), {}); },
           .Theirs =
               [](benchmark::State& state) { Draw(state, QStringLiteral("wheel_frames"), {QStringLiteral("alone")}); },
           .Runs = 5},
          {.What = "ten seconds of a bingo match with 24 cards",
           .With = "the same with four, which fill the screen",
           .Limit = 1.5,
           .Ours = [](benchmark::State& state) { Draw(state, QStringLiteral("match_frames"), {"all"}); },
           .Theirs = [](benchmark::State& state) { Draw(state, QStringLiteral("match_frames"), {"4"}); },
           .Runs = 3}};
}
