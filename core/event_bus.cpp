#include "core/event_bus.h"

#include <QtCore/QLoggingCategory>

namespace core {
namespace {

// Off unless somebody asks for it: QT_LOGGING_RULES="veltra.events.debug=true".
const QLoggingCategory& Events() {
  static const QLoggingCategory category("veltra.events",
                                         qEnvironmentVariableIsSet("VELTRA_LOG") ? QtDebugMsg : QtInfoMsg);
  return category;
}

}  // namespace

EventBus::EventBus(std::string identifier) : m_identifier(std::move(identifier)), m_logger(Find<ILoggerService>()) {
  Events();
}

size_t EventBus::NewNumber() {
  static size_t last = 0;
  return last++;
}

bool EventBus::IsLogged() const { return m_logger ? m_logger->TakesEvents() : Events().isDebugEnabled(); }

void EventBus::Log(std::string_view event, const std::string& fields) const {
  const std::string type(event);
  if (m_logger)
    engine::Guarded("Logger", [&] { m_logger->LogEvent(type, m_identifier, fields); });
  else
    qCDebug(Events, "[EVENT]: '%s' on bus '%s' %s", type.c_str(), m_identifier.c_str(), fields.c_str());
}

}  // namespace core
