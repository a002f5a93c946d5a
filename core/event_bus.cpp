#include "core/event_bus.h"

namespace core {

EventBus::EventBus(std::string identifier) : m_identifier(std::move(identifier)), m_logger(Get<LoggerService>()) {}

size_t EventBus::NewNumber() {
  static size_t last = 0;
  return last++;
}

void EventBus::Log(std::string_view event, const std::string& fields) const {
  m_logger.LogEvent(event, m_identifier, fields);
}

}  // namespace core
