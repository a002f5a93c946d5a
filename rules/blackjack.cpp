#include "rules/blackjack.h"

#include <algorithm>
#include <numeric>

namespace rules::blackjack {

int Total(const std::vector<Card>& cards) {
  int total = 0;
  bool hasAce = false;
  for (const auto& card : cards) {
    total += std::min(card.Rank, 10);
    hasAce |= card.Rank == 1;
  }
  return hasAce && total <= 11 ? total + 10 : total;
}

Card Hand::Next() {
  const int card = m_shoe.back();
  m_shoe.pop_back();
  return {card % 13 + 1, card / 13 % 4};
}

Hand::Hand(uint64_t seed, const std::string& moves) : m_shoe(6 * 52) {
  std::iota(m_shoe.begin(), m_shoe.end(), 0);
  Chance(seed).Shuffle(m_shoe);
  Mine = {Next(), Next()};
  House = {Next(), Next()};
  const bool isMine = Total(Mine) == 21, isHouses = Total(House) == 21;
  IsOver = isMine || isHouses;
  if (IsOver) PaysHalves = isMine && isHouses ? 2 : isMine ? 5 : 0;
  for (const char move : moves) {
    if (IsOver) return;
    if (move == 'H') Mine.push_back(Next());
    if (Total(Mine) < 21 && move == 'H') continue;
    IsOver = true;
    if (Total(Mine) > 21) return;
    while (Total(House) < 17) House.push_back(Next());
    PaysHalves = Total(House) > 21 || Total(House) < Total(Mine) ? 4 : Total(House) == Total(Mine) ? 2 : 0;
  }
}

}  // namespace rules::blackjack
