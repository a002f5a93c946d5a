#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

// Whoever hands out callbacks or starts routines is an Owner: when it ends, they are dropped.
class Owner {
 public:
  // Tells whether an owner still lives, and outlives it.
  class Life {
   public:
    Life() = default;  // of nobody: never ends
    bool Ended() const { return m_state && !*m_state; }
    bool operator==(const Life&) const = default;

   private:
    friend class Owner;
    explicit Life(std::shared_ptr<const bool> state) : m_state(std::move(state)) {}
    std::shared_ptr<const bool> m_state;
  };

  Owner() = default;
  Owner(const Owner&) = delete;
  Owner& operator=(const Owner&) = delete;

  Life LifeOf() const { return Life(m_alive); }

  // Runs when this owner ends; gives a number to take it back with.
  uint64_t AtEnd(std::function<void()> action);
  void ForgetAtEnd(uint64_t number);

 protected:
  ~Owner() { EndLife(); }

  // Drops every callback and routine now. Whoever deletes an owner calls this first where derived
  // parts must still be whole while routines unwind.
  void EndLife() noexcept;

 private:
  friend class App;
  struct Ending {
    uint64_t Number;
    std::function<void()> Action;
  };
  std::shared_ptr<bool> m_alive = std::make_shared<bool>(true);
  std::vector<Ending> m_endings;
  uint64_t m_lastNumber = 0;
};

}  // namespace engine
