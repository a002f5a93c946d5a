// What testers open at the roulette by the console.
#include "diagnostics/tools/game_console.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "portal/lobby/lobby_on_stage.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

// The configuration that turns the console on is served in the constructor, so it is there before
// a test calls Enter.
struct RouletteTester : portal::LobbyStory {
  RouletteTester() {
    Web.Serve("/veltrajuegos/DebugToolsConfiguration.json", R"({"Items": [{"DebugFeatureID": "Console"}]})");
  }
  // Each command gets a second of stage time, so that a test can check its effect right after.
  void Command(const std::string& line) {
    stage.Get<diagnostics::GameConsole>().CheckCommand(line);
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(RouletteTester, PlaysAloneAndComesHome) {
  Enter();
  Command("open SoloLoadingScene");
  stage.RunUntil([&] { return stage.IsOpen("SoloMenuScene"); });
  stage.Run(0.5_s);
  stage.Shot("menu");
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SoloMenuScene"));
  stage.Shot("home");
  Command("open SoloLoadingScene");
  stage.RunUntil([&] { return stage.IsOpen("SoloMenuScene"); });
  // Given again with the menu already open, the command starts the loading anew, so the menu must
  // be gone a second later.
  Command("open SoloLoadingScene");
  EXPECT_FALSE(stage.IsOpen("SoloMenuScene"));
}

TEST_F(RouletteTester, JoinsATableByItsIdInItsLobbyOnly) {
  Enter();
  stage.Portal().Get<localportal::Residents>().Wake();
  // front() needs a table to be there, hence the residents are woken first.
  const std::string table = stage.Portal().Get<localportal::Tables>().Search("roulette", {}).front()->Id();
  Command("join " + table);
  EXPECT_TRUE(stage.Shows("Open the lobby of roulette first"));
  EnterLobbyOf("roulette");
  Command("join NONE");
  EXPECT_TRUE(stage.Shows("There is no such table"));
  // The very command that was refused above goes through now that the lobby is open.
  Command("join " + table);
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Get<tables::ManageScenes>().IsInGame(); }, 10_s));
  EXPECT_EQ(stage.Get<tables::GroupService>().currentGroupId, table);
}
