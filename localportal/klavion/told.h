#pragma once
#include "localportal/klavion/klavion.h"
#include "localportal/klavion/slots.h"

// How the platform tells what has happened at a machine.
namespace localportal::told {

using Json = Klavion::Json;

Json Lines(const rules::slots::Machine& rules);
Json LineWins(const rules::slots::Machine& rules, const rules::slots::Outcome& outcome, int64_t lineBet);
Json Matrix(const rules::slots::Grid& shown);
Json BuildUps(const rules::slots::Machine& rules, const rules::slots::Outcome& outcome,
              const rules::slots::Series& before);
// What differs from other spins: what spreads and grows, and what the next one turns.
Json SlotGrid(const rules::slots::Machine& rules, const rules::slots::Outcome& outcome,
              const rules::slots::Series& before, const rules::slots::Series& after);
Json Strips(const rules::slots::Machine& rules, const rules::slots::Series& series);
Json SymbolsChanged(const rules::slots::Machine& rules, const rules::slots::Series& series);
Json Wheel(const rules::slots::Outcome& outcome, int64_t stake);
// `paid` are those that were released just now.
Json Jackpots(const rules::slots::Machine& rules, const rules::slots::Jackpots& jackpots, int collected = 0,
              const std::vector<int64_t>& paid = {});

}  // namespace localportal::told
