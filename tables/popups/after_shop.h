#pragma once
#include <functional>

#include "engine/app.h"

namespace tables {

// What a player wanted to do and could not pay for. It is done as soon as chips have come, and forgotten when they
// leave the shop without any.
class AfterShop : public engine::Piece {
 public:
  AfterShop();
  ~AfterShop() { EndLife(); }

  // Does it at once if the player has the chips.
  void Do(int64_t chips, std::function<void()> action, std::function<void()> forgotten = {});
  // The same for a seat, at this table or any: the player may have to give up another one.
  void SitDown(int64_t chips, const std::string& table, std::function<void()> sit, std::function<void()> stay = {});

 private:
  void Retry();
  void Forget();

  int64_t m_chips = 0;
  std::function<void()> m_action, m_forgotten;
};

}  // namespace tables
