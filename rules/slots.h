#pragma once
#include <cstdint>
#include <map>
#include <vector>

#include "rules/chance.h"

namespace rules::slots {

// What a spin has brought, in bets of one line: whoever pays it knows how much that was.
struct Outcome {
  struct Line {
    int Number = 0;  // from 1
    int Length = 0;  // cells alike, from the left
    int Pays = 0;
  };
  std::vector<std::vector<int>> Shown;  // symbols by reel, from the top
  std::vector<Line> Lines;
  int Scatters = 0, FreeSpins = 0;
  int Slice = -1;  // of the prize wheel; none if it does not turn
  int64_t Pays = 0;
};

// A slot machine. All of it is data: a new one needs no code.
struct Machine {
  int Rows = 0;
  int Wild = 0, Scatter = 0, Bonus = 0;      // symbols; 0 if there is no such
  std::vector<std::vector<int>> Reels;       // their strips, which go round
  std::vector<std::vector<int>> Lines;       // the row on each reel, from 0
  std::map<int, std::vector<int>> LinePays;  // by symbol, for 1, 2, 3 … alike
  std::vector<int> FreeSpins;                // for 1, 2, 3 … scatters anywhere
  int BonusFrom = 0;                         // so many bonus symbols anywhere turn the wheel,
  std::vector<int> Wheel;                    // whose slices pay so many times the whole stake

  Outcome Spin(Chance& chance) const;
  // With each reel stopped at this cell of its strip, slice -1 leaving out the wheel.
  Outcome At(const std::vector<int>& stops, int slice) const;
  // The share of all stakes that comes back in the long run, calculated.
  double PaysBack() const;
};

}  // namespace rules::slots
