#include "bingo/match/sight.h"

#include <gtest/gtest.h>

namespace bingo {
namespace {

const std::vector<int> First{1, 12, 0,  0, 40, 52, 0,  0,  82, 2, 19, 0, 36, 44,
                             0, 0,  74, 0, 6,  0,  23, 37, 0,  0, 60, 0, 88};
const std::vector<int> Second{7,  10, 0,  31, 0, 53, 0,  75, 0,  0,  0, 0,  0, 42,
                              58, 66, 77, 80, 0, 0,  26, 0,  45, 59, 0, 79, 90};

struct SightTest : testing::Test {
  Match Now;
  Sight Seen;
  SightTest() {
    Now.Room.id = "201";
    Now.Take(rules::bingo::Started{"m", {{.id = 5, .numbers = First}, {.id = 9, .numbers = Second}}});
    Seen.Begin(Now, false);
  }
  void Call(std::vector<int> balls) {
    for (const int ball : balls) Now.Take(rules::bingo::NumberCalled{int(Now.Balls.size()) + 1, ball, "201"});
    Seen.Follow(Now);
  }
  void Win(const std::string& prize) {
    Now.Take(rules::bingo::PrizeCalled{.id = "201", .prize = {.type = prize}});
    Seen.Follow(Now);
  }
  void MarkAll() {
    while (Seen.HasBall()) Seen.Mark();
  }
};

TEST_F(SightTest, TheBestCardComesFirstAndShowsWhatItLacks) {
  Call({7, 10, 31, 53, 1});
  EXPECT_EQ(Seen.Look()[1].Marks, 0u) << "a ball is marked only when it has rolled in";
  MarkAll();
  const auto cards = Seen.Look();
  EXPECT_EQ(cards[1], (SeenCard{.Number = 2, .Place = 0, .Marks = 0b101011, .Missing = 1, .Row = 0, .Wanted = 75}));
  EXPECT_EQ(cards[0].Place, 1);
  EXPECT_EQ(cards[0].Hit, 0);
}

TEST_F(SightTest, PlaysForTheNextPrizeOnceTheLastIsShown) {
  Call({7, 10, 31, 53, 75});
  Win("LINE");
  EXPECT_FALSE(Seen.NextWin()) << "its ball is not marked yet";
  MarkAll();
  ASSERT_TRUE(Seen.NextWin());
  EXPECT_EQ(Seen.Look()[1].Missing, 0);
  Seen.PassWin();
  EXPECT_FALSE(Seen.NextWin());
  EXPECT_EQ(Seen.Look()[1].Missing, 5) << "of the second line";
}

TEST_F(SightTest, WhoeverComesBackFindsAllMarkedAndNothingToShow) {
  Call({7, 10, 31, 53, 75});
  Win("LINE");
  Seen.Begin(Now, true);
  EXPECT_FALSE(Seen.HasBall() || Seen.NextWin());
  EXPECT_EQ(Seen.Look()[1].Missing, 5);
}

TEST_F(SightTest, ByHandOnlyCalledNumbersCanBeMarked) {
  Call({7, 10});
  MarkAll();
  Seen.MarkByHand(true);
  Call({31, 53});
  EXPECT_EQ(Seen.Mark(), 0);
  EXPECT_EQ(Seen.Look()[1].Marks, 0b11u) << "later balls wait for the hand";
  EXPECT_EQ(Seen.Look()[1].Waiting, 0b1000u);
  EXPECT_FALSE(Seen.Touch(53)) << "it has not rolled in yet";
  EXPECT_FALSE(Seen.Touch(75));
  EXPECT_TRUE(Seen.Touch(31));
  EXPECT_FALSE(Seen.Touch(31));
  EXPECT_EQ(Seen.Look()[1].Marks, 0b1011u);
  MarkAll();
  Seen.MarkByHand(false);
  EXPECT_EQ(Seen.Look()[1].Marks, 0b101011u);
}

}  // namespace
}  // namespace bingo
