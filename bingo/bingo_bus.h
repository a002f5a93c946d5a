#pragma once
#include <set>

#include "core/event_bus.h"
#include "rules/bingo_messages.h"

namespace bingo {

// Bingo's own bus. What the server tells is an event like any other: whoever asks for it has it read.
//   bus.On<rules::bingo::NumberCalled>(this, [this](const auto& ball) { … });
class BingoBus : public core::EventBus {
 public:
  BingoBus() : EventBus("bingo") {}

  template <class Event>
  void On(engine::Owner* owner, std::function<void(const Event&)> action) {
    if constexpr (rules::bingo::Message<Event>)
      if (m_read.insert(Event::Type).second) m_reader.On<Event>([this](const Event& message) { Send(message); });
    EventBus::On<Event>(owner, std::move(action));
  }
  // Lets a state take all that it knows.
  template <class State>
  void Feed(engine::Owner* owner, State& state) {
    State::Hears::Each([&]<class Told>() { On<Told>(owner, [&state](const Told& message) { state.Take(message); }); });
  }

  bool Read(const std::string& frame) { return m_reader.Read(frame); }
  // While a script plays, what the server tells of these passes by unread.
  template <class Unheard>
  void Ignore() {
    m_reader.Ignore(Unheard());
  }
  void HearAll() { m_reader.HearAll(); }

 private:
  rules::bingo::Reader<> m_reader;
  std::set<std::string_view> m_read;
};

}  // namespace bingo
