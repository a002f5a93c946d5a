#pragma once
#include "localportal/tables/game.h"
#include "quillongames/api/game/poker/poker.pb.h"
#include "rules/poker.h"

namespace localportal::poker {

namespace wire = quillongames::api::game::poker;

inline wire::Card ToWire(const rules::Card& card) {
  wire::Card sent;
  sent.set_rank(wire::CardRank(card.Rank));
  sent.set_suit(wire::CardSuit(card.Suit));
  return sent;
}
template <class List>
rules::Cards FromWire(const List& list) {
  rules::Cards cards;
  for (const auto& card : list) cards.push_back({int(card.rank()), int(card.suit())});
  return cards;
}
template <class List>
void Fill(List* list, const rules::Cards& cards) {
  for (const auto& card : cards) *list->Add() = ToWire(card);
}

// What a resident does next, who sees no more than any player on that seat. Nothing if they are not asked.
Any NextCall(const wire::MatchSnapshot& seen, int seat, Mind& mind);

}  // namespace localportal::poker
