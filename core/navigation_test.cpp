#include "core/navigation.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "core/navigation_events.h"
#include "core/popup_manager_module.h"
#include "stage/probe_controller.h"
#include "stage/probe_popup.h"
#include "stage/stage.h"

using core::GameState;
using core::INavigationService;
using stage::ProbePopupModel;
using testing::ElementsAre;
using testing::IsEmpty;
using namespace stage::literals;

namespace {

const core::PopupConfig shown(core::PopupType::UserProfile, "ProbePopupScene");

struct Navigation : stage::Story {
  Navigation() { stage.Run(0.1_s); }
  GameState Where() { return Game.GameState(); }
  std::shared_ptr<ProbePopupModel> Model(const std::string& title) {
    const auto model = std::make_shared<ProbePopupModel>();
    model->Title = title;
    const auto note = [&](auto& event, const std::string& what) {
      event.Add(&Game, [this, text = title + what](core::PopupModel&) { Heard.push_back(text); });
    };
    note(model->OnPopupBeginOpen, " opens");
    note(model->OnPopupOpened, " is open");
    note(model->OnPopupBeginClose, " closes");
    note(model->OnPopupClosed, " is closed");
    return model;
  }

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
  Scenes.OpenPopup(Model("Popup"));
  stage.Run(0.5_s);
  Heard.clear();
  Bus.On<core::OnRestartAppEvent>(&Game, [this](const core::OnRestartAppEvent&) {
    Heard.push_back(stage.Scenes().Loaded().empty() ? "alone" : "not alone");
  });
  Scenes.LoadScene("ProbeScene");  // still on its way when the restart begins
  Scenes.OpenPopup(Model("Late"));
  Game.ReLaunchApp();
  Game.ReLaunchApp();
  EXPECT_EQ(Where(), GameState::Init);
  stage.Run(1_s);
  EXPECT_THAT(Heard, ElementsAre("alone"));
  EXPECT_EQ(Where(), GameState::Loading);
  EXPECT_THAT(stage.Scenes().Loaded(), IsEmpty());
}

TEST_F(Navigation, APopupLiesOverThePlaceUntilTheLastIsClosed) {
  Game.SetNewState(GameState::MainLobby);
  const auto ana = Model("Ana");
  Scenes.OpenPopup(ana);
  stage.Run(0.1_s);
  EXPECT_EQ(Where(), GameState::Popup);
  EXPECT_THAT(Heard, ElementsAre("Ana opens"));
  const auto leo = Model("Leo");
  Scenes.OpenPopup(leo);
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Leo"));

  Heard.clear();
  stage.Click("BTN_Close");
  stage.Run(0.5_s);
  EXPECT_THAT(Heard, ElementsAre("Leo closes", "Leo is closed"));
  EXPECT_FALSE(stage.Shows("Leo"));
  EXPECT_EQ(Where(), GameState::Popup);
  Scenes.ClosePopup(*ana);
  stage.Run(0.5_s);
  EXPECT_EQ(Where(), GameState::MainLobby);
  EXPECT_THAT(stage.Scenes().Loaded(), IsEmpty());
}

TEST_F(Navigation, APopupClosesWhereThePlayerHasGoneMeanwhile) {
  Game.SetNewState(GameState::MainLobby);
  const auto popup = Model("Ana");
  Scenes.OpenPopup(popup);
  stage.Run(0.5_s);
  Game.SetNewState(GameState::Game);
  Scenes.ClosePopup(*popup);
  stage.Run(0.5_s);
  EXPECT_EQ(Where(), GameState::Game);
}

TEST_F(Navigation, TheSameModelOpensInPlaceOfItself) {
  const auto popup = Model("Ana");
  Scenes.OpenPopup(popup);
  stage.Run(0.5_s);
  Scenes.OpenPopup(popup);
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Scenes().Loaded().size(), 1u);
  EXPECT_THAT(Heard, ElementsAre("Ana opens", "Ana is open", "Ana opens", "Ana is open"));
  popup->AllowMultipleInstances = true;
  Scenes.OpenPopup(popup);
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Scenes().Loaded().size(), 2u);

  // Closed before it has come: it opens and closes.
  Heard.clear();
  const auto brief = Model("Brief");
  Scenes.OpenPopup(brief);
  Scenes.ClosePopup(*brief);
  stage.Run(0.5_s);
  EXPECT_THAT(Heard, ElementsAre("Brief opens", "Brief closes", "Brief is closed"));
}

TEST_F(Navigation, APopupWithoutASceneIsToldAndChangesNothing) {
  struct Unseen : core::PopupModel {
    core::PopupType PopupType() const override { return core::PopupType::None; }
  };
  std::string error;
  Scenes.OpenPopup(std::make_shared<Unseen>(), {&Game, [&](const auto& answer) { error = answer.Error; }});
  stage.Run(0.1_s);
  EXPECT_EQ(error, "NotFound: no scene shows this popup");
  EXPECT_EQ(Where(), GameState::Loading);
}
