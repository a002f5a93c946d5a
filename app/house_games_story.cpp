// Every game against the house in the whole app: from a link to its screen, and home again. A new one is covered by
// being there.
#include <QtCore/QDir>

#include "localportal/accounts/accounts.h"
#include "net/session_service.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "tables/frame/game_controller.h"
#include "tables/service/gambler.h"

using namespace stage::literals;

namespace {

struct ThroughTheDoor : portal::LobbyStory, testing::WithParamInterface<std::string> {
  bool CanTouch(const std::string& control) { return std::ranges::count(stage.Touchable(), control) > 0; }
};

std::vector<std::string> GamesOfTheHouse() {
  std::vector<std::string> games;
  for (const auto& [game, _] : tables::Gambler::All()) games.push_back(game);
  return games;
}

}  // namespace

TEST_P(ThroughTheDoor, House) {
  if (!QDir(":/rooms/" + QString::fromStdString(GetParam()) + "/scenes").exists()) GTEST_SKIP() << "no screen yet";
  EnterGame<tables::GameController>(GetParam(), "de");
  const auto game = [this] { return stage.Scenes().FindComponent<tables::GameController>(); };
  stage.Run(1_s);
  stage.Shot("open");
  EXPECT_TRUE(CanTouch("BTN_Sound"));
  EXPECT_TRUE(CanTouch("BTN_SHOW_HUD") || CanTouch("BTN_HIDE_HUD") || CanTouch("BTN_BUY")) << "nobody sees their chips";
  EXPECT_NE(CanTouch("BTN_Home"), CanTouch("BTN_HOME")) << "one way home, in the game or in the portal's bar";
  stage.Click(CanTouch("BTN_Home") ? "BTN_Home" : "BTN_HOME");
  stage.Run(1_s);
  if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !game() && !TheLobby().CurrentGame(); }, 20_s));
  stage.Run(3_s);
  const auto& me = stage.Get<net::SessionService>().UserId();
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, stage.Portal().Get<localportal::Accounts>().WithId(me)->Chips);
}

INSTANTIATE_TEST_SUITE_P(Games, ThroughTheDoor, testing::ValuesIn(GamesOfTheHouse()),
                         [](const auto& game) { return game.param; });
