#pragma once
#include <deque>
#include <set>

#include "engine/latest.h"
#include "slots/bar/slots_winner_controller.h"
#include "slots/platform/lobby_calls.h"

namespace slots {

// The jackpots for which everybody plays. While the player is at the slots, they are asked for every few seconds: the
// portal's bar shows them, and each winner is told of once.
class Jackpots : public engine::Service {
 public:
  static constexpr double SecondsBetween = 10;

  // As long as this lives.
  void Follow(const engine::Owner* visit);
  const std::vector<GlobalJackpot>& Now() const { return m_now; }
  // All of them, as the platform tells them; or some, as a spin does.
  void Take(const std::vector<GlobalJackpot>& all);
  void TakeSome(const std::vector<GlobalJackpot>& told);

 private:
  engine::Routine Ask(engine::Owner::Life visit);
  void Show() const;
  void Announce(const GlobalJackpot& jackpot);
  engine::Routine TellOfOthers();

  std::vector<GlobalJackpot> m_now;
  std::set<std::string> m_announced;
  std::deque<SlotsWinner> m_others;  // of whom the player has yet to hear
  engine::Latest m_asking, m_telling;
  engine::Owner::Life m_visit;
};

}  // namespace slots
