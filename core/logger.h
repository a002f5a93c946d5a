#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/app.h"
#include "engine/signal.h"

namespace core {

// From which kind of line on the logger speaks. Each has a name: "Insane", "Logs", "Warnings", "Errors", "None".
enum class LogLevel { INSANE, LOGS, WARNINGS, ERRORS, NONE };

enum class LogModelType { CLASS, EVENT, REQUEST, RESPONSE, LOG, WARNING, ERROR };

// One entry of the log, as a viewer shows it.
struct LogModel {
  int32_t Id = 0;
  LogModelType LogType = LogModelType::LOG;
  std::string Content;
  std::string Date;      // local time, "09:05:00:042"
  std::string Protocol;  // what an event, a request or a response carried

  std::string ToJson() const;
};

// The one place for the client's log. It writes lines to the console from the current level on, and once
// a viewer has called Init it also keeps them as entries and announces each. Whoever logs a payload leaves
// passwords and tokens out of it.
class LoggerService : public engine::Service {
 public:
  void LogClass(std::string_view name);
  void LogEvent(std::string_view type, std::string_view bus, std::string_view json);
  // Whether anybody hears of an event. Asked before one is put into words, which costs more than to send it.
  bool TakesEvents() const { return m_entries || m_level == LogLevel::INSANE; }
  void LogRequest(std::string_view type, std::string_view request);
  void LogResponse(std::string_view type, std::string_view response);
  void Log(std::string_view message);  // kept for a viewer, never on the console
  void Warning(std::string_view message);
  void Error(std::string_view message);

  // Begins to keep entries, in a new list.
  void Init();
  // Hands the entries that the current level lets through to OnLogsUpdated.
  void GetLogs();
  void Clear();

  const std::string& CurrentLogLevel() const;
  // An unknown name changes nothing.
  void SetCurrentLogLevel(std::string_view name);
  int LogLevelIndex() const { return int(m_level); }

  engine::Signal<const LogModel&> OnLog;  // of classes, too
  engine::Signal<const LogModel&> OnEvent;
  engine::Signal<const LogModel&> OnRequest;
  engine::Signal<const LogModel&> OnResponse;
  engine::Signal<const LogModel&> OnWarning;
  engine::Signal<const LogModel&> OnError;
  engine::Signal<const std::vector<LogModel>&> OnLogsUpdated;
  engine::Signal<> OnLogsCleared;

 private:
  void Keep(LogModelType type, const std::string& content, std::string_view protocol = {});
  engine::Signal<const LogModel&>& SignalOf(LogModelType type);

  std::optional<std::vector<LogModel>> m_entries;  // none until Init
  int32_t m_nextId = 0;
  LogLevel m_level = LogLevel::INSANE;
};

}  // namespace core
