#pragma once
#include <array>
#include <string>
#include <vector>

#include "rules/chance.h"

// Bingo with 90 balls. A card has 3 rows of 9 cells, 5 numbers in each row; 0 is a blank.
namespace rules::bingo {

enum class Goal { None, Line, DoubleLine, Bingo };

// "LINE", "DOUBLE_LINES", "BINGO"
std::string NameOf(Goal goal);
// What is played for next, once these prizes are won: the highest counts, whatever their order.
Goal After(const std::vector<std::string>& prizes);

// Six cards that share out the numbers 1 to 90.
std::vector<std::vector<int>> Strip(Chance& chance);

// The balls of a match as a clock: at which ball each number comes.
class Calls {
 public:
  static constexpr int Never = 91;
  explicit Calls(const std::vector<int>& balls = {});
  int Of(int number) const { return number > 0 && number <= 90 ? m_at[size_t(number)] : Never; }

  // The ball that completes the goal on this card.
  int Completes(const std::vector<int>& card, Goal goal) const;
  // How many numbers the card still lacks for it, so many balls into the match.
  int Missing(const std::vector<int>& card, Goal goal, int seen) const;

 private:
  std::array<int, 91> m_at;
};

}  // namespace rules::bingo
