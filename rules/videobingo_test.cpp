#include "rules/videobingo.h"

#include <gtest/gtest.h>

namespace rules::videobingo {
namespace {

Cells Drawn(const char* card) {
  Cells cells = 0;
  for (int i = 0; card[i]; ++i)
    if (card[i] == 'x') cells |= Cells(1) << i;
  return cells;
}

TEST(VideoBingoPatterns, RunBetweenBothEnds) {
  const struct {
    Place From, To;
    const char* Cells;
  } cases[] = {
      {{2, 4}, {2, 1}, "...........xxxx"}, {{0, 0}, {2, 2}, "x.....x.....x.."}, {{2, 0}, {0, 2}, "..x...x...x...."},
      {{0, 4}, {2, 2}, "....x...x...x.."}, {{1, 3}, {1, 3}, "........x......"}, {{0, 1}, {2, 1}, ".x....x....x..."},
  };
  for (const auto& run : cases) EXPECT_EQ(Between(run.From, run.To, 3, 5), Drawn(run.Cells)) << run.Cells;
  // Only what the card has, also if a machine tells nonsense.
  EXPECT_EQ(Between({3, 0}, {3, 4}, 3, 5), 0u);
  EXPECT_EQ(Between({0, 0}, {4'294'967'295, 0}, 3, 5), Drawn("x....x....x...."));
  EXPECT_EQ(Between({0, 0}, {9, 9}, 100, 100), 0u);
}

TEST(VideoBingoPatterns, KnowLinesAndTheLastCell) {
  EXPECT_EQ(LinesIn(Drawn("xxxxx.....xxxxx"), 3, 5), 2u);
  EXPECT_EQ(LinesIn(Drawn("xxxxxxxxxxxxxxx"), 3, 5), 3u);
  EXPECT_EQ(LinesIn(Drawn("xxxxxx...xxxxxx"), 3, 5), 0u);
  EXPECT_EQ(LinesIn(0, 3, 5), 0u);
  EXPECT_EQ(LastOf(Drawn("x...x"), Drawn("xx...")), 4);
  EXPECT_EQ(LastOf(Drawn("x...x"), Drawn("x...x")), -1);
  EXPECT_EQ(LastOf(Drawn("x...x"), 0), -1);
}

}  // namespace
}  // namespace rules::videobingo
