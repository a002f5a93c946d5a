#include "core/game_manager.h"

#include "core/navigation.h"
#include "stage/stage.h"

using core::GameState;
using namespace stage::literals;

STORY(GameManager, LeavesInitWithTheFirstFrame) {
  core::GameManager::CreateGameManager();
  auto& game = stage.Get<core::GameManager>();
  EXPECT_EQ(game.GameState(), GameState::Init);
  stage.Run(0.1_s);
  EXPECT_EQ(game.GameState(), GameState::Loading);
}

STORY(GameManager, StartsAnewInTheGameThatWasAskedForLast) {
  auto& game = stage.Get<core::GameManager>();
  stage.Expect("There is no scene called BingoMobile");
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::BingoMobile);
  game.SetNewState(GameState::MainLobby);
  game.ReLaunchApp();
  stage.Run(0.1_s);
  EXPECT_EQ(game.GameState(), GameState::Game);
}
