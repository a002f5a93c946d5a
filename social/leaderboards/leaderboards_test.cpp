#include <gtest/gtest.h>

#include "social/leaderboards/leaderboards_controller.h"

TEST(Leaderboards, TellWhichPartOfAllPlayersIsBetter) {
  using social::LeaderboardsController;
  EXPECT_EQ(LeaderboardsController::PercentOf(5, 200), 2);
  EXPECT_EQ(LeaderboardsController::PercentOf(1, 3), 33);
  EXPECT_EQ(LeaderboardsController::PercentOf(7, 1000), 1) << "nobody is better than the best";
  EXPECT_EQ(LeaderboardsController::PercentOf(0, 1000), 0) << "no place";
  EXPECT_EQ(LeaderboardsController::PercentOf(4, 0), 0);
}
