// How residents play rummy.
#include <algorithm>
#include <limits>
#include <set>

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
// The cards that would make a meld with two of these.
std::set<Card> Wanted(const Cards& hand) {
  std::set<Card> wanted;
  const auto want = [&wanted](int rank, int suit) {
    if (rank >= 1 && rank <= Ace) wanted.insert({rank == 1 ? Ace : rank, suit});
  };
  for (size_t i = 0; i < hand.size(); ++i)
    for (size_t k = 0; k < i; ++k) {
      const Card &one = hand[i], &other = hand[k];
      if (one.Rank == other.Rank)
        for (int suit = 1; suit <= 4; ++suit)
          if (suit != one.Suit && suit != other.Suit) want(one.Rank, suit);
      if (one.Suit != other.Suit) continue;
      for (const int ace : {1, Ace}) {
        const auto rankOf = [ace](const Card& card) { return card.Rank == Ace ? ace : card.Rank; };
        const auto [low, high] = std::minmax({rankOf(one), rankOf(other)});
        if (high - low == 2) want(low + 1, one.Suit);
        if (high - low != 1) continue;
        want(low - 1, one.Suit);
        want(high + 1, one.Suit);
      }
    }
  return wanted;
}

// How many of the cards that nobody has seen yet would help.
int Hopes(const Cards& hand, const std::set<Card>& gone) {
  return int(std::ranges::count_if(Wanted(hand), [&](const Card& card) { return !gone.contains(card); }));
}
Cards Without(Cards hand, const Card& card) {
  rules::TakeOut(hand, {card});
  return hand;
}
std::set<Card> GoneIn(const wire::Match& seen, const Cards& hand) {
  std::set<Card> gone(hand.begin(), hand.end());
  for (const auto& card : seen.round().discard_pile()) gone.insert(CardFrom(card));
  for (const auto& meld : seen.round().board())
    for (const auto& card : meld.cards()) gone.insert(CardFrom(card));
  return gone;
}

Any Draws(const wire::Match& seen, Cards hand, Mind& mind) {
  if (seen.round().discard_pile_size() > 0 && !mind.Errs()) {
    const Card top = CardFrom(seen.round().discard_pile(0));
    const auto gone = GoneIn(seen, hand);
    const int hopes = Hopes(hand, gone);
    const Cards before = hand;
    hand.push_back(top);
    for (const auto& meld : BestSplit(hand))
      if (std::ranges::count(meld, top)) return Packed(wire::DrawFromPileRequest());
    for (const auto& meld : seen.round().board())
      if (Fits(top, meld)) return Packed(wire::DrawFromPileRequest());
    for (const auto& card : before)
      if (before.size() > 2 && Hopes(Without(hand, card), gone) > hopes + 1) return Packed(wire::DrawFromPileRequest());
  }
  return Packed(wire::DrawFromDeckRequest());
}
// The card without which most others would still help, and of those the dearest: a round is won by who is quick. What
// comes from the pile must stay, and a meld that somebody has overlooked does too.
wire::DiscardRequest Throws(const wire::Match& seen, const Cards& hand, const Card& fromPile, Mind& mind) {
  const auto gone = GoneIn(seen, hand);
  const Cards free = hand.size() > 1 ? Without(hand, fromPile) : hand;
  Cards loose = free;
  for (const auto& meld : BestSplit(hand))
    for (const auto& card : meld) rules::TakeOut(loose, {card});
  Card thrown;
  int most = std::numeric_limits<int>::min();
  for (const auto& card : loose.empty() ? free : loose) {
    const int value = 20 * Hopes(Without(hand, card), gone) + Worth(card) + mind.Below(3);
    if (value <= most) continue;
    most = value;
    thrown = card;
  }
  wire::DiscardRequest request;
  Put(thrown, request.mutable_card());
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
  return Packed(Throws(seen, hand, fromPile, mind));
}

}  // namespace localportal::rummy
