#include "social/people/among_people.h"

using namespace stage::literals;

namespace {

using Rankings = social::AmongPeople;

}  // namespace

TEST_F(Rankings, ShowWhoHasWonMostInEachGame) {
  Arrive();
  GoTo("BTN_RankingScene");
  stage.Run(2_s);
  stage.Shot("games");
  EXPECT_TRUE(stage.Find("BTN_TopPlayer"));
  GoTo("BTN_Games");
  stage.Run(1_s);
  stage.Shot("players");
  EXPECT_TRUE(stage.Find("BTN_Player"));
  GoTo("TAB_Period");
  stage.Run(1_s);
  stage.Shot("week");
  GoTo("BTN_BackButton");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("RankingScene"));
}
