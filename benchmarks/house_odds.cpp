// How players fare against the house, by the portal's own rules.
#include <algorithm>
#include <numeric>

#include "localportal/bingo/settled.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/videobingo/round.h"
#include "odds.h"
#include "rules/blackjack.h"
#include "rules/drawpoker.h"
#include "rules/slots_jackpots.h"
#include "rules/slots_picks.h"

namespace {

using rules::Chance;

constexpr int Times = 1000;  // that somebody plays before getting up

// Up to here the slots' levels give newcomers more than the machines keep.
constexpr int64_t LastGenerousLevel = 34;

// With free spins, picking games, the machine's jackpots, and what is given for levels.
Chips Slots(const rules::slots::Machine& machine, int64_t stake, Chance& chance) {
  using namespace rules::slots;
  Series series;
  auto jackpots = Jackpots::Of(machine);
  int64_t lines = 0;  // bets of one line
  double released = 0;
  for (int paid = 0; paid < Times || series.Left;) {
    const bool isFree = series.Left > 0;
    const auto outcome = machine.Spin(chance, series);
    lines += outcome.Pays;
    if (outcome.IsBonusWon && !machine.Picks.empty())
      for (const auto& boxes : PickingGame::Deal(machine, chance).Boxes)
        lines += std::accumulate(boxes.begin(), boxes.begin() + machine.PicksEach, 0);
    if (isFree) continue;
    ++paid;
    for (const int64_t chips : jackpots.Play(machine, stake, outcome.Collected)) released += double(chips);
  }
  // Each takes 5,000 chips more than the one before. A part of one counts in part.
  auto left = double(Times * stake);
  for (int64_t level = LastGenerousLevel + 1; left > 0; ++level) {
    const double takes = 5'000.0 * double(level);
    released += double(localportal::SlotsLevels::BonusOf(level + 1)) * std::min(1.0, left / takes);
    left -= takes;
  }
  return {double(Times * stake), double(lines * stake) / double(machine.Lines.size()) + released};
}

// With free extra balls, but no others: those cost a tenth more than they bring, and the gold button buys none.
Chips VideoBingo(int cards, Chance& chance) {
  using namespace localportal::videobingo;
  constexpr int64_t Bet = 1000;
  BonusBar bar;
  int64_t staked = 0, back = 0;
  for (int match = 0; match < Times; ++match) {
    Round round(chance.Next(), chance.Next(), (1u << cards) - 1);
    const auto draw = [&](int number = 0) {
      for (const auto& [card, pattern] : round.Draw(number)) {
        const auto [prizes, picks] = round.RecordsOf(card);
        back += Bet * Patterns()[pattern].Pays;
        if (Patterns()[pattern].IsBonus) back += Bet * std::accumulate(prizes.begin(), prizes.begin() + picks, 0);
      }
      if (!round.HitsBar() || !bar.Hit()) return;
      back += bar.Wins(round.WheelStop());
      bar = {};
    };
    staked += Bet * cards;
    bar.Take(Bet * cards);
    for (int ball = 0; ball < Balls; ++ball) draw();
    const auto offer = round.Offers();
    if (offer == Round::Offer::FirstFree) draw();
    if (offer == Round::Offer::FirstLucky) draw(round.Best());
  }
  return {double(staked), double(back)};
}

// In a room that sells 300 cards. Who waits for the jackpot plays from this ball of it on.
Chips Bingo(int fromBall, Chance& chance) {
  using namespace localportal;
  std::vector<std::vector<int>> cards;
  for (int strip = 0; strip < 50; ++strip) std::ranges::copy(rules::bingo::Strip(chance), std::back_inserter(cards));
  std::vector<BingoTicket> tickets;
  for (const auto& card : cards) tickets.push_back({{}, 0, &card});
  std::vector<int> balls(90);
  std::iota(balls.begin(), balls.end(), 1);
  const auto takings = int64_t(100 * tickets.size());
  rules::bingo::Jackpot jackpot{0, SettledBingo::FirstSuperBall};
  Chips chips;
  for (int match = 0; match < Times; ++match) {
    chance.Shuffle(balls);
    const auto settled = Settle(tickets, balls, takings, jackpot);
    if (std::exchange(jackpot, settled.Next).Ball < fromBall) continue;
    chips.Staked += double(takings);
    for (const auto& win : settled.Wins) chips.Back += double(win.Each() * int64_t(win.Tickets.size()));
  }
  return chips;
}

using rules::blackjack::Move;
using Hand = rules::blackjack::Round;
// "No, thanks" is gold, and "Hit" while a card can do no harm; then "Stand" is.
Move Gold(const Hand& round) {
  if (round.May(Move::Refuse)) return Move::Refuse;
  return IsCardHarmless(TotalsOf(round.Mine()[round.InPlay()].Cards)) ? Move::Hit : Move::Stand;
}
// As books teach, but for the rarer hands.
Move ByTheBook(const Hand& round) {
  if (round.May(Move::Refuse)) return Move::Refuse;
  const auto& hand = round.Mine()[round.InPlay()].Cards;
  const auto totals = TotalsOf(hand);
  const int total = totals.Best, house = std::min(round.House()[0].Rank, 10);
  if (round.May(Move::Split) && (hand[0].Rank == 1 || hand[0].Rank == 8)) return Move::Split;
  if (totals.IsSoft()) return total >= 19 || (total == 18 && house >= 2 && house <= 8) ? Move::Stand : Move::Hit;
  if (round.May(Move::Double) && (total == 10 || total == 11) && house >= 2 && house < total) return Move::Double;
  return total >= 17 || (total >= 12 && house >= 2 && house <= 6) ? Move::Stand : Move::Hit;
}
Chips Blackjack(Move (*choose)(const Hand&), Chance& chance) {
  Hand round(chance.Next());
  while (!round.IsOver()) round.Do(choose(round));
  Chips chips{double(round.Staked(100))};
  for (size_t hand = 0; hand < round.Mine().size(); ++hand) chips.Back += double(round.Pays(hand, 100));
  return chips;
}

// Holds what the portal proposes.
Chips DrawPoker(Chance& chance) {
  using namespace rules::drawpoker;
  const auto dealt = Deal(chance);
  return {1, double(Pays(PlayOf(Exchange(dealt, Hints(dealt), chance)).Is))};
}

}  // namespace

std::vector<Odds> OddsAgainstTheHouse() {
  std::vector<Odds> rows;
  const auto add = [&](const std::string& what, int rounds, auto gold, std::function<Chips(Chance&)> best) {
    rows.push_back({what, {gold, rounds, 85, 99}, {best, rounds, 0, 100}});
  };
  const auto with = [](auto play, auto... how) { return [=](Chance& chance) { return play(how..., chance); }; };
  for (const auto& [_, machine] : localportal::SlotMachine::All())
    add(machine.Name, 100, with(Slots, machine.Rules, 100), with(Slots, machine.Rules, 20'000));
  add("video bingo", 40, with(VideoBingo, 4), with(VideoBingo, 1));
  add("bingo", 4, with(Bingo, 0), with(Bingo, 61));
  add("blackjack", 100'000, with(Blackjack, Gold), with(Blackjack, ByTheBook));
  add("joker poker, mini poker", 100'000, DrawPoker, {});
  return rows;
}
