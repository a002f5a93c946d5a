#pragma once
#include <optional>
#include <vector>

#include "engine/routine.h"
#include "portal/chips/purse.h"
#include "slots/machine/state.h"
#include "slots/platform/platform.h"

namespace slots {

// Plays a machine, one spin after the other, and knows how it stands. The screen shows it; the proofs play without one.
class Play : public engine::Piece {
 public:
  ~Play() { EndLife(); }

  const State& Now() const { return m_state; }
  const Picks& Picking() const { return m_picks; }
  // A spin was asked for and its outcome is not known. The next one is the same again, so that it counts once and is
  // seen after all.
  bool IsInDoubt() const { return m_wish.has_value(); }
  // What the next spin asks for.
  SpinSlot Next() const { return m_wish ? m_wish->Spin : m_state.Next(); }
  // Chips that it takes from those who are shown.
  int64_t Stake() const { return m_wish ? 0 : State::StakeOf(m_state.Next()); }
  void Bet(int by) {
    if (!m_wish) m_state.Bet(by);
  }
  // What it has paid and nobody has seen: whoever takes it shows it.
  int64_t TakeUnseen() { return m_unseen.Take(); }
  bool BetAll(int64_t stake) { return !m_wish && m_state.BetAll(stake); }
  // What the account allows on a line.
  void Allow(std::vector<int64_t> bets) {
    if (!bets.empty()) m_state.Bets = std::move(bets);
  }

  // How the machine stands, from the platform.
  void Read(int32_t machine, engine::Reply<GetSlotMachineInfo::Answer> reply);
  void PlayFor(std::optional<int64_t> mission) { m_state.Mission = mission; }
  // The outcome is in the state when it comes. After a refusal the state was read anew.
  engine::Routine Spin(engine::Reply<SpinSlot::Answer> reply);
  // The spin that tells how many free spins a gift brings. It costs nothing.
  engine::Routine TakeGift(int64_t gift, int64_t lineBet, engine::Reply<SpinSlot::Answer> reply);

  // The picking game that was won: opens it, then a chest. What the line loses may be asked for again; if the platform
  // refuses to open it, there is none.
  engine::Routine OpenPicks(engine::Reply<StartBonusGame::Answer> reply);
  engine::Routine Pick(int32_t chest, engine::Reply<ProcessBonusLevelSelection::Answer> reply);
  void NextLevel() { m_picks.Begin(m_picks.Level + 1); }

 private:
  struct Wish {
    SpinSlot Spin;
    Platform::Wish Id;
  };
  void Hear(int64_t balance, int64_t won) {
    m_unseen.Set(won);
    Get<portal::Purse>().Hear({.Balance = balance});
  }

  State m_state;
  Picks m_picks;
  portal::Purse::Share m_unseen;
  std::optional<Wish> m_wish;
};

}  // namespace slots
