// How residents play belote.
#include <algorithm>

#include "localportal/tables/belote.h"
#include "rules/cards_told.h"

namespace localportal::belote {

using namespace rules::belote;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

namespace {

// What somebody knows who has watched the cards.
struct View {
  explicit View(const wire::MatchView& seen, int seat) : Trump(seen.dealer().trump_suit()) {
    const auto order = rules::tricks::Order(seen.players_size(), seen.players_size() == 4);
    for (int i = 0; i < seen.players_size(); ++i)
      if (order[size_t(i)] == seat) Me = i;
    Hand = CardsFrom(seen.players(Me).hand());
    Unseen = Deck();
    rules::TakeOut(Unseen, Hand);
    const auto note = [&](const wire::MatchView::Round::Trick& trick) {
      for (const auto& play : trick.player_tricks()) rules::TakeOut(Unseen, {CardFrom(play.card())});
    };
    for (const auto& trick : seen.round().trick_history()) note(trick);
    note(seen.round().current_trick());
    for (const auto& play : seen.round().current_trick().player_tricks()) Trick.push_back(CardFrom(play.card()));
    HasPartner = seen.players_size() == 4;
    IsLast = int(Trick.size()) == seen.players_size() - 1;
  }
  bool IsSafe(const Card& card) const {  // nothing that is still out can beat it
    const auto ranking = With(Trump);
    return std::ranges::none_of(Unseen, [&](const Card& other) {
      return other.Suit == card.Suit && ranking.StrengthOf(other) > ranking.StrengthOf(card);
    });
  }

  int Me = 0, Trump = 0;
  Cards Hand, Unseen, Trick;
  bool HasPartner = false, IsLast = false;
};

// How well a hand would do with this suit: jack or nine, two more trumps and an ace beside are enough.
double Promise(const Cards& hand, int trump) {
  double promise = 0;
  for (const auto& card : hand) {
    if (card.Suit == trump)
      promise += card.Rank == Jack ? 3 : card.Rank == 9 ? 2.5 : 1;
    else if (card.Rank == Ace)
      promise += 1;
  }
  const bool leads = std::ranges::any_of(
      hand, [&](const Card& card) { return card.Suit == trump && (card.Rank == Jack || card.Rank == 9); });
  return leads ? promise : promise / 2;
}

Any ChooseTrump(const wire::MatchView& seen, const View& view, Mind& mind) {
  const Card proposed = CardFrom(seen.dealer().trump());
  // For who lets the time run out only a hand that can hardly fail.
  const double enough = mind.StandsIn ? 7.5 : 5.6 - 1.2 * mind.Bold - (mind.Errs() ? 0.8 : 0);
  if (seen.dealer().trump_election().round() < 2) {
    Cards hand = view.Hand;
    hand.push_back(proposed);
    return Promise(hand, proposed.Suit) >= enough ? Packed(wire::AcceptTrumpRequest())
                                                  : Packed(wire::DeclineTrumpRequest());
  }
  int best = 0;
  for (int suit = 1; suit <= 4; ++suit)
    if (suit != proposed.Suit && (!best || Promise(view.Hand, suit) > Promise(view.Hand, best))) best = suit;
  if (Promise(view.Hand, best) < enough - 1) return Packed(wire::DeclineTrumpRequest());
  wire::DecideTrumpBySuitRequest request;
  request.set_trump_suit(wire::CardSuit(best));
  return Packed(request);
}

// Leads what must win, gives a partner who holds the trick the dearest, and else takes it cheaply or throws the least.
Card ChooseCard(const View& view, Cards playable, Mind& mind) {
  const auto ranking = With(view.Trump);
  const auto worth = [&](const Card& card) {
    return Worth(card, view.Trump) + (ranking.IsTrump(card) ? 12 : 0) + 0.1 * ranking.StrengthOf(card);
  };
  std::ranges::sort(playable, {}, worth);
  if (mind.Errs()) return playable.front();
  if (view.Trick.empty()) {
    const bool drawsTrumps = std::ranges::count(view.Unseen, view.Trump, &Card::Suit) > 0;
    const auto safe = std::find_if(playable.rbegin(), playable.rend(), [&](const Card& card) {
      return view.IsSafe(card) && (drawsTrumps || !ranking.IsTrump(card));
    });
    return safe == playable.rend() ? playable.front() : *safe;
  }
  const size_t best = ranking.BestOf(view.Trick);
  const Card& holds = view.Trick[best];
  const bool partnerHolds = view.HasPartner && view.Trick.size() - best == 2;
  if (partnerHolds && (view.IsLast || view.IsSafe(holds))) {
    const auto gift = std::find_if(playable.rbegin(), playable.rend(), [&](const Card& card) {
      return !ranking.IsTrump(card) && (card.Rank != Ace || view.IsLast);
    });
    return gift == playable.rend() ? playable.front() : *gift;
  }
  for (const auto& card : playable)
    if (ranking.Beats(card, holds) && (view.IsLast || view.IsSafe(card))) return card;
  return playable.front();
}

}  // namespace

Any NextCall(const wire::MatchView& seen, int seat, Mind& mind) {
  const View view(seen, seat);
  if (seen.turn() != seen.players(view.Me).id()) return Packed(wire::ReadyForNextRoundRequest());
  if (!view.Trump) return ChooseTrump(seen, view, mind);
  wire::PlayRequest request;
  Put(ChooseCard(view, CardsFrom(seen.playable_cards().at(seen.turn()).cards()), mind), request.mutable_card());
  return Packed(request);
}

}  // namespace localportal::belote
