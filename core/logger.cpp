#include "core/logger.h"

#include <QtCore/QDateTime>
#include <QtCore/QDebug>
#include <algorithm>
#include <array>
#include <nlohmann/json.hpp>

#include "engine/loop.h"

namespace core {
namespace {

const std::array<std::string, 5> levelNames = {"Insane", "Logs", "Warnings", "Errors", "None"};

LogLevel LevelOf(LogModelType type) {
  switch (type) {
    case LogModelType::LOG:
      return LogLevel::LOGS;
    case LogModelType::WARNING:
      return LogLevel::WARNINGS;
    case LogModelType::ERROR:
      return LogLevel::ERRORS;
    default:
      return LogLevel::INSANE;
  }
}

std::string LocalTime() {
  const auto now = std::chrono::time_point_cast<std::chrono::milliseconds>(engine::Loop::Current().Utc());
  return QDateTime::fromMSecsSinceEpoch(now.time_since_epoch().count())
      .toString(QStringLiteral("HH:mm:ss:zzz"))
      .toStdString();
}

std::string Line(std::string_view tag, std::initializer_list<std::string_view> parts) {
  std::string line = "Ferronide [";
  line.append(tag).append("]: ");
  for (const auto part : parts) line.append(part);
  return line;
}

}  // namespace

std::string LogModel::ToJson() const {
  return nlohmann::ordered_json{
      {"Id", Id}, {"LogType", int(LogType)}, {"Content", Content}, {"Date", Date}, {"Protocol", Protocol}}
      .dump(-1, ' ', false, nlohmann::ordered_json::error_handler_t::replace);
}

void LoggerService::LogClass(std::string_view name) {
  const auto line = Line("LOG", {"service '", name, "' initialized successfully."});
  Keep(LogModelType::CLASS, line);
  if (m_level == LogLevel::INSANE) qInfo().noquote() << line.c_str();
}

void LoggerService::LogEvent(std::string_view type, std::string_view bus, std::string_view json) {
  const auto line = Line("EVENT", {"event '", type, "' sent through bus '", bus, "' successfully."});
  Keep(LogModelType::EVENT, line, json);
  if (m_level == LogLevel::INSANE) qInfo().noquote() << (line + "\n" + std::string(json)).c_str();
}

void LoggerService::LogRequest(std::string_view type, std::string_view request) {
  const auto line = Line("REQUEST", {"request '", type, "' sent successfully."});
  Keep(LogModelType::REQUEST, line, request);
  if (m_level == LogLevel::INSANE) qInfo().noquote() << line.c_str();
}

void LoggerService::LogResponse(std::string_view type, std::string_view response) {
  const auto line = Line("RESPONSE", {"response '", type, "' received successfully."});
  Keep(LogModelType::RESPONSE, line, response);
  if (m_level == LogLevel::INSANE) qInfo().noquote() << line.c_str();
}

void LoggerService::Log(std::string_view message) { Keep(LogModelType::LOG, Line("LOG", {message})); }

void LoggerService::Warning(std::string_view message) {
  const auto line = Line("WARNING", {message});
  Keep(LogModelType::WARNING, line);
  if (m_level <= LogLevel::WARNINGS) qWarning().noquote() << line.c_str();
}

void LoggerService::Error(std::string_view message) {
  const auto line = Line("ERROR", {message});
  Keep(LogModelType::ERROR, line);
  if (m_level <= LogLevel::ERRORS) qCritical().noquote() << line.c_str();
}

void LoggerService::Init() { m_entries.emplace(); }

void LoggerService::GetLogs() {
  if (!m_entries) return;
  std::vector<LogModel> shown;
  std::copy_if(m_entries->begin(), m_entries->end(), std::back_inserter(shown),
               [this](const LogModel& entry) { return LevelOf(entry.LogType) >= m_level; });
  OnLogsUpdated(shown);
}

void LoggerService::Clear() {
  if (!m_entries) return;
  m_entries->clear();
  m_nextId = 0;
  qInfo() << "LoggerService [Clear]: logs information list cleared succesfully.";
  OnLogsCleared();
}

const std::string& LoggerService::CurrentLogLevel() const { return levelNames[size_t(m_level)]; }

void LoggerService::SetCurrentLogLevel(std::string_view name) {
  const auto found = std::find(levelNames.begin(), levelNames.end(), name);
  if (found == levelNames.end()) return;
  m_level = LogLevel(found - levelNames.begin());
  GetLogs();
}

void LoggerService::Keep(LogModelType type, const std::string& content, std::string_view protocol) {
  if (!m_entries) return;
  const LogModel entry{m_nextId++, type, content, LocalTime(), std::string(protocol)};
  m_entries->push_back(entry);
  SignalOf(type)(entry);
}

engine::Signal<const LogModel&>& LoggerService::SignalOf(LogModelType type) {
  switch (type) {
    case LogModelType::EVENT:
      return OnEvent;
    case LogModelType::REQUEST:
      return OnRequest;
    case LogModelType::RESPONSE:
      return OnResponse;
    case LogModelType::WARNING:
      return OnWarning;
    case LogModelType::ERROR:
      return OnError;
    default:
      return OnLog;
  }
}

}  // namespace core
