#include "rules/slots_jackpots.h"

#include <algorithm>

namespace rules::slots {
namespace {
constexpr int64_t Chip = 1'200;            // can be shared by one, two, three or four
constexpr int64_t Share = Chip * 3 / 100;  // of each staked chip, for all jackpots together
constexpr int64_t FirstStakes = 10;        // so much lies in each from the beginning
}  // namespace

Jackpots Jackpots::Of(const Machine& machine) {
  Jackpots jackpots;
  for (const auto& jackpot : machine.Jackpots) jackpots.Pots.push_back({FirstStakes * jackpot.FromBet * Chip, 0});
  return jackpots;
}

std::vector<int64_t> Jackpots::Play(const Machine& machine, int64_t stake, int collected) {
  const auto isOpen = [&](const Machine::Jackpot& jackpot) { return stake >= jackpot.FromBet; };
  const int64_t open = std::ranges::count_if(machine.Jackpots, isOpen);
  std::vector<int64_t> paid(Pots.size());
  for (size_t i = 0; i < Pots.size(); ++i) {
    auto& pot = Pots[i];
    if (!isOpen(machine.Jackpots[i])) continue;
    pot.Crumbs += stake * Share / open;
    pot.Collected += collected;
    if (pot.Collected < machine.Jackpots[i].Collectables) continue;
    paid[i] = pot.Pays();
    pot.Crumbs -= paid[i] * Chip;
    pot.Collected = 0;
  }
  return paid;
}

}  // namespace rules::slots
