#include "engine/owner.h"

#include <algorithm>

#include "engine/guard.h"

namespace engine {

uint64_t Owner::AtEnd(std::function<void()> action) {
  m_endings.push_back({++m_lastNumber, std::move(action)});
  return m_lastNumber;
}

void Owner::ForgetAtEnd(uint64_t number) {
  std::erase_if(m_endings, [number](const Ending& ending) { return ending.Number == number; });
}

void Owner::EndLife() noexcept {
  *m_alive = false;
  while (!m_endings.empty()) {
    const auto ending = std::move(m_endings.back());
    m_endings.pop_back();
    Guarded("Owner", ending.Action);
  }
}

}  // namespace engine
