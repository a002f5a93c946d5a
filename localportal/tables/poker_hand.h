#pragma once
#include <algorithm>
#include <vector>

#include "quillongames/api/game/poker/poker.pb.h"
#include "rules/poker.h"

namespace localportal::poker {

namespace wire = quillongames::api::game::poker;

// What somebody has at the table, and what they have done in this hand.
struct Chair {
  int64_t Cash = 0;
  int64_t Bet = 0, Paid = 0;  // in this round, in this hand
  int64_t Net = 0;            // won less paid
  rules::Cards Hand = {};
  bool IsIn = false, HasFolded = false, HasActed = false, IsShown = false;
  wire::PlayerAction Last = wire::PLAYER_ACTION_INVALID;
  int Missed = 0, Away = 0;

  bool IsStillIn() const { return IsIn && !HasFolded; }
  bool CanPay() const { return IsStillIn() && Cash > 0; }
};

// A hand as it lies on the table: the cards, the bets, who may still do what, and who wins which pot. It knows neither
// turns nor clocks, and tells nobody anything.
struct Hand {
  std::vector<Chair> Chairs;
  rules::Cards Deck, Board;
  std::vector<rules::poker::Pot> Pots;  // as the last round left them
  int64_t Highest = 0;                  // bet in this round
  int Aggressor = 0;                    // whose bet that is

  Chair& At(int seat) { return Chairs.at(size_t(seat)); }
  const Chair& At(int seat) const { return Chairs.at(size_t(seat)); }
  int After(int seat) const { return (seat + 1) % int(Chairs.size()); }
  int NextIn(int seat) const;
  std::vector<int> StillIn() const;

  // What this seat has to pay to stay in.
  int64_t Price(int seat) const { return std::max<int64_t>(0, Highest - At(seat).Bet); }
  // How many have chips left to bet with.
  int Able() const;
  // Whether the round waits for this seat.
  bool MustAct(int seat) const;
  std::vector<wire::PlayerAction> ChoicesOf(int seat) const;
  // Whether this seat may go so far beyond the price: by one big blind at least, or by all that is left.
  bool MayRaise(int seat, uint64_t by, int64_t bigBlind) const;
  void Stake(int seat, int64_t chips, wire::PlayerAction action);
  // The same in somebody's turn: whoever goes higher is to be answered by all others.
  void Act(int seat, int64_t chips, wire::PlayerAction action);
  // The bets go into the pots.
  void EndRound();

  // What there is to win by now, also from bets that are not in the pots yet.
  std::vector<rules::poker::Pot> PotsByNow() const;
  rules::Cards BestOf(int seat) const;
  std::vector<int> WinnersOf(const rules::poker::Pot& pot) const;
  // Nothing of it is left but everybody's chips.
  void Clear();
};

}  // namespace localportal::poker
