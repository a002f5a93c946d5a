#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "rules/chance.h"

namespace rules::blackjack {

struct Card {
  int Rank = 0, Suit = 0;  // 1 (ace) to 13; 0 to 3
};
int Total(const std::vector<Card>& cards);  // the best one

// A hand against the house: its seed and what the player did are all of it.
struct Hand {
  Hand(uint64_t seed, const std::string& moves);  // 'H'it and 'S'tand
  std::vector<Card> Mine, House;
  bool IsOver = false;
  int PaysHalves = 0;  // of the stake: 0, 2, 4, or 5 for a blackjack

 private:
  Card Next();
  std::vector<int> m_shoe;
};

}  // namespace rules::blackjack
