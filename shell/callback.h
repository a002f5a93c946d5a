#pragma once
#include <functional>
#include <utility>

#include "engine/signal.h"

namespace shell {

// Whom a record tells of what became of it: `.SuccessAction = {this, [this] { Quit(); }}`. More can be added; whoever
// ends is told no more.
template <class... Told>
class Callback : public engine::Signal<Told...> {
 public:
  Callback() = default;
  Callback(engine::Owner* owner, std::function<void(Told...)> action) { this->Add(owner, std::move(action)); }
  explicit operator bool() const { return this->HasListeners(); }
};

}  // namespace shell
