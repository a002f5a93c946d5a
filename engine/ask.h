#pragma once
#include <concepts>
#include <functional>
#include <tuple>
#include <type_traits>
#include <utility>

#include "engine/app.h"
#include "engine/routine.h"

namespace engine {

// Asks an object and waits for its answer, where the reply comes last: `co_await Ask(m_play, &Play::Read, machine)`.
// A call whose reply stands elsewhere, or is changed on its way, is awaited by an Answer.
template <class Object, class Its, class Returned, class... Takes, class... Given>
[[nodiscard]] auto Ask(Object& object, Returned (Its::*call)(Takes...), Given... given) {
  using Last = std::remove_cvref_t<std::tuple_element_t<sizeof...(Takes) - 1, std::tuple<Takes...>>>;
  return Answer(std::function<void(Last)>(
      [&object, call, ... given = std::move(given)](const Last& reply) { (object.*call)(given..., reply); }));
}

// Asks a service: `const auto presets = co_await Ask(&GroupService::Presets, game);`
template <std::derived_from<Service> Asked, class Returned, class... Takes, class... Given>
[[nodiscard]] auto Ask(Returned (Asked::*call)(Takes...), Given... given) {
  return Ask(App::Current().Get<Asked>(), call, std::move(given)...);
}

}  // namespace engine
