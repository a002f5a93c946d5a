#include "localportal/tables/poker_hand.h"

namespace localportal::poker {

using namespace rules::poker;
using rules::Cards;

int Hand::NextIn(int seat) const {
  do seat = After(seat);
  while (!At(seat).IsIn);
  return seat;
}

std::vector<int> Hand::StillIn() const {
  std::vector<int> seats;
  for (size_t seat = 0; seat < Chairs.size(); ++seat)
    if (Chairs[seat].IsStillIn()) seats.push_back(int(seat));
  return seats;
}

// ---- Betting

int Hand::Able() const { return int(std::ranges::count_if(Chairs, &Chair::CanPay)); }

bool Hand::MustAct(int seat) const {
  const auto& chair = At(seat);
  return chair.CanPay() && (chair.Bet < Highest || (!chair.HasActed && Able() > 1));
}

std::vector<wire::PlayerAction> Hand::ChoicesOf(int seat) const {
  std::vector<wire::PlayerAction> actions = {wire::PLAYER_ACTION_CHECK};
  if (Price(seat) > 0) actions = {wire::PLAYER_ACTION_FOLD, wire::PLAYER_ACTION_CALL};
  const bool canBeAnswered = Able() > int(At(seat).CanPay());
  if (At(seat).Cash > Price(seat) && canBeAnswered)
    actions.push_back(Highest > 0 ? wire::PLAYER_ACTION_RAISE : wire::PLAYER_ACTION_BET);
  return actions;
}

bool Hand::MayRaise(int seat, uint64_t by, int64_t bigBlind) const {
  const int64_t left = At(seat).Cash - Price(seat);
  return left > 0 && by <= uint64_t(left) && (int64_t(by) >= bigBlind || int64_t(by) == left);
}

void Hand::Stake(int seat, int64_t chips, wire::PlayerAction action) {
  auto& chair = At(seat);
  chair.Cash -= chips;
  chair.Net -= chips;
  chair.Bet += chips;
  chair.Paid += chips;
  chair.Last = action;
}

void Hand::Act(int seat, int64_t chips, wire::PlayerAction action) {
  Stake(seat, chips, action);
  auto& chair = At(seat);
  chair.HasFolded = action == wire::PLAYER_ACTION_FOLD;
  if (chair.Bet > Highest) {
    Highest = chair.Bet;
    Aggressor = seat;
    for (auto& other : Chairs) other.HasActed = false;
  }
  chair.HasActed = true;
}

void Hand::EndRound() {
  Pots = PotsByNow();
  Highest = 0;
  for (auto& chair : Chairs) {
    chair.Bet = 0;
    chair.HasActed = false;
  }
}

// ---- The end

std::vector<Pot> Hand::PotsByNow() const {
  std::vector<int64_t> paid;
  std::vector<bool> areIn;
  for (const auto& chair : Chairs) {
    paid.push_back(chair.Paid);
    areIn.push_back(chair.IsStillIn());
  }
  return PotsOf(paid, areIn);
}

Cards Hand::BestOf(int seat) const {
  Cards all = Board;
  all.insert(all.end(), At(seat).Hand.begin(), At(seat).Hand.end());
  return Best(all);
}

std::vector<int> Hand::WinnersOf(const Pot& pot) const {
  if (pot.Seats.size() < 2) return pot.Seats;
  std::vector<int> winners;
  uint32_t best = 0;
  for (const int seat : pot.Seats) {
    const uint32_t value = StrengthOf(BestOf(seat)).Value;
    if (value > best) winners.clear();
    if (value >= best) winners.push_back(seat);
    best = std::max(best, value);
  }
  return winners;
}

void Hand::Clear() {
  for (auto& chair : Chairs) chair = {.Cash = chair.Cash, .Net = chair.Net, .Missed = chair.Missed, .Away = chair.Away};
  Deck.clear();
  Board.clear();
  Pots.clear();
}

}  // namespace localportal::poker
