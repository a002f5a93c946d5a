#include "rules/chinchon.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <tuple>

namespace rules::chinchon {
namespace {

// The place in a run: the jack follows the seven, unless there are eights and nines.
int Step(const Card& card, Pack pack) { return card.Rank > 7 && pack == Pack::Forty ? card.Rank - 2 : card.Rank; }

bool IsSet(const Cards& cards) {
  if (cards.size() < 3 || cards.size() > 4) return false;
  int rank = 0;
  for (const auto& card : cards) {
    if (card == Wild) continue;
    if (rank && card.Rank != rank) return false;
    rank = card.Rank;
  }
  return true;
}

bool IsRunOf(const Cards& cards, int wild, Pack pack) {
  std::vector<int> steps;
  for (const auto& card : cards) {
    if (card.Suit != cards.front().Suit) return false;
    steps.push_back(Step(card, pack));
  }
  std::sort(steps.begin(), steps.end());
  if (std::adjacent_find(steps.begin(), steps.end()) != steps.end()) return false;
  return steps.back() - steps.front() + 1 - int(steps.size()) <= wild;
}

bool IsRun(const Cards& cards, Pack pack) {
  if (cards.size() < 3) return false;
  if (IsRunOf(cards, 0, pack)) return true;
  Cards others = cards;
  return TakeOut(others, {Wild}) && IsRunOf(others, 1, pack);
}

}  // namespace

const Offer& Offered() {
  static const Offer offer{{{"players", {"1_VS_1", "UP_TO_4"}},
                            {"mode", {"CHINCHON_MODE_CLASSIC", "CHINCHON_MODE_ARCADE", "CHINCHON_MODE_EXPRESS"}},
                            {"points", {"50", "60", "70"}, {"mode", "CHINCHON_MODE_CLASSIC"}}},
                           UsualBets(),
                           UsualRanges()};
  return offer;
}
Mode ModeOf(const Choice& choice) {
  const std::string& name = choice["mode"];
  return name == "CHINCHON_MODE_ARCADE"    ? Mode::Arcade
         : name == "CHINCHON_MODE_EXPRESS" ? Mode::Express
                                           : Mode::Classic;
}
int SeatsOf(const Choice& choice) { return choice["players"] == "1_VS_1" ? 2 : 4; }
int PointsOf(const Choice& choice) { return ModeOf(choice) == Mode::Classic ? std::atoi(choice["points"].c_str()) : 0; }

Cards Deck() { return DeckOf(Ranks(1, 12, {8, 9})); }

bool IsMeld(const Cards& cards, Pack pack) { return IsSet(cards) || IsRun(cards, pack); }
bool Fits(const Card& card, Cards meld, Pack pack) {
  meld.push_back(card);
  return IsMeld(meld, pack);
}
bool IsChinchon(const Cards& hand, Pack pack) { return hand.size() == HandSize && IsRunOf(hand, 0, pack); }

Cards Laid(Cards meld, Pack pack) {
  std::sort(meld.begin(), meld.end());
  if (IsRunOf(meld, 0, pack) || !TakeOut(meld, {Wild})) return meld;
  if (meld.front().Rank == meld.back().Rank) {
    meld.push_back(Wild);
    return meld;
  }
  auto gap = meld.begin() + 1;
  while (gap != meld.end() && Step(*gap, pack) == Step(*(gap - 1), pack) + 1) ++gap;
  if (gap == meld.end() && meld.back().Rank == 12) gap = meld.begin();  // nothing follows the king
  meld.insert(gap, Wild);
  return meld;
}

std::vector<Cards> BestSplit(const Cards& hand, First first, Pack pack) {
  const unsigned all = 1u << hand.size();
  std::vector<int> worth(all, 0);       // of what can be melded among these cards, and a little for what goes first
  std::vector<unsigned> taken(all, 0);  // the meld that holds the lowest of them
  std::vector<int> melds(all, 0);
  const auto cardsOf = [&](unsigned some) {
    Cards cards;
    for (size_t i = 0; i < hand.size(); ++i)
      if (some >> i & 1) cards.push_back(hand[i]);
    return cards;
  };
  for (unsigned some = 0; some < all; ++some)
    if (const Cards cards = cardsOf(some); IsMeld(cards, pack))
      melds[some] = Worth(cards) * 4 + (IsSet(cards) == (first == First::Sets));
  for (unsigned some = 1; some < all; ++some) {
    const unsigned lowest = some & (~some + 1);
    worth[some] = worth[some ^ lowest];
    for (unsigned part = some; part; part = (part - 1) & some)
      if (part & lowest && melds[part] && melds[part] + worth[some ^ part] > worth[some]) {
        worth[some] = melds[part] + worth[some ^ part];
        taken[some] = part;
      }
  }
  std::vector<Cards> split;
  for (unsigned rest = all - 1; rest;) {
    if (taken[rest]) split.push_back(cardsOf(taken[rest]));
    rest ^= taken[rest] ? taken[rest] : rest & (~rest + 1);
  }
  return split;
}

Cards Loose(const Cards& hand, Pack pack) {
  Cards loose = hand;
  for (const auto& meld : BestSplit(hand, First::Runs, pack)) TakeOut(loose, meld);
  return loose;
}

Arranged Arrange(Cards hand, bool isBySuit, Pack pack) {
  const auto isStrange = [](const Card& card) {
    return card.Rank < 1 || card.Rank > 12 || card.Suit < 1 || card.Suit > 4;
  };
  std::ranges::sort(hand, {}, [&](const Card& card) {
    return isBySuit ? std::tuple(isStrange(card), card.Suit, card.Rank)
                    : std::tuple(isStrange(card), card.Rank, card.Suit);
  });
  const auto strange = std::ranges::find_if(hand, isStrange);
  const First first = isBySuit ? First::Runs : First::Sets;
  Arranged arranged{BestSplit({hand.begin(), strange}, first, pack), std::move(hand)};
  for (Cards& meld : arranged.Melds) {
    TakeOut(arranged.Rest, meld);
    meld = Laid(meld, pack);
  }
  std::ranges::stable_partition(arranged.Melds,
                                [&](const Cards& meld) { return IsSet(meld) == (first == First::Sets); });
  if (TakeOut(arranged.Rest, {Wild})) arranged.Rest.push_back(Wild);
  return arranged;
}

bool MayCloseWith(const Card& card, Cards hand, Pack pack) {
  if (hand.size() != HandSize + 1 || !TakeOut(hand, {card})) return false;
  const Cards loose = Loose(hand, pack);
  return loose.size() <= 1 && Worth(loose) <= MostToClose;
}

Card BestToClose(const Cards& hand, Pack pack) {
  Card best;
  int least = 0;
  for (const Card& card : hand) {
    if (!MayCloseWith(card, hand, pack)) continue;
    Cards kept = hand;
    TakeOut(kept, {card});
    const int left = IsChinchon(kept, pack) ? -1 : Worth(Loose(kept, pack));
    if (!best || left < least) {
      best = card;
      least = left;
    }
  }
  return best;
}

int Worth(const Card& card) { return card == Wild ? 25 : std::min(card.Rank, 10); }
int Worth(const Cards& cards) {
  return std::accumulate(cards.begin(), cards.end(), 0, [](int sum, const Card& card) { return sum + Worth(card); });
}

}  // namespace rules::chinchon
