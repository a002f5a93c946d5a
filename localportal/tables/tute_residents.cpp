// How residents play tute.
#include <algorithm>

#include "localportal/tables/tute.h"
#include "rules/cards_told.h"

namespace localportal::tute {

using namespace rules::tute;
using rules::Card, rules::Cards, rules::CardFrom, rules::CardsFrom;

namespace {

bool IsOfSong(const Card& card, const std::vector<int>& songs) {
  return (card.Rank == King || card.Rank == Horse) && std::ranges::count(songs, card.Suit);
}

// Nobody else can hold a better one of its suit.
bool IsBest(const Card& card, const Cards& hand, int trump) {
  const auto ranking = With(trump);
  return std::ranges::none_of(Deck(Mode::Pairs), [&](const Card& other) {
    return other.Suit == card.Suit && ranking.StrengthOf(other) > ranking.StrengthOf(card) &&
           !std::ranges::count(hand, other);
  });
}

// Leads the best of a suit once all cards are dealt, takes what is worth ten as cheaply as possible, throws the least
// otherwise, and keeps king and horse together. A slip is to throw the least all the same.
Card ChooseTuteCard(const Cards& hand, Cards playable, const Cards& trick, int trump, bool hasStock, int partnerAt,
                    Mind& mind) {
  const auto ranking = With(trump);
  const auto songs = SongsIn(hand);
  std::ranges::sort(playable, {}, [&](const Card& card) {
    return Worth(card) + 0.1 * ranking.StrengthOf(card) + (ranking.IsTrump(card) ? 6 : 0) +
           (IsOfSong(card, songs) ? 12 : 0);
  });
  if (mind.Errs()) return playable.front();
  if (trick.empty()) {
    const auto sure = std::find_if(playable.rbegin(), playable.rend(), [&](const Card& card) {
      return !hasStock && !IsOfSong(card, songs) && IsBest(card, hand, trump);
    });
    return sure == playable.rend() ? playable.front() : *sure;
  }
  const size_t best = ranking.BestOf(trick);
  if (int(best) == partnerAt) {
    const auto gift = std::ranges::max_element(
        playable, {}, [&](const Card& card) { return ranking.IsTrump(card) ? -1 : Worth(card); });
    return *gift;
  }
  int worth = 0;
  for (const auto& card : trick) worth += Worth(card);
  for (const auto& card : playable)
    if (ranking.Beats(card, trick[best]) && worth + Worth(card) >= 10) return card;
  return playable.front();
}

}  // namespace

Any NextCall(const wire::Match& seen, int seat, Mind& mind) {
  if (seen.round().ended_at().seconds() > 0) return Packed(wire::ReadyForNextRoundRequest());
  const Cards hand = CardsFrom(seen.players(seat).hand());
  Cards trick;
  int partnerAt = -1;
  for (const auto& play : seen.round().current_trick().player_tricks()) {
    if (seen.mode() == wire::MODE_2_VS_2 && play.player() == seen.players(seat ^ 1).id()) partnerAt = int(trick.size());
    trick.push_back(CardFrom(play.card()));
  }
  const int stock = seen.dealer().deck().cards_size(), trump = seen.dealer().trump_suit();
  const Cards playable = Playable(hand, trick, trump, stock > 0);
  const int full = int(Deck(Mode::OneVsOne).size()) - 2 * HandSize(Mode::OneVsOne) - 1;
  const Card change = ChangeFor(CardFrom(seen.dealer().trump()));
  if (trick.empty() && stock > 0 && stock < full && std::ranges::count(hand, change)) {
    wire::ChangeTrumpCardRequest request;
    Put(change, request.mutable_card());
    return Packed(request);
  }
  if (const auto& allowed = seen.round().next_trick_allowed_announcements(); !allowed.empty()) {
    wire::DeclareAnnouncementRequest request;
    *request.mutable_announcement() =
        *std::ranges::max_element(allowed, {}, [](const auto& one) { return int(one.kind()); });
    return Packed(request);
  }
  wire::PlayRequest play;
  Put(ChooseTuteCard(hand, playable, trick, trump, stock > 0, partnerAt, mind), play.mutable_card());
  return Packed(play);
}

}  // namespace localportal::tute
