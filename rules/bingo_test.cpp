#include "rules/bingo.h"

#include <gtest/gtest.h>

#include <set>

namespace rules::bingo {
namespace {

TEST(Bingo, AStripSharesOutAllNumbers) {
  Chance chance(7);
  for (int time = 0; time < 1000; ++time) {
    std::multiset<int> all;
    for (const auto& card : Strip(chance)) {
      for (size_t row = 0; row < 3; ++row)
        EXPECT_EQ(std::count(card.begin() + long(row) * 9, card.begin() + long(row) * 9 + 9, 0), 4);
      for (size_t cell = 0; cell < card.size(); ++cell)
        if (card[cell] > 0) {
          EXPECT_EQ(std::min(card[cell] / 10, 8), int(cell % 9));
          all.insert(card[cell]);
        }
    }
    EXPECT_EQ(all.size(), 90u);
    EXPECT_EQ(std::set<int>(all.begin(), all.end()).size(), 90u);
  }
}

TEST(Bingo, TheHighestPrizeTellsWhatIsPlayedForNext) {
  EXPECT_EQ(After({}), Goal::Line);
  EXPECT_EQ(After({"DOUBLE_LINES", "LINE"}), Goal::Bingo);
  EXPECT_EQ(After({"BINGO", "LINE"}), Goal::None);
}

TEST(Bingo, ACardIsCompleteWhenItLacksNothing) {
  Chance chance(1);
  std::vector<int> balls(90);
  for (int i = 0; i < 90; ++i) balls[size_t(i)] = i + 1;
  chance.Shuffle(balls);
  const Calls calls(balls);
  for (const auto& card : Strip(chance))
    for (const Goal goal : {Goal::Line, Goal::DoubleLine, Goal::Bingo}) {
      const int ball = calls.Completes(card, goal);
      EXPECT_EQ(calls.Missing(card, goal, ball), 0);
      EXPECT_EQ(calls.Missing(card, goal, ball - 1), 1);
    }
}

}  // namespace
}  // namespace rules::bingo
