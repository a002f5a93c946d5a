#pragma once
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

#include "engine/guard.h"
#include "engine/owner.h"

namespace engine {

// Tells everybody who asked, in the order in which they did, until they end. Whoever is added while it
// tells is told from the next time on; whoever ends while it tells is told no more.
// For what one object says of itself; what concerns others goes on a bus.
template <class... Told>
class Signal {
 public:
  void Add(Owner* owner, std::function<void(Told...)> action) {
    m_listeners.push_back(std::make_shared<Listener>(Listener{owner->LifeOf(), std::move(action)}));
  }
  // Takes back all that this owner asked for.
  void Remove(Owner* owner) {
    const auto life = owner->LifeOf();
    for (auto& listener : m_listeners)
      if (listener->Life == life) listener->IsRemoved = true;
    Tidy();
  }
  void operator()(Told... told) {
    Tidy();
    const auto listeners = m_listeners;
    for (const auto& listener : listeners)
      if (!listener->IsGone()) Guarded("Signal", [&] { listener->Action(told...); });
  }
  bool HasListeners() const {
    return std::any_of(m_listeners.begin(), m_listeners.end(),
                       [](const auto& listener) { return !listener->IsGone(); });
  }

 private:
  struct Listener {
    Owner::Life Life;
    std::function<void(Told...)> Action;
    bool IsRemoved = false;
    bool IsGone() const { return IsRemoved || Life.Ended(); }
  };
  void Tidy() {
    std::erase_if(m_listeners, [](const auto& listener) { return listener->IsGone(); });
  }
  std::vector<std::shared_ptr<Listener>> m_listeners;
};

}  // namespace engine
