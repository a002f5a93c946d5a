#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/app.h"
#include "engine/reply.h"
#include "portal/chips/purse.h"
#include "slots/platform/calls.h"

namespace slots {

// A newcomer's first spins on the first machine: the portal has written them beforehand, and books them together when
// the last one is over. Who leaves earlier has neither staked nor won.
class GuidedSpins : public engine::Piece {
 public:
  static constexpr int32_t Machine = 464;
  static constexpr int64_t Bet = 100;

  ~GuidedSpins() { EndLife(); }

  // Answers whether there are any.
  void Begin(int32_t machine, engine::Reply<bool> reply);
  bool IsPending() const { return m_isPending; }  // what they win is not booked yet
  bool Has() const { return !m_spins.empty(); }
  // The next of them, as the platform would tell it, and takes the bet. Fails when there is none left.
  void Tell(engine::Reply<SpinSlot::Answer> reply);
  // What it has won is seen.
  void Pay(int64_t chips);
  // They have all been seen; or the player goes.
  void Finish();
  void Leave();
  void Forget();  // they were not begun: they wait for another visit

 private:
  std::vector<std::string> m_spins;  // the next one last
  portal::Purse::Share m_purse;      // owes what was staked, less what was won: the account knows of neither
  bool m_isPending = false;
};

}  // namespace slots
