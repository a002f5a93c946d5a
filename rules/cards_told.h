#pragma once
#include "rules/cards.h"

// Cards in messages that tell rank and suit by their numbers, as most games' do.
namespace rules {

template <class Message>
Card CardFrom(const Message& told) {
  return {int(told.rank()), int(told.suit())};
}
template <class List>
Cards CardsFrom(const List& list) {
  Cards cards;
  for (const auto& told : list) cards.push_back(CardFrom(told));
  return cards;
}
template <class Message>
void Put(const Card& card, Message* into) {
  into->set_rank(decltype(into->rank())(card.Rank));
  into->set_suit(decltype(into->suit())(card.Suit));
}
template <class List>
void Put(const Cards& cards, List* into) {
  for (const auto& card : cards) Put(card, into->Add());
}

}  // namespace rules
