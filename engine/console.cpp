#include "engine/console.h"

#include <QtCore/QtGlobal>

#include "engine/loop.h"
#include "engine/signal.h"

namespace engine {
namespace {

QtMessageHandler next = nullptr;  // whoever heard the log before

Signal<const Console::Line&>& Listeners() {
  static Signal<const Console::Line&> listeners;  // the log belongs to the process, as does this; main thread only
  return listeners;
}

Console::Level LevelOf(QtMsgType type, const QMessageLogContext& context) {
  if (context.category && std::string_view(context.category) == Console::Exceptions) return Console::Level::Exception;
  switch (type) {
    case QtDebugMsg:
      return Console::Level::Debug;
    case QtInfoMsg:
      return Console::Level::Information;
    case QtWarningMsg:
      return Console::Level::Warning;
    default:
      return Console::Level::Error;
  }
}

void Hear(QtMsgType type, const QMessageLogContext& context, const QString& text) {
  if (next) next(type, context, text);
  Loop::PostIfRunning([line = Console::Line{LevelOf(type, context), text.toStdString()}] { Listeners()(line); });
}

}  // namespace

void Console::Listen(Owner* owner, std::function<void(const Line&)> action) {
  static const bool isInstalled = (next = qInstallMessageHandler(Hear), true);
  Q_UNUSED(isInstalled);
  Listeners().Add(owner, std::move(action));
}

}  // namespace engine
