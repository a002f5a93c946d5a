// How residents play buraco.
#include <algorithm>
#include <limits>

#include "localportal/tables/buraco.h"

namespace localportal::buraco {

using namespace rules::buraco;
using rules::Card, rules::Cards;

namespace {

Meld FromWire(const wire::Combination& sent) {
  return {sent.id(), ReadAll(sent.cards()), sent.kind() != wire::Combination::KIND_REPEAT, sent.dirty()};
}

// Runs count in every mode.
bool IsWelcome(const Card& top, const Cards& hand, const wire::Team& team) {
  Board board;
  for (const auto& [_, meld] : team.combinations()) board.Melds.push_back(FromWire(meld));
  Cards with = hand;
  with.push_back(top);
  return std::ranges::any_of(LayingsOf(with, board), [&](const Laying& one) {
    return !one.Makes.IsDirty && std::ranges::count(one.Takes, top) > 0;
  });
}
// Whoever is away keeps their wild cards: only they know what those are for.
int ValueOf(const wire::Play& play, const Cards& hand, bool standsIn) {
  const auto& made = play.combination();
  const bool hasWild = std::ranges::any_of(ReadAll(play.play()), IsWild);
  if (standsIn && hasWild) return 0;
  const int laid = play.play_size(), before = made.cards_size() - laid;
  int value = 10 * laid + (before > 0 ? 40 : 0) + (made.cards_size() >= BasketSize && before < BasketSize ? 50 : 0);
  if (made.dirty() && hasWild) {
    if (before >= 4) return 0;  // it may become a clean basket, or is one
    if (made.cards_size() < BasketSize && hand.size() > 7) return 0;
    value -= 8;
  }
  return value;
}
int UseOf(const Card& card, const Cards& hand) {
  if (IsWild(card)) return 100;
  int use = card.Rank == Ace ? -1 : 0;
  for (const auto& other : hand)
    if (other.Suit == card.Suit && other.Rank != card.Rank && std::abs(other.Rank - card.Rank) <= 2) use += 3;
  return use;
}

}  // namespace

Any NextCall(const wire::Match& seen, int seat, Mind& mind) {
  const int side = rules::buraco::SideOf(seat, seen.team_one_size() + seen.team_two_size());
  const std::string& me = side == 0 ? seen.team_one(seat) : seen.team_two(seat - seen.team_one_size());
  if (seen.turn() != me) return Packed(wire::ReadyForNextRoundRequest());
  const auto& team = seen.round().teams(side);
  const Cards hand = ReadAll(team.hands().at(me).cards());
  if (!team.has_drawn()) {
    wire::DrawRequest draw;
    draw.set_pot(seen.round().pot_size() > 0 && !mind.Errs() &&
                 IsWelcome(Read(seen.round().pot_last_card()), hand, team));
    return Packed(draw);
  }
  const wire::Play* best = nullptr;
  int most = 0;
  for (const auto& play : seen.plays())
    if (const int value = ValueOf(play, hand, mind.StandsIn); value > most) {
      most = value;
      best = &play;
    }
  if (best) {
    wire::PlayRequest lay;
    *lay.mutable_cards() = best->play();
    for (const auto& [id, _] : team.combinations())
      if (id == best->combination().id()) lay.set_combination_id(id);
    return Packed(lay);
  }
  Card thrown;
  int least = std::numeric_limits<int>::max();
  for (const auto& card : hand)
    if (const int use = UseOf(card, hand) * 4 + mind.Below(4); use < least) {
      least = use;
      thrown = card;
    }
  wire::DiscardRequest discard;
  Write(thrown, discard.mutable_card());
  return Packed(discard);
}

}  // namespace localportal::buraco
