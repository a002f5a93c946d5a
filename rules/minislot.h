#pragma once
#include <array>
#include <cstdint>

#include "rules/chance.h"

// Three reels with seven figures, all equally likely.
namespace rules::minislot {

using Figures = std::array<int, 3>;  // 1 to 7

// What can be staked on a spin.
constexpr std::array<int64_t, 15> Bets = {300,     750,       1'500,     3'000,      7'500,
                                          15'000,  30'000,    75'000,    150'000,    300'000,
                                          600'000, 1'500'000, 3'000'000, 15'000'000, 30'000'000};

// What pays, the most first, in hundredths of the stake: so many of one figure, or of another.
struct Line {
  int Count = 0, Figure = 0, Or = 0, Hundredths = 0;
};
constexpr std::array<Line, 10> PayLines = {{{3, 7, 0, 10'000},
                                            {3, 6, 0, 5'000},
                                            {3, 5, 0, 4'000},
                                            {3, 4, 0, 3'000},
                                            {3, 3, 0, 2'000},
                                            {3, 2, 0, 1'000},
                                            {3, 1, 0, 500},
                                            {2, 7, 0, 200},
                                            {2, 6, 0, 100},
                                            {2, 5, 4, 50}}};

Figures Spin(Chance& chance);
int64_t Pays(const Figures& figures, int64_t bet);

}  // namespace rules::minislot
