#include "rules/bingo.h"

#include <algorithm>
#include <numeric>

namespace rules::bingo {
namespace {

constexpr size_t Columns = 9, Rows = 3, Cards = 6, InRow = 5;

// The least of what the rows say: of one row, of two, or of all.
int Least(std::array<int, Rows> rows, Goal goal, bool isSum) {
  std::sort(rows.begin(), rows.end());
  const size_t count = goal == Goal::Line ? 1 : goal == Goal::DoubleLine ? 2 : Rows;
  return isSum ? std::accumulate(rows.begin(), rows.begin() + count, 0) : rows[count - 1];
}

template <class Value>
std::array<int, Rows> InRows(const std::vector<int>& card, Value value, bool isSum) {
  std::array<int, Rows> rows{};
  for (size_t cell = 0; cell < std::min(card.size(), Rows * Columns); ++cell)
    if (card[cell] > 0) {
      int& row = rows[cell / Columns];
      row = isSum ? row + value(card[cell]) : std::max(row, value(card[cell]));
    }
  return rows;
}

}  // namespace

std::string NameOf(Goal goal) {
  static const std::string names[] = {"", "LINE", "DOUBLE_LINES", "BINGO"};
  return names[size_t(goal)];
}

Goal After(const std::vector<std::string>& prizes) {
  const auto isWon = [&](Goal goal) {  // a "SUPER_BINGO" is a bingo, too
    return std::ranges::any_of(prizes, [name = NameOf(goal)](const auto& prize) { return prize.ends_with(name); });
  };
  return isWon(Goal::Bingo)        ? Goal::None
         : isWon(Goal::DoubleLine) ? Goal::Bingo
         : isWon(Goal::Line)       ? Goal::DoubleLine
                                   : Goal::Line;
}

std::vector<std::vector<int>> Strip(Chance& chance) {
  std::vector<std::vector<int>> cards(Cards, std::vector<int>(Rows * Columns));
  std::array<std::array<std::vector<int>, Columns>, Cards> shares;
  std::array<size_t, Cards> has{};
  for (size_t column = 0; column < Columns; ++column) {
    std::vector<int> numbers(column == 0 ? 9 : column == 8 ? 11 : 10);
    std::iota(numbers.begin(), numbers.end(), column == 0 ? 1 : int(column) * 10);
    chance.Shuffle(numbers);
    // One for each card; what is left goes to those that have the fewest.
    std::vector<size_t> order(Cards);
    std::iota(order.begin(), order.end(), 0);
    chance.Shuffle(order);
    std::stable_sort(order.begin(), order.end(), [&](size_t a, size_t b) { return has[a] < has[b]; });
    for (size_t i = 0; i < numbers.size(); ++i) {
      const size_t card = order[i % Cards];
      shares[card][column].push_back(numbers[i]);
      ++has[card];
    }
  }
  for (size_t card = 0; card < Cards; ++card) {
    std::array<size_t, Rows> filled{};
    for (const size_t wanted : {2, 1})
      for (size_t column = 0; column < Columns; ++column) {
        auto& share = shares[card][column];
        if (share.size() != wanted) continue;
        std::vector<size_t> rows{0, 1, 2};
        chance.Shuffle(rows);
        std::stable_sort(rows.begin(), rows.end(), [&](size_t a, size_t b) { return filled[a] < filled[b]; });
        rows.resize(wanted);
        std::sort(rows.begin(), rows.end());
        std::sort(share.begin(), share.end());
        for (size_t i = 0; i < wanted; ++i) {
          cards[card][rows[i] * Columns + column] = share[i];
          ++filled[rows[i]];
        }
      }
  }
  return cards;
}

Calls::Calls(const std::vector<int>& balls) {
  m_at.fill(Never);
  for (size_t i = 0; i < balls.size(); ++i)
    if (balls[i] > 0 && balls[i] <= 90) m_at[size_t(balls[i])] = int(i) + 1;
}

int Calls::Completes(const std::vector<int>& card, Goal goal) const {
  return Least(InRows(
                   card, [this](int number) { return Of(number); }, false),
               goal, false);
}

int Calls::Missing(const std::vector<int>& card, Goal goal, int seen) const {
  return Least(InRows(
                   card, [&](int number) { return int(Of(number) > seen); }, true),
               goal, true);
}

}  // namespace rules::bingo
