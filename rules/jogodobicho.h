#pragma once
#include <array>
#include <optional>
#include <vector>

#include "rules/offer.h"

// Jogo do bicho: five numbers of four digits are drawn. Their last two digits name one of 25 animals: four numbers
// belong to each, 01 to 04 to the first, 97 to 00 to the last.
namespace rules::jogodobicho {

constexpr int Animals = 25, Places = 5;
int AnimalOf(int number);
// The four endings that belong to it, as they are said: 97, 98, 99, 0.
std::array<int, 4> EndingsOf(int animal);

// One to five animals, whose order counts, or the last digits of a number.
struct Bet {
  std::vector<int> Animals;
  int Digits = 0, Number = 0;  // 2 to 4, if it is on a number
  bool operator==(const Bet&) const = default;
};
bool IsBet(const Bet& bet);

// The numbers by their place; the first pays most. What has not been drawn yet is missing.
using Draws = std::array<std::optional<int>, Places>;
size_t MissingIn(const Draws& draws);

// What a bet wins, in hundredths of its stake.
int64_t HundredthsOf(const Bet& bet, const Draws& draws);
inline int64_t PrizeOf(const Bet& bet, int64_t stake, const Draws& draws) {
  return stake * HundredthsOf(bet, draws) / 100;
}
// What so many animals win if so many of them are drawn, for the list of prizes.
int64_t HundredthsFor(size_t animals, int hits, bool inOrder);

// The jackpot goes to whoever names the ending of the first place with a number.
bool WinsJackpot(const Bet& bet, const Draws& draws);

// Tables differ in what may be staked. The bet of a choice is the least.
const Offer& Offered();
std::vector<int64_t> StakesOf(const Choice& choice);
// The same in a room, by its name.
uint32_t LeastBetIn(const std::string& room);

}  // namespace rules::jogodobicho
