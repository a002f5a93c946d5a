#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "slots/platform/calls.h"

namespace slots {

// A newcomer's first spins on the first machine: the portal has written them beforehand, and books them together when
// the last one is over. Who leaves earlier has the old balance again.
class GuidedSpins : public engine::Piece {
 public:
  static constexpr int32_t Machine = 464;
  static constexpr int64_t Bet = 100;

  ~GuidedSpins() { EndLife(); }

  // Answers whether there are any.
  void Begin(int32_t machine, int64_t chips, engine::Reply<bool> reply);
  bool IsPending() const { return m_isPending; }  // what they win is not booked yet
  bool Has() const { return !m_spins.empty(); }
  // The next of them, as the platform would tell it. Fails when there is none left.
  void Tell(engine::Reply<SpinSlot::Answer> reply);
  // They have all been seen; or the player goes.
  void Finish();
  void Leave();
  void Forget();  // they were not begun: they wait for another visit

  // One as it was written, for a player with these chips before it. Its places for numbers stand for what only the app
  // knows.
  static std::optional<SpinSlot::Answer> Read(std::string text, int64_t chips);

 private:
  std::vector<std::string> m_spins;  // the next one last
  int64_t m_before = 0, m_chips = 0;
  bool m_isPending = false;
};

}  // namespace slots
