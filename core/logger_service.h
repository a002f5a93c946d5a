#pragma once
#include <string>

#include "engine/app.h"

namespace core {

// The app's log as the rooms below it write to it; the room that keeps the log provides it. Without one, lines
// go to the console. Nobody hands it a password or a token.
class ILoggerService : public engine::Service {
 public:
  // Whether anybody takes events. Asked before one is put into words, which costs more than to send it.
  virtual bool TakesEvents() const = 0;
  virtual void LogEvent(const std::string& type, const std::string& busId, const std::string& event) = 0;
  virtual void Log(const std::string& message) = 0;
};

}  // namespace core
