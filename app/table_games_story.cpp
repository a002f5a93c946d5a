// Every table game with matches, in the whole app: from a link to its lobby, its rules, a table with company, and home.
// A new game is covered by being there.
#include "localportal/people/residents.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/lobby_on_stage.h"
#include "tables/record/game_record.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

constexpr double SecondsToCompany = 10;

struct TableGames : portal::LobbyStory, testing::WithParamInterface<std::string> {
  const tables::GameRecord& Game() { return *tables::GameRecord::Find(GetParam()); }
  void ReadRules() {
    stage.Click("BTN_Tutorial");
    stage.RunUntil([&] { return stage.IsOpen(Game().TutorialScene); });
    stage.Run(0.8_s);
    for (int page = 1; page < 6; ++page) {
      stage.Shot("rules " + std::to_string(page));
      if (!stage.Find("BTN_Next")) break;
      stage.Click("BTN_Next");
      stage.Run(0.6_s);
    }
    stage.Click("BTN_Rules");
    stage.Run(0.6_s);
    stage.Shot("rules");
    stage.Click("BTN_Close");
    stage.RunUntil([&] { return !stage.IsOpen(Game().TutorialScene); });
    stage.Run(0.5_s);
  }
};

}  // namespace

TEST_P(TableGames, AreReachedPlayedAndLeft) {
  stage.Portal().Get<localportal::Residents>().Wake();
  Enter(portal::LinkToGame(Game().Id));
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
  stage.Shot("lobby");
  if (!Game().TutorialScene.empty()) ReadRules();

  const double asked = stage.Loop().RealTime();
  stage.Click("BTN_Play");
  stage.RunUntil(
      [&] { return stage.IsOpen(Game().Scene) && stage.Get<tables::GroupService>().currentGroup.members_size() > 1; });
  EXPECT_LT(stage.Loop().RealTime() - asked, SecondsToCompany);
  stage.Run(5_s);
  stage.Shot("table");

  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  if (stage.IsOpen("InGamePopupScene")) stage.Click("BTN_Success");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(Game().Scene); });
  stage.Run(1_s);
  stage.Click("BTN_HOME");
  stage.RunUntil([&] { return !stage.IsOpen(core::SceneUtils::LobbiesScene); });
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::LobbyScene));
}

static std::vector<std::string> GamesWithMatches() {
  std::vector<std::string> games;
  for (const auto& game : tables::GameRecord::All())
    if (!game.Seatings.empty() && game.ClosesTables) games.push_back(game.Id);
  return games;
}
INSTANTIATE_TEST_SUITE_P(App, TableGames, testing::ValuesIn(GamesWithMatches()),
                         [](const auto& game) { return game.param; });
