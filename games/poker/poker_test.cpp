#include <gtest/gtest.h>

#include "poker/strength.h"

namespace poker {
namespace {

TEST(PokerStrength, FollowsTheCards) {
  const struct {
    rules::Cards Mine, Board;
    int Percent;
  } cases[] = {{{{14, 1}, {14, 2}}, {}, 56},
               {{{14, 1}, {13, 2}}, {}, 28},
               {{{7, 1}, {2, 2}}, {}, 0},
               {{{14, 4}, {13, 4}}, {{12, 4}, {11, 4}, {2, 2}}, 25},                   // four to a flush
               {{{8, 1}, {8, 2}}, {{12, 4}, {11, 4}, {10, 4}}, 7},                     // the row is on the board
               {{{2, 1}, {3, 2}}, {{14, 4}, {13, 4}, {12, 4}, {11, 4}, {10, 4}}, 0}};  // so is all of it
  for (const auto& one : cases) EXPECT_EQ(std::lround(StrengthOf(one.Mine, one.Board) * 100), one.Percent);
}

TEST(PokerStrength, MarksWhatMakesTheHand) {
  EXPECT_EQ(MakingOf({{9, 1}, {9, 2}, {14, 1}}).size(), 2u);
  EXPECT_EQ(MakingOf({{9, 1}, {9, 2}, {7, 3}, {7, 1}, {4, 2}, {4, 3}, {5, 1}}).size(), 4u);
  EXPECT_EQ(MakingOf({{9, 1}, {2, 2}}), (rules::Cards{{9, 1}}));
}

}  // namespace
}  // namespace poker
