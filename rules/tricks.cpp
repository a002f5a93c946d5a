#include "rules/tricks.h"

#include <algorithm>

namespace rules::tricks {
namespace {

template <class Test>
Cards Those(const Cards& cards, Test test) {
  Cards found;
  std::copy_if(cards.begin(), cards.end(), std::back_inserter(found), test);
  return found;
}

}  // namespace

int Ranking::StrengthOf(const Card& card) const {
  const auto& ranks = IsTrump(card) ? Trumps : Plain;
  return int(std::find(ranks.begin(), ranks.end(), card.Rank) - ranks.begin());
}

bool Ranking::Beats(const Card& card, const Card& best) const {
  if (card.Suit == best.Suit) return StrengthOf(card) > StrengthOf(best);
  return IsTrump(card);
}

size_t Ranking::BestOf(const Cards& trick) const {
  size_t best = 0;
  for (size_t i = 1; i < trick.size(); ++i)
    if (Beats(trick[i], trick[best])) best = i;
  return best;
}

Cards Playable(const Cards& hand, const Cards& trick, const Ranking& ranking, const Duties& duties, bool isSpared) {
  if (trick.empty()) return hand;
  const Card& best = trick[ranking.BestOf(trick)];
  const auto beats = [&](const Card& card) { return ranking.Beats(card, best); };
  const auto orElse = [](Cards wanted, const Cards& others) { return wanted.empty() ? others : wanted; };

  const int led = trick.front().Suit;
  const Cards follows = Those(hand, [led](const Card& card) { return card.Suit == led; });
  if (!follows.empty()) return duties.Rises || led == ranking.Trump ? orElse(Those(follows, beats), follows) : follows;
  const Cards trumps = Those(hand, [&](const Card& card) { return ranking.IsTrump(card); });
  if (isSpared || trumps.empty()) return hand;
  return orElse(Those(trumps, beats), duties.TrumpsBelow ? trumps : hand);
}

std::vector<int> Order(int seats, bool inPairs) {
  if (inPairs) return {0, 2, 1, 3};
  std::vector<int> order;
  for (int seat = 0; seat < seats; ++seat) order.push_back(seat);
  return order;
}

int After(int seat, const std::vector<int>& order) {
  const auto found = std::find(order.begin(), order.end(), seat);
  return found == order.end() || found + 1 == order.end() ? order.front() : found[1];
}

void Sort(Cards& hand, const Ranking& ranking, const std::vector<int>& suits) {
  const auto place = [&](const Card& card) {
    return std::pair(std::find(suits.begin(), suits.end(), card.Suit), -ranking.StrengthOf(card));
  };
  std::sort(hand.begin(), hand.end(), [&](const Card& one, const Card& other) { return place(one) < place(other); });
}

}  // namespace rules::tricks
