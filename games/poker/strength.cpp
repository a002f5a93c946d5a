/*
 * Rates how much a player's own cards add to the board, from 0 to 1, and picks out the cards that
 * make up a hand. StrengthOf scores the board with and without the own cards and scales the
 * difference; ScoreOf takes its points from fixed tables and lifts weak hands that are close to a
 * flush or straight. The result is a rule of thumb, not a chance of winning.
 */
#include "poker/strength.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>

namespace poker {
namespace {

constexpr double Most = 180;

// By rank, from a royal flush down, for highest cards below eight, up to ten, up to queen, and king or ace.
constexpr std::array<std::array<int, 4>, 10> Scores = {{{0, 0, 0, 0},
                                                        {180, 180, 180, 180},
                                                        {180, 180, 180, 180},
                                                        {120, 130, 150, 150},
                                                        {110, 110, 120, 120},
                                                        {50, 75, 90, 120},
                                                        {40, 50, 60, 100},
                                                        {30, 40, 50, 60},
                                                        {20, 30, 40, 50},
                                                        {10, 15, 18, 20}}};
constexpr std::array<int, 4> FourToFlush = {25, 35, 40, 50}, ThreeInARow = {20, 25, 30, 35};

int WorthOf(int rank) { return rank >= 13 ? 10 : rank >= 11 ? 5 : rank >= 8 ? 2 : 0; }

bool IsNearFlush(const rules::Cards& cards) {
  std::map<int, int> suits;
  for (const auto& card : cards) ++suits[card.Suit];
  return std::ranges::any_of(suits, [](const auto& one) { return one.second == 4; });
}
bool IsNearStraight(const rules::Cards& cards) {
  // Equal ranks count once, so a pair doesn't break a run: 9, 9, 8, 7 becomes 9, 8, 7.
  std::set<int, std::greater<>> distinct;
  for (const auto& card : cards) distinct.insert(card.Rank);
  const std::vector<int> ranks(distinct.begin(), distinct.end());
  for (size_t i = 0; i + 4 < ranks.size(); ++i)
    if (ranks[i] == ranks[i + 1] + 1 && ranks[i] == ranks[i + 2] + 2) return true;
  return false;
}

int ScoreOf(const rules::Cards& cards) {
  // This makes an empty board worth 0, so before the flop the own cards count in full.
  if (cards.size() < 2) return 0;
  const int highest = std::ranges::max_element(cards, {}, &rules::Card::Rank)->Rank;
  const size_t group = highest > 12 ? 3 : highest > 10 ? 2 : highest > 7 ? 1 : 0;
  const auto rank = rules::poker::StrengthOf(rules::poker::Best(cards)).Is;
  // The rank serves as the row, so the table must follow the order of the enum. A high card is
  // scored by WorthOf instead.
  const int base = rank == rules::poker::Rank::HighCard ? WorthOf(highest) : Scores[size_t(rank)][group];
  // Two cards alone count five times: king high gives 5 * 10 = 50.
  const int score = (cards.size() == 2 ? 5 : 1) * base;
  if (base >= 50) return score;
  // Jack high with four of one suit is worth only 5 by itself, but is lifted to 40.
  const int floor = IsNearFlush(cards) ? FourToFlush[group] : IsNearStraight(cards) ? ThreeInARow[group] : 0;
  return std::max(score, floor);
}

}  // namespace

double StrengthOf(const rules::Cards& mine, const rules::Cards& board) {
  rules::Cards all = board;
  all.insert(all.end(), mine.begin(), mine.end());
  // If the board scores 20 and all cards together 60, this gives 40 / 180, about 0.22. Own cards
  // that add nothing give 0.
  return std::clamp((ScoreOf(all) - ScoreOf(board)) / Most, 0.0, 1.0);
}

rules::Cards MakingOf(const rules::Cards& cards) {
  using rules::poker::Rank;
  rules::Cards best = rules::poker::Best(cards);
  const Rank rank = rules::poker::StrengthOf(best).Is;
  // These hands need all their cards, so nothing is dropped. The last comparison relies on better
  // ranks having smaller values.
  if (rank == Rank::None || rank == Rank::Straight || rank == Rank::Flush || rank == Rank::FullHouse ||
      rank <= Rank::StraightFlush)
    return best;
  if (rank == Rank::HighCard) return {*std::ranges::max_element(best, {}, &rules::Card::Rank)};
  // Counting has to be finished before anything is erased. Of K, K, 7, 7, 3 only the 3 goes, as it
  // has no partner.
  std::map<int, int> counts;
  for (const auto& card : best) ++counts[card.Rank];
  std::erase_if(best, [&](const rules::Card& card) { return counts[card.Rank] < 2; });
  return best;
}

}  // namespace poker
