// Whoever turns back while a game still opens finds home as they left it. A new game is covered by being there.
#include "engine/system.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

namespace {

struct ThereAndBack : portal::LobbyStory, testing::WithParamInterface<std::string> {
  static bool IsOnTheWay() {
    const auto* lobby = portal::TheLobbyController::Instance();
    return lobby && lobby->CurrentGame();
  }
};

std::vector<std::string> Games() {
  auto games = portal::NamesOfGames();
  std::erase(games, "bazaar");  // asks a new player a question first
  return games;
}

}  // namespace

TEST_P(ThereAndBack, LeavesHomeAsItWas) {
  Enter();
  const auto home = stage.Touchable();
  stage.Portal().Switches().Delay({}, 0.5);
  for (const double seconds : {1.5, 2.5}) {
    stage.Get<engine::System>().TellLink(portal::LinkToGame(GetParam()));
    stage.RunUntil(IsOnTheWay);
    stage.Run({seconds});
    TheLobby().CloseCurrentGame();
    stage.Run(4_s);
    EXPECT_EQ(stage.Touchable(), home) << "after " << seconds << " s";
  }
}

INSTANTIATE_TEST_SUITE_P(, ThereAndBack, testing::ValuesIn(Games()), [](const auto& game) {
  std::string name = game.param;
  std::ranges::replace(name, '-', '_');
  return name;
});
