#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "core/described.h"
#include "core/logger.h"
#include "engine/app.h"
#include "engine/guard.h"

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
  template <class Event>
  struct Observer {
    engine::Owner::Life Life;
    std::function<void(const Event&)> Call;
  };
  // A delivery holds the list that it goes through; a change meanwhile makes a new one.
  struct AnyObservers {
    virtual ~AnyObservers() = default;
  };
  template <class Event>
  struct Observers : AnyObservers {
    std::shared_ptr<std::vector<Observer<Event>>> List = std::make_shared<std::vector<Observer<Event>>>();

    std::vector<Observer<Event>>& ToChange() {
      if (List.use_count() > 1) List = std::make_shared<std::vector<Observer<Event>>>(*List);
      return *List;
    }
    void Tidy() {
      std::erase_if(ToChange(), [](const auto& observer) { return observer.Life.Ended(); });
    }
  };

  static size_t NewNumber();
  // Numbers are dense, so that finding a type's observers is one look into a list.
  template <class Event>
  static size_t NumberOf() {
    static const size_t number = NewNumber();
    return number;
  }
  template <class Event>
  Observers<Event>* Of() const {
    const size_t number = NumberOf<Event>();
    return number < m_observers.size() ? static_cast<Observers<Event>*>(m_observers[number].get()) : nullptr;
  }
  void Log(std::string_view event, const std::string& fields) const;

  const std::string m_identifier;
  LoggerService& m_logger;  // made before the bus, so it goes after it
  std::vector<std::unique_ptr<AnyObservers>> m_observers;
};

// The portal's own events: screens, bars, lobby.
struct UiBus : EventBus {};
// What the backend's services raise.
struct F7nBus : EventBus {
  F7nBus() : EventBus("f7n") {}
};
// Between the casino games and their network clients.
struct NetworkBus : EventBus {};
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
  const size_t number = NumberOf<Event>();
  if (number >= m_observers.size()) m_observers.resize(number + 1);
  if (!m_observers[number]) m_observers[number] = std::make_unique<Observers<Event>>();
  auto* observers = Of<Event>();
  if (observers->List->size() == observers->List->capacity()) observers->Tidy();
  observers->ToChange().push_back({owner->LifeOf(), std::move(action)});
}

template <class Event>
void EventBus::Off(engine::Owner* owner) {
  if (auto* observers = Of<Event>())
    std::erase_if(observers->ToChange(), [life = owner->LifeOf()](const auto& one) { return one.Life == life; });
}

template <class Event>
void EventBus::Send(const Event& event) {
  if (m_logger.TakesEvents()) {
    if constexpr (Described<Event>)
      Log(NameOfEvent<Event>(), ToLog(event));
    else
      Log(NameOfEvent<Event>(), {});
  }
  auto* observers = Of<Event>();
  if (!observers) return;
  bool hasEnded = false;
  {
    const auto list = observers->List;
    for (const auto& observer : *list) {
      if (observer.Life.Ended())
        hasEnded = true;
      else
        engine::Guarded(NameOfEvent<Event>(), [&] { observer.Call(event); });
    }
  }
  if (hasEnded) observers->Tidy();
}

}  // namespace core
