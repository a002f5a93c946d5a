#pragma once
#include <compare>
#include <vector>

namespace rules {

// A card of any deck. Which numbers stand for which suits and ranks is the game's; rank 0 is no card, or one face down.
struct Card {
  int Rank = 0, Suit = 0;
  auto operator<=>(const Card&) const = default;
  explicit operator bool() const { return Rank != 0; }
};

using Cards = std::vector<Card>;

// Each of these ranks in suits 1 to `suits`, unshuffled: DeckOf({2, 3, …, 14}).
Cards DeckOf(const std::vector<int>& ranks, int suits = 4);
// A Spanish deck names no eights and nines: DeckOf(Ranks(1, 12, {8, 9})).
std::vector<int> Ranks(int first, int last, const std::vector<int>& without = {});

// Takes these cards out, each once; false, and all stay, if one is missing.
bool TakeOut(Cards& from, const Cards& cards);

}  // namespace rules
