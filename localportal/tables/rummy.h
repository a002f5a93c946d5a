#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/rummy/rummy.pb.h"
#include "rules/rummy.h"

namespace localportal::rummy {

namespace wire = quillongames::api::game::rummy;

inline wire::Card ToWire(const rules::Card& card) {
  wire::Card sent;
  sent.set_rank(wire::CardRank(card.Rank));
  sent.set_suit(wire::CardSuit(card.Suit));
  return sent;
}
inline rules::Card FromWire(const wire::Card& card) { return {int(card.rank()), int(card.suit())}; }

template <class List>
rules::Cards FromWire(const List& list) {
  rules::Cards cards;
  for (const auto& card : list) cards.push_back(FromWire(card));
  return cards;
}
template <class Range, class List>
void Fill(List* list, const Range& cards) {
  list->Clear();
  for (const auto& card : cards) *list->Add() = ToWire(card);
}

// What a resident does next, who sees no more than any player on that seat.
Any NextCall(const wire::Match& seen, int seat, Mind& mind);

}  // namespace localportal::rummy
