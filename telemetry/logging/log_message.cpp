#include "telemetry/logging/log_message.h"

#include <QtCore/QDateTime>
#include <QtCore/QDebug>
#include <QtCore/QLocale>
#include <filesystem>

#include "engine/loop.h"

namespace telemetry {

LogMessage::LogMessage(std::string text, std::source_location from)
    : m_fileName(std::filesystem::path(from.file_name()).filename().string()),
      m_lineNumber(from.line()),
      m_rawMessage(std::move(text)) {
  const auto now = std::chrono::time_point_cast<std::chrono::seconds>(engine::Loop::Current().Utc());
  const auto date = QDateTime::fromSecsSinceEpoch(now.time_since_epoch().count(), Qt::UTC).date();
  m_time = QLocale().toString(date, QLocale::ShortFormat).toStdString();
}

std::string LogMessage::Message() const {
  return "[" + m_time + "] [" + m_fileName + "(line: " + std::to_string(m_lineNumber) + ")] " + m_rawMessage;
}

std::string LogMessage::MessageWithParameters() const {
  if (m_parameters.empty()) return Message();
  std::string line = Message() + "  || Parameters:";
  for (const auto& [key, value] : m_parameters)
    line.append(&key == &m_parameters.front().first ? " " : ", ").append(key).append(":").append(value);
  return line;
}

void LogViewConsole::Show(LogMessageType type, const LogMessage& message) {
  const std::string line = message.MessageWithParameters();
  switch (type) {
    case LogMessageType::Info:
      return qInfo("%s", line.c_str());
    case LogMessageType::Warning:
      return qWarning("%s", line.c_str());
    case LogMessageType::Error:
      return qCritical("%s", line.c_str());
  }
}

}  // namespace telemetry
