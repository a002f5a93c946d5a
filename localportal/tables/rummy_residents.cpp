// How residents play rummy.
#include <algorithm>
#include <limits>

#include "localportal/tables/rummy.h"
#include "rules/cards_told.h"

namespace localportal::rummy {

using namespace rules::rummy;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

namespace {

bool Fits(const Card& card, const wire::Combination& meld) {
  Cards cards = CardsFrom(meld.cards());
  cards.push_back(card);
  return IsMeld(cards);
}
Any Draws(const wire::Match& seen, Cards hand, Mind& mind) {
  if (seen.round().discard_pile_size() > 0 && !mind.Errs()) {
    const Card top = CardFrom(seen.round().discard_pile(0));
    hand.push_back(top);
    for (const auto& meld : BestSplit(hand))
      if (std::ranges::count(meld, top)) return Packed(wire::DrawFromPileRequest());
    for (const auto& meld : seen.round().board())
      if (Fits(top, meld)) return Packed(wire::DrawFromPileRequest());
  }
  return Packed(wire::DrawFromDeckRequest());
}
// The dearest card that has no neighbour.
wire::DiscardRequest Throws(const Cards& hand, const Card& fromPile, Mind& mind) {
  Card dearest = hand.front();
  int most = std::numeric_limits<int>::min();
  for (const auto& card : hand) {
    if (card == fromPile && hand.size() > 1) continue;
    int value = Worth(card) * 2 + mind.Below(3);
    for (const auto& other : hand) {
      const bool isPair = other.Rank == card.Rank && other.Suit != card.Suit;
      const bool isNear = other.Suit == card.Suit && other != card && std::abs(other.Rank - card.Rank) < 3;
      if (isPair || isNear) value -= 8;
    }
    if (value <= most) continue;
    most = value;
    dearest = card;
  }
  wire::DiscardRequest request;
  Put(dearest, request.mutable_card());
  return request;
}

}  // namespace

Any NextCall(const wire::Match& seen, const Card& fromPile, int seat, Mind& mind) {
  const auto& me = seen.positions().at(uint32_t(seat));
  if (seen.round().ended()) {
    const auto isIn = [&](const auto& list) { return std::ranges::count(list, me) > 0; };
    if (isIn(seen.no_returners()) && !isIn(seen.returners()) && mind.Bold > 0.5 && mind.Below(3) == 0)
      return Packed(wire::ReturnRequest());
    return Packed(wire::ReadyForNextRoundRequest());
  }
  const Cards hand = CardsFrom(seen.round().players().at(me).hand());
  const int away = DeckSize - seen.round().deck_size() - seen.round().discard_pile_size();
  if (away % HandSize == 0) return Draws(seen, hand, mind);

  wire::PlayRequest play;
  const auto melds = BestSplit(hand);
  if (!melds.empty() && !mind.Errs()) {
    Put(melds.front(), play.mutable_play()->mutable_cards());
    return Packed(play);
  }
  for (const auto& card : hand)
    for (const auto& meld : seen.round().board())
      if (Fits(card, meld) && !mind.Errs()) {
        play.mutable_play()->set_combination_id(meld.id());
        Put(Cards{card}, play.mutable_play()->mutable_cards());
        return Packed(play);
      }
  return Packed(Throws(hand, fromPile, mind));
}

}  // namespace localportal::rummy
