#include "rules/cards.h"

#include <algorithm>

namespace rules {

Cards DeckOf(const std::vector<int>& ranks, int suits) {
  Cards deck;
  for (int suit = 1; suit <= suits; ++suit)
    for (const int rank : ranks) deck.push_back({rank, suit});
  return deck;
}

std::vector<int> Ranks(int first, int last, const std::vector<int>& without) {
  std::vector<int> ranks;
  for (int rank = first; rank <= last; ++rank)
    if (std::find(without.begin(), without.end(), rank) == without.end()) ranks.push_back(rank);
  return ranks;
}

bool TakeOut(Cards& from, const Cards& cards) {
  Cards rest = from;
  for (const auto& card : cards) {
    const auto found = std::find(rest.begin(), rest.end(), card);
    if (found == rest.end()) return false;
    rest.erase(found);
  }
  from = std::move(rest);
  return true;
}

}  // namespace rules
