#include "localportal/leaderboards/leaderboards.h"
#include "quillongames/api/leaderboard/leaderboard.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "social/people/among_people.h"
#include "social/profile/user_sheet_controller.h"

using namespace stage::literals;

namespace {

using Rankings = social::AmongPeople;

}  // namespace

TEST_F(Rankings, ShowWhoHasWonMostInEachGame) {
  Arrive();
  stage.Portal().Get<localportal::Leaderboards>().Won(Me(), "rummy", 1'000'000'000);
  GoTo("BTN_RankingScene");
  stage.Run(2_s);
  stage.Shot("players");
  EXPECT_TRUE(stage.Find("BTN_TopPlayer"));
  EXPECT_TRUE(stage.Find("BTN_Player"));
  EXPECT_TRUE(stage.Shows("TOP 3%")) << "the best of thirty";
  stage.Find("BTN_Player")->forceActiveFocus(Qt::TabFocusReason);
  stage.Run(0.4_s);
  const auto reached = [&] { return stage.Scenes().Window().activeFocusItem()->property("place").toInt(); };
  const int first = reached();
  for (int i = 0; i < 9; ++i) {
    stage.Press(Qt::Key_Down);
    stage.Run(0.4_s);
  }
  EXPECT_EQ(reached(), first + 9) << "each press leads to the next row, also to those out of view";
  GoTo("BTN_Games");
  stage.Shot("games");
  EXPECT_TRUE(stage.Shows("Parchís")) << "called as at home";
  Choose("BTN_Game", 1);  // not rummy
  stage.Run(1_s);
  stage.Shot("another-game");
  EXPECT_TRUE(stage.Shows("NR"));
  Choose("TAB_Period", 2);
  stage.Run(1_s);
  stage.Shot("week");
  GoTo("BTN_BackButton");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("RankingScene")) << "back to the whole portal first";
  GoTo("BTN_TopPlayer");
  stage.Run(1_s);
  const auto besideFace = [&] {
    const auto* sheet = stage.Scenes().FindComponent<social::UserSheetController>();
    return sheet && sheet->property("face").toRectF().width() > 0;
  };
  EXPECT_TRUE(besideFace());
  GoTo("BTN_ShowProfile");
  stage.Run(1_s);
  GoTo("BTN_Close");
  stage.Run(1_s);
  EXPECT_TRUE(besideFace()) << "back where the player was touched";
  GoTo("BTN_SendMessage");
  stage.Run(1_s);
  stage.Scenes().Unload(*stage.Scenes().Named("RankingScene"));
  GoTo("BTN_ClosePopup");
  stage.Run(1_s);
  stage.Shot("the face is gone");
  EXPECT_TRUE(stage.IsOpen("UserSheetScene"));
  EXPECT_FALSE(besideFace());
}

TEST_F(Rankings, CallPeopleAsTheyAreCalledNow) {
  Arrive();
  auto& portal = stage.Portal();
  portal.Get<localportal::Leaderboards>().Won(Id("marco"), "rummy", 1'000'000'000);
  const auto open = [&] {
    GoTo("BTN_RankingScene");
    stage.Run(1_s);
  };
  open();
  EXPECT_TRUE(stage.Shows("Marco_77"));
  GoTo("BTN_BackButton");
  portal.Get<localportal::Accounts>().Rename(Id("marco"), "Marcone");
  portal.Switches().Delay(rpc::Profile::Get::Path, 3);
  open();
  EXPECT_TRUE(stage.Shows("Marco_77")) << "until more is known";
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows("Marcone"));
}

TEST_F(Rankings, SayWhenTheyCannotBeRead) {
  Arrive("de");
  stage.Portal().Get<localportal::Leaderboards>().Won(Me(), "rummy", 1);
  stage.Portal().Switches().Fail(rpc::LeaderboardService::TopN::Path, engine::Status::Internal, 1);
  GoTo("BTN_RankingScene");
  stage.Run(2_s);
  stage.Shot("none");
  EXPECT_FALSE(stage.Find("BTN_TopPlayer"));
  GoTo("BTN_Again");
  stage.Run(1_s);
  stage.Shot("now");
  EXPECT_FALSE(stage.Shows("TOP 100%")) << "nothing to be proud of";
  EXPECT_TRUE(stage.Find("BTN_TopPlayer"));
}
