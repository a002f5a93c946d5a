#pragma once
#include <source_location>
#include <string>
#include <utility>
#include <vector>

namespace telemetry {

enum class LogMessageType { Info, Warning, Error };

// A line for the log that knows which code wrote it and can carry named values.
class LogMessage {
 public:
  explicit LogMessage(std::string text = {}, std::source_location from = std::source_location::current());

  void SetParameters(const std::string& key, const std::string& value) { m_parameters.emplace_back(key, value); }

  // "[04/03/21] [shop.cpp(line: 12)] text"
  std::string Message() const;
  std::string MessageWithParameters() const;

 private:
  std::string m_fileName;
  std::string m_time;  // the date, as the device writes it
  unsigned m_lineNumber;
  std::string m_rawMessage;
  std::vector<std::pair<std::string, std::string>> m_parameters;
};

// Where such lines are shown.
class ILogView {
 public:
  virtual ~ILogView() = default;
  virtual void Show(LogMessageType type, const LogMessage& message) = 0;
};

class LogViewConsole : public ILogView {
 public:
  void Show(LogMessageType type, const LogMessage& message) override;
};

}  // namespace telemetry
