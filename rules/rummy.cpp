/*
 * Recognises sets and runs, puts a meld in order, and finds the melds of a hand that are worth
 * most together. BestSplit lists every possible meld with MeldsIn and hands the list to Split,
 * which searches the combinations that share no card. Ranks hold the ace as the highest card;
 * where it may also stand below the two, the code handles that separately.
 */
#include "rules/rummy.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

namespace rules::rummy {
namespace {

bool AreOfOneSuit(const Cards& cards) {
  return std::all_of(cards.begin(), cards.end(), [&](const Card& card) { return card.Suit == cards.front().Suit; });
}

Cards WithAceLow(Cards run) {
  for (auto& card : run)
    if (card.Rank == Ace) card.Rank = 1;
  return run;
}

bool FollowOneAnother(Cards cards) {
  std::sort(cards.begin(), cards.end());
  // Two cards of equal rank fail here as well, so a run cannot hold a card twice.
  for (size_t i = 1; i < cards.size(); ++i)
    if (cards[i].Rank != cards[i - 1].Rank + 1) return false;
  return true;
}

bool Share(const Cards& one, const Cards& other) {
  return std::any_of(one.begin(), one.end(),
                     [&](const Card& card) { return std::find(other.begin(), other.end(), card) != other.end(); });
}

// Tries each meld from `next` on, with and without it.
void Split(const std::vector<Cards>& melds, size_t next, std::vector<Cards>& taken, int worth, int& best,
           std::vector<Cards>& bestTaken) {
  // Checked on entry, so any combination counts, not only those that can take no further meld. Of
  // equally good ones the first stays.
  if (worth > best) {
    best = worth;
    bestTaken = taken;
  }
  for (size_t i = next; i < melds.size(); ++i) {
    // A card may serve in one meld only; otherwise its worth would be counted twice.
    if (std::any_of(taken.begin(), taken.end(), [&](const Cards& meld) { return Share(meld, melds[i]); })) continue;
    taken.push_back(melds[i]);
    // Going on from i + 1 tries each combination once and not in every order.
    Split(melds, i + 1, taken, worth + Worth(melds[i]), best, bestTaken);
    // Takes the meld back, so that the next round starts from the same combination.
    taken.pop_back();
  }
}

}  // namespace

const Offer& Offered() {
  static const Offer offer{
      {{"players", {"1_VS_1", "1_VS_1_VS_1_VS_1"}}, {"points", {"EXPRESS", "50", "100", "150", "200"}}},
      UsualBets(),
      UsualRanges()};
  return offer;
}
int SeatsOf(const Choice& choice) { return choice["players"] == "1_VS_1" ? 2 : 4; }
// "EXPRESS" does not begin with a digit and gives 0.
int PointsOf(const Choice& choice) { return std::atoi(choice["points"].c_str()); }

bool IsSet(const Cards& cards) {
  if (cards.size() < 3 || cards.size() > 4) return false;
  for (size_t i = 0; i < cards.size(); ++i) {
    if (cards[i].Rank != cards[0].Rank) return false;
    for (size_t k = 0; k < i; ++k)
      if (cards[i].Suit == cards[k].Suit) return false;
  }
  return true;
}

bool IsRun(const Cards& cards) {
  // The ace is tried high and then low, for all cards at once. Q K A passes the first test and A 2
  // 3 the second; K A 2 fails both, as a run does not go round the corner.
  return cards.size() >= 3 && AreOfOneSuit(cards) && (FollowOneAnother(cards) || FollowOneAnother(WithAceLow(cards)));
}

Cards Laid(Cards meld) {
  std::sort(meld.begin(), meld.end());
  // Sorting puts the ace last, so A 2 3 arrives as 2 3 A and the ace is brought to the front.
  if (meld.size() > 1 && meld.front().Rank == 2 && meld.back().Rank == Ace)
    std::rotate(meld.begin(), meld.end() - 1, meld.end());
  return meld;
}

std::vector<Cards> MeldsIn(const Cards& hand) {
  std::vector<Cards> melds;
  for (int rank = 2; rank <= Ace; ++rank) {
    Cards same;
    for (int suit = 1; suit <= 4; ++suit)
      if (const Card card{rank, suit}; std::find(hand.begin(), hand.end(), card) != hand.end()) same.push_back(card);
    if (same.size() < 3) continue;
    melds.push_back(same);
    // Four of a rank also give each choice of three, since the fourth card may be worth more in a
    // run.
    for (size_t without = 0; same.size() == 4 && without < 4; ++without) {
      Cards three = same;
      three.erase(three.begin() + std::ptrdiff_t(without));
      melds.push_back(three);
    }
  }
  for (int suit = 1; suit <= 4; ++suit)
    for (int first = 1; first <= Ace - 2; ++first) {
      Cards run;
      // Each length from three cards up is kept as a meld of its own: 4 5 6 7 gives 4 5 6, 4 5 6 7
      // and, from the next start, 5 6 7. Split can then leave a card to another meld.
      for (int rank = first; rank <= Ace; ++rank) {
        // As the first card the ace keeps its usual rank, so that Share sees it as the same card
        // in a set or a high run.
        const Card card{rank == 1 ? Ace : rank, suit};
        // A run that began with the ace stops at the king, or it would use the ace twice.
        if (std::find(hand.begin(), hand.end(), card) == hand.end() || (first == 1 && rank == Ace)) break;
        run.push_back(card);
        if (run.size() >= 3) melds.push_back(run);
      }
    }
  return melds;
}

std::vector<Cards> BestSplit(const Cards& hand) {
  std::vector<Cards> taken, best;
  int worth = 0;
  // The search starts at a worth of 0, so a hand without melds gives an empty list.
  Split(MeldsIn(hand), 0, taken, 0, worth, best);
  return best;
}

// The ace counts 11 even below the two, so A 2 3 is worth 16; jack, queen and king count 10.
int Worth(const Card& card) { return card.Rank == Ace ? 11 : std::min(card.Rank, 10); }
int Worth(const Cards& cards) {
  return std::accumulate(cards.begin(), cards.end(), 0, [](int sum, const Card& card) { return sum + Worth(card); });
}

}  // namespace rules::rummy
