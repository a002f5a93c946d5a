#pragma once
#include "rules/slots.h"

namespace rules::slots {

// One player's jackpots at a machine. Each paid spin feeds those that its stake unlocks, and what it has collected
// counts for them.
struct Jackpots {
  struct Pot {
    int64_t Crumbs = 0;  // 1,200 make a chip
    int32_t Collected = 0;
    FIELDS(Crumbs, Collected)
    int64_t Chips() const { return Crumbs / 1'200; }
    int64_t Pays() const { return Chips() * 9 / 10; }  // a tenth stays in, so that it is never empty
  };
  std::vector<Pot> Pots;  // in the machine's order
  FIELDS(Pots)

  static Jackpots Of(const Machine& machine);  // as they are when a player comes for the first time
  // What each pays out, mostly nothing.
  std::vector<int64_t> Play(const Machine& machine, int64_t stake, int collected);
};

}  // namespace rules::slots
