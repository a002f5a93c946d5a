#include "core/event_bus.h"

#include "engine/guard.h"

namespace core {

EventBus::EventBus(std::string identifier)
    : m_identifier(std::move(identifier)), m_logger(engine::App::IsRunning() ? &Get<LoggerService>() : nullptr) {}

size_t EventBus::NewNumber() {
  static size_t last = 0;
  return last++;
}

std::vector<EventBus::Observer>& EventBus::ToChange(Observers& observers) {
  if (observers.use_count() > 1) observers = std::make_shared<std::vector<Observer>>(*observers);
  return *observers;
}

void EventBus::Tidy(Observers& observers) {
  std::erase_if(ToChange(observers), [](const auto& observer) { return observer.Life.Ended(); });
}

void EventBus::Add(size_t event, Observer observer) {
  if (event >= m_observers.size()) m_observers.resize(event + 1);
  auto& observers = m_observers[event];
  if (!observers) observers = std::make_shared<std::vector<Observer>>();
  if (observers->size() == observers->capacity()) Tidy(observers);
  ToChange(observers).push_back(std::move(observer));
}

void EventBus::Remove(size_t event, const engine::Owner::Life& life) {
  if (event >= m_observers.size() || !m_observers[event]) return;
  std::erase_if(ToChange(m_observers[event]), [&](const auto& observer) { return observer.Life == life; });
}

void EventBus::Tell(size_t event, std::string_view name, const void* data) {
  if (event >= m_observers.size() || !m_observers[event]) return;
  bool hasEnded = false;
  {
    const Observers list = m_observers[event];
    for (const auto& observer : *list) {
      if (observer.Life.Ended())
        hasEnded = true;
      else
        engine::Guarded(name, [&] { observer.Call(data); });
    }
  }
  if (hasEnded) Tidy(m_observers[event]);
}

void EventBus::Log(std::string_view event, const std::string& fields) const {
  m_logger->LogEvent(event, m_identifier, fields);
}

}  // namespace core
