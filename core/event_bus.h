#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/described.h"
#include "core/logger.h"
#include "engine/app.h"

namespace core {

// Carries events between pieces that don't know each other. An event is a plain struct; those who asked for
// exactly its type hear of it at once, on the sender's stack, in the order in which they asked:
//   Get<UiBus>().On<OnBalanceUpdated>(this, [this](const OnBalanceUpdated& event) { … });
//   Get<UiBus>().Send(OnBalanceUpdated{.Balance = 500});
// Each event is logged, with the fields that its FIELDS list, without its SECRETS.
class EventBus : public engine::Service {
 public:
  // Calls back for each event of this type until the owner ends. Who asks while one is being told hears the next.
  template <class Event>
  void On(engine::Owner* owner, std::function<void(const Event&)> action);
  // Takes back all that the owner asked for about this type. An event that is being told still reaches it.
  template <class Event>
  void Off(engine::Owner* owner);

  template <class Event>
  void Send(const Event& event);

  const std::string& Identifier() const { return m_identifier; }

 protected:
  // A bus is a type of its own.
  explicit EventBus(std::string identifier = {});

 private:
  // The same for all events, so that each of the many costs its callers next to no code.
  struct Observer {
    engine::Owner::Life Life;
    std::function<void(const void* event)> Call;
  };
  // A delivery holds the list that it goes through; a change meanwhile makes a new one.
  using Observers = std::shared_ptr<std::vector<Observer>>;

  static size_t NewNumber();
  // Numbers are dense, so that finding a type's observers is one look into a list.
  template <class Event>
  static size_t NumberOf() {
    static const size_t number = NewNumber();
    return number;
  }
  static std::vector<Observer>& ToChange(Observers& observers);
  static void Tidy(Observers& observers);
  void Add(size_t event, Observer observer);
  void Remove(size_t event, const engine::Owner::Life& life);
  void Tell(size_t event, std::string_view name, const void* data);
  void Log(std::string_view event, const std::string& fields) const;

  const std::string m_identifier;
  LoggerService* const m_logger;       // made before the bus, so it goes after it; none without an App
  std::vector<Observers> m_observers;  // by the event's number
};

// The portal's own events: screens, bars, lobby.
struct UiBus : EventBus {};
// What the backend's services raise.
struct F7nBus : EventBus {
  F7nBus() : EventBus("f7n") {}
};
// Touches on the sign-in screens.
struct MobileBus : EventBus {
  MobileBus() : EventBus("MOBILE_BUS") {}
};

// A message that a backend pushed. Each kind is an event of its own: `struct OnRolled : GrpcEvent<RolledEvent> {};`
template <class Message>
struct GrpcEvent {
  Message Data;
};

// An event's name without namespace or enclosing class.
template <class Event>
constexpr std::string_view NameOfEvent() {
  constexpr std::string_view function = __PRETTY_FUNCTION__;  // "… [with Event = core::OnX; …]"
  constexpr size_t start = function.find("Event = ") + 8;
  constexpr auto full = function.substr(start, function.find_first_of(";]", start) - start);
  constexpr size_t last = full.substr(0, full.find('<')).rfind("::");
  return last == full.npos ? full : full.substr(last + 2);
}

template <class Event>
void EventBus::On(engine::Owner* owner, std::function<void(const Event&)> action) {
  Add(NumberOf<Event>(), {owner->LifeOf(), [action = std::move(action)](const void* event) {
                            action(*static_cast<const Event*>(event));
                          }});
}

template <class Event>
void EventBus::Off(engine::Owner* owner) {
  Remove(NumberOf<Event>(), owner->LifeOf());
}

template <class Event>
void EventBus::Send(const Event& event) {
  if (m_logger && m_logger->TakesEvents()) {
    if constexpr (Described<Event>)
      Log(NameOfEvent<Event>(), ToLog(event));
    else
      Log(NameOfEvent<Event>(), std::is_empty_v<Event> ? "{}" : "[PARSE ERROR]");
  }
  Tell(NumberOf<Event>(), NameOfEvent<Event>(), &event);
}

}  // namespace core
