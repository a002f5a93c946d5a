#include "diagnostics/logging/log_capturer.h"

#include <QtCore/QRegularExpression>

#include "diagnostics/logging/local_time.h"

namespace diagnostics {
namespace {

const char* PrefixOf(LogCapturer::Level level) {
  switch (level) {
    case LogCapturer::Level::Exception:
      return "[X] ";
    case LogCapturer::Level::Error:
      return "[E] ";
    case LogCapturer::Level::Warning:
      return "[W] ";
    default:
      return "[I] ";
  }
}

}  // namespace

LogCapturer::LogCapturer() {
  engine::Console::Listen(this, [this](const engine::Console::Line& line) {
    if (m_lines.size() == LinesKept) m_lines.pop_front();
    m_lines.push_back({line.How, line.Text, engine::Loop::Current().Utc()});
    ++m_count;
    m_onLine(m_lines.back());
  });
}

std::string LogCapturer::GetLog() const {
  static const QRegularExpression tag(QStringLiteral("<[^>]*>"));
  std::string log;
  for (const auto& line : m_lines) {
    if (!log.empty()) log += "\n\n";
    const std::string time = LocalTime(QStringLiteral("HH:mm:ss"), line.When);
    log += QString::fromStdString(PrefixOf(line.How) + line.Text + " [" + time + "] ").remove(tag).toStdString();
  }
  return log;
}

}  // namespace diagnostics
