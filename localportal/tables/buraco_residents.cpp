// How residents play buraco.
#include <algorithm>
#include <limits>

#include "localportal/tables/buraco.h"

namespace localportal::buraco {

using namespace rules::buraco;
using rules::Card, rules::Cards;

namespace {

Board BoardOf(const wire::Team& team, Mode mode) {
  Board board;
  board.Plays = mode;
  for (const auto& [id, meld] : team.combinations())
    board.Melds.push_back({id, ReadAll(meld.cards()), meld.kind() != wire::Combination::KIND_REPEAT, meld.dirty()});
  return board;
}
bool HasPlaceFor(const Card& card, const Board& board) {
  for (int onto = 0; onto < int(board.Melds.size()); ++onto)
    if (board.Lay({card}, onto, HandSize)) return true;
  return false;
}
// All that a side has had in this round, but for its dead hand.
int CardsOf(const wire::Team& team) {
  int cards = team.stock_consumed() ? -HandSize : 0;
  for (const auto& [_, hand] : team.hands()) cards += hand.cards_size();
  for (const auto& [_, meld] : team.combinations()) cards += meld.cards_size();
  return cards;
}

// Each turn brings one card and costs one: only the pile makes a side richer. So nobody leaves two cards to rivals, and
// whoever has had fewer takes a single one, too. Whoever is far ahead waits until it is worth the trouble, the bold
// ones less long.
bool WantsPile(const wire::Round& round, int side, const Cards& hand, Mode mode, Mind& mind) {
  constexpr int Far = 6;
  const int pile = round.pot_size();
  if (pile == 0) return false;
  // Or two stubborn players would pass one card to and fro for ever.
  if (pile == 1 && mind.Below(2) == 0) return false;
  const Card top = Read(round.pot_last_card());
  const Board ours = BoardOf(round.teams(side), mode);
  const int lead = CardsOf(round.teams(side)) - CardsOf(round.teams(1 - side));
  if (lead < Far && HasPlaceFor(top, ours) && !mind.Errs()) return true;
  if (IsClosed(mode) && !Fits(top, hand, ours)) return false;
  return pile > (lead < 0 ? 0 : 1) + (2 - mind.Bold) * std::max(0, lead - Far);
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
// What it would cost to throw this card: what it could become here, and what the others would make of it and the pile.
int UseOf(const Card& card, const Cards& hand, const Board& theirs, int pile) {
  if (IsWild(card)) return 100;
  int use = card.Rank == Ace ? -1 : 0;
  for (const auto& other : hand) {
    if (other.Suit == card.Suit && other.Rank != card.Rank && std::abs(other.Rank - card.Rank) <= 2) use += 3;
    if (HasSets(theirs.Plays) && other.Rank == card.Rank) use += 2;
  }
  return HasPlaceFor(card, theirs) ? use + 7 + std::min(pile, 20) : use;
}

}  // namespace

Any NextCall(const wire::Match& seen, Mode mode, int seat, Mind& mind) {
  const int side = rules::buraco::SideOf(seat, seen.team_one_size() + seen.team_two_size());
  const std::string& me = side == 0 ? seen.team_one(seat) : seen.team_two(seat - seen.team_one_size());
  if (seen.turn() != me) return Packed(wire::ReadyForNextRoundRequest());
  const auto& team = seen.round().teams(side);
  const Cards hand = ReadAll(team.hands().at(me).cards());
  if (!team.has_drawn()) {
    wire::DrawRequest draw;
    draw.set_pot(WantsPile(seen.round(), side, hand, mode, mind));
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
  Board theirs = BoardOf(seen.round().teams(1 - side), mode);
  if (mind.Errs()) theirs.Melds.clear();  // doesn't look at what they could use
  Card thrown;
  int least = std::numeric_limits<int>::max();
  for (const auto& card : hand)
    if (const int use = UseOf(card, hand, theirs, seen.round().pot_size()) * 4 + mind.Below(4); use < least) {
      least = use;
      thrown = card;
    }
  wire::DiscardRequest discard;
  Write(thrown, discard.mutable_card());
  return Packed(discard);
}

}  // namespace localportal::buraco
