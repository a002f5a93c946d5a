#pragma once
#include <functional>
#include <string>
#include <vector>

#include "rules/chance.h"

// What a player has staked, and what came back.
struct Chips {
  double Staked = 0, Back = 0;
};

// One way to play: so many rounds in each of 64 batches, and what may come back of 100 that are staked.
struct Way {
  std::function<Chips(rules::Chance&)> Round;
  int Rounds = 0;
  double Least = 0, Most = 0;
};

// One line of a table: how those fare who don't think, and those who do. The latter is empty if nobody need think.
struct Odds {
  std::string What;
  Way Simple, Best;
};
std::vector<Odds> OddsAgainstTheHouse();
std::vector<Odds> OddsAgainstResidents();
