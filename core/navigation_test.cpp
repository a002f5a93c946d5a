#include "core/navigation.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "core/navigation_events.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"

using core::GameState;
using core::INavigationService;
using testing::ElementsAre;
using testing::IsEmpty;
using namespace stage::literals;

namespace {

struct Navigation : stage::Story {
  Navigation() { stage.Run(0.1_s); }
  GameState Where() { return Game.GameState(); }

  core::GameManager& Game = stage.Get<core::GameManager>();
  INavigationService& Scenes = stage.Get<INavigationService>();
  core::UiBus& Bus = stage.Get<core::UiBus>();
  std::vector<std::string> Heard;
};

}  // namespace

TEST_F(Navigation, ScenesTellWhereThePlayerIs) {
  stage.Expect("There is no scene called BlackJack");
  Scenes.LoadScene(core::SceneUtils::BlackJack);
  EXPECT_EQ(Where(), GameState::Game);
  EXPECT_EQ(Scenes.CurrentScene().SceneName, "BlackJack");
  Scenes.UnloadScene(core::SceneUtils::BlackJack);
  EXPECT_EQ(Where(), GameState::OtherGameLobby);
  Bus.Send(core::OnCustomLobbyClosedEvent());
  EXPECT_EQ(Where(), GameState::MainLobby);
  Bus.Send(core::OnCustomLobbyOpenedEvent());
  EXPECT_EQ(Where(), GameState::OtherGameLobby);
  Scenes.UnloadScene(core::SceneUtils::LobbyScene);
  EXPECT_EQ(Where(), GameState::OtherGameLobby);
}

TEST_F(Navigation, ASceneExistsUntilItIsGone) {
  const auto load = Scenes.Open<stage::ProbeController>("ProbeScene", {.Title = "Welcome"});
  EXPECT_TRUE(Scenes.SceneExists("ProbeScene"));
  stage.RunUntil([&] { return load.IsDone(); });
  EXPECT_TRUE(stage.Shows("Welcome"));
  const auto unload = Scenes.UnloadScene("ProbeScene");
  ASSERT_TRUE(unload);
  EXPECT_TRUE(Scenes.SceneExists("ProbeScene"));
  stage.RunUntil([&] { return unload->IsDone(); });
  EXPECT_FALSE(Scenes.SceneExists("ProbeScene"));
  EXPECT_FALSE(Scenes.UnloadScene("ProbeScene"));
}

TEST_F(Navigation, ARestartUnloadsLateScenesTooAndTellsOnce) {
  Scenes.LoadScene("ProbeScene");
  stage.Run(0.5_s);
  Bus.On<core::OnRestartAppEvent>(&Game, [this](const core::OnRestartAppEvent&) {
    Heard.push_back(stage.Scenes().Loaded().empty() ? "alone" : "not alone");
  });
  Scenes.LoadScene("ProbeScene");  // still on its way when the restart begins
  Game.ReLaunchApp();
  Game.ReLaunchApp();
  EXPECT_EQ(Where(), GameState::Init);
  stage.Run(1_s);
  EXPECT_THAT(Heard, ElementsAre("alone"));
  EXPECT_EQ(Where(), GameState::Loading);
  EXPECT_THAT(stage.Scenes().Loaded(), IsEmpty());
}
