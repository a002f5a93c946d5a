// How residents play chinchón.
#include <algorithm>
#include <limits>

#include "localportal/tables/chinchon.h"
#include "rules/cards_told.h"

namespace localportal::chinchon {

using namespace rules::chinchon;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

namespace {

// Takes what lies open if it belongs to a meld.
Any Draws(const wire::Match& seen, Cards hand, Mind& mind) {
  if (seen.board().discarded_cards() > 0 && !mind.Errs()) {
    const Card top = CardFrom(seen.board().top_discarded_card());
    hand.push_back(top);
    if (std::ranges::count(Loose(hand), top) == 0) return Packed(wire::TakeFromDiscardedRequest());
  }
  return Packed(wire::TakeFromDeckRequest());
}

// The dearest card that has no neighbour.
wire::DiscardRequest Throws(const Cards& hand, Mind& mind) {
  Cards loose = Loose(hand);
  if (loose.empty()) loose = hand;  // all eight fit: the dearest may go
  Card dearest;
  int most = std::numeric_limits<int>::min();
  for (const auto& card : loose) {
    int value = card == Wild ? -50 : Worth(card) * 2 + mind.Below(3);
    for (const auto& other : hand) {
      const bool isNear = other.Suit == card.Suit && std::abs(other.Rank - card.Rank) < 3;
      if (other != card && (other.Rank == card.Rank || isNear)) value -= 6;
    }
    if (value <= most) continue;
    most = value;
    dearest = card;
  }
  wire::DiscardRequest request;
  Put(dearest, request.mutable_card());
  return request;
}

// What is left over counts for whoever closes, too, and may put them out. Whoever is away closes only if nothing is:
// they lose nothing by that, and if nobody is there, no round would end otherwise.
bool IsGoodWithout(const Card& last, Cards hand, const wire::Match& seen, int seat, const Mind& mind) {
  rules::TakeOut(hand, {last});
  const int left = Worth(Loose(hand));
  if (left == 0 || mind.StandsIn) return left == 0;
  const auto points = seen.points().find(seen.players(seat).id());
  return seen.options().mode() != wire::MODE_CLASSIC || points == seen.points().end() ||
         points->second + left < int(seen.options().points_limit());
}

// A loose card for the melds that lie open after a close.
Any AddsTo(const std::string& owner, const wire::Plays& plays, const Cards& hand) {
  for (const auto& card : Loose(hand))
    for (const auto& play : plays.plays())
      if (Fits(card, CardsFrom(play.cards()))) {
        wire::DiscardCardToOtherPlaysRequest add;
        add.set_to_player_id(owner);
        add.set_play_id(play.id());
        Put(card, add.mutable_card());
        return Packed(add);
      }
  return {};
}

}  // namespace

Any NextCall(const wire::Match& seen, int seat, Mind& mind) {
  const auto& me = seen.players(seat);
  const Cards hand = CardsFrom(me.cards());
  if (!seen.plays_shown().empty()) {
    const auto& [owner, plays] = *seen.plays_shown().begin();
    return owner == me.id() ? Any() : AddsTo(owner, plays, hand);
  }
  if (seen.playing() != me.id()) {
    if (me.state() == wire::PLAYER_STATE_WAITING_TO_RETURN && !mind.StandsIn && mind.Bold > 0.5 && mind.Below(3) == 0)
      return Packed(wire::ReturnRequest());
    return Packed(wire::ReadyForNextRoundRequest());
  }
  if (!seen.drawn()) return Draws(seen, hand, mind);
  if (const Card last = BestToClose(hand); last && IsGoodWithout(last, hand, seen, seat, mind)) {
    wire::CloseRoundRequest close;
    Put(last, close.mutable_card());
    return Packed(close);
  }
  return Packed(Throws(hand, mind));
}

}  // namespace localportal::chinchon
