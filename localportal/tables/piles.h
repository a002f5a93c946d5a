#pragma once
#include <algorithm>

#include "rules/cards_told.h"
#include "rules/chance.h"

// Piles of cards, whose last card is on top.
namespace localportal {

inline rules::Card TakeTop(rules::Cards& pile) {
  const rules::Card card = pile.back();
  pile.pop_back();
  return card;
}

// All that was thrown but the last card is drawn from once more.
inline void Refill(rules::Cards& deck, rules::Cards& thrown, rules::Chance& chance) {
  const rules::Card top = TakeTop(thrown);
  deck.swap(thrown);
  thrown = {top};
  chance.Shuffle(deck);
}

// For the proof of secrets: those that not everybody has seen.
template <class Message>
void AddHidden(const rules::Cards& cards, const rules::Cards& seen, std::vector<Message>& hidden) {
  for (const auto& card : cards)
    if (!std::ranges::count(seen, card)) rules::Put(card, &hidden.emplace_back());
}

}  // namespace localportal
