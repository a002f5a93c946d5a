// From home into the slots' lobby, and from there to a machine.
#include "content/assets_content_manager.h"
#include "localportal/content/bundle_store.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/missions.h"
#include "localportal/klavion/slots.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "slots/lobby/slots_lobby_controller.h"
#include "slots/machine/machine_controller.h"
#include "slots/platform/account.h"
#include "slots/platform/slots_floor.h"

using namespace stage::literals;

namespace {

struct SlotsLobby : portal::LobbyStory {
  void Open(const std::string& language = "es") {
    Enter(portal::LinkToGame("slots-the_lobby"), language);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMobile") && stage.Find("TILE_0"); }, 30_s));
    stage.Run(2_s);
  }
  int64_t Me() { return std::atoll(stage.Get<net::SessionService>().UserId().c_str()); }
  // Gets the machine's files if it must, and enters.
  void Choose(const char* tile) {
    stage.Click(tile);
    stage.Run(3_s);
    if (stage.Find("TILE_0")) stage.Click(tile);
    stage.RunUntil([&] { return stage.Find("SpinButton") != nullptr; }, 30_s);
    stage.Run(2_s);
  }
};

}  // namespace

TEST_F(SlotsLobby, LeadsAGiftToTheMachineOfMyChoice) {
  Open();
  EXPECT_TRUE(stage.Shows("¡5 tiradas gratis para ti!"));
  EXPECT_TRUE(stage.Shows("Nivel 2")) << "Sea Lantern is locked";
  stage.Shot("gift");
  const auto& games = stage.Get<slots::Account>().Lobby().Games;
  const auto market = std::ranges::find_if(games, [](const auto& game) { return game.ID == 2; });
  Choose(("TILE_" + std::to_string(market - games.begin())).c_str());  // another one comes first each week
  stage.Shot("machine");
  auto* machine = engine::Scenes::FindIn<slots::MachineController>(stage.Scenes().Named("SlotsMobile"));
  for (const auto& reel : machine->property("reels").toList())
    EXPECT_FALSE(reel.value<slots::ReelView*>()->Cells.contains("market-dango")) << "they have become something else";
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return stage.Portal().Get<localportal::Slots>().SeriesOf(Me(), 2).Played > 0; }, 60_s);
}

TEST_F(SlotsLobby, ShowsWhatIsLockedAndWhatIsToCome) {
  Open("de");
  stage.Click("BTN_Later");
  stage.Run(1_s);
  stage.Shot("lobby");
  EXPECT_TRUE(stage.Shows("Missionen"));
  EXPECT_TRUE(stage.Shows("Level 2"));
  stage.Click("TILE_3");  // locked
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("TILE_3"));
  Choose("TILE_1");
  stage.Shot("fair");
}

// A mission's machine is on its way while the player goes to another one.
TEST_F(SlotsLobby, TakesNobodyToAMissionThatTheyHaveLeft) {
  Open();
  stage.Click("BTN_Later");
  stage.Run(1_s);
  const int mission = localportal::SlotsMissions::Machines().front()->Id;
  const bool isFair = mission == 464;
  const char* other = stage.Get<slots::Account>().Lobby().Games.front().ID == mission ? "TILE_2" : "TILE_1";
  Web.Delay(stage.Portal().Get<localportal::BundleStore>().AddressOf(isFair ? "lucky_fair" : "night_market"), 8);
  stage.Click(other);
  stage.Run(3_s);
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  stage.Click("BTN_Play");
  stage.Run(1_s);
  stage.Click(other);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("SpinButton") != nullptr; }, 30_s));
  stage.Run(12_s);
  EXPECT_FALSE(stage.Get<slots::SlotsFloor>().TakeStep()) << "the next machine would be the mission's";
}

// Nor behind a window that they have opened meanwhile.
TEST_F(SlotsLobby, LeavesWhoIsInTheShopThereWhenAMissionsMachineHasCome) {
  Open();
  stage.Click("BTN_Later");
  stage.Run(1_s);
  const bool isFair = localportal::SlotsMissions::Machines().front()->Id == 464;
  Web.Delay(stage.Portal().Get<localportal::BundleStore>().AddressOf(isFair ? "lucky_fair" : "night_market"), 4);
  const auto play = [&] {
    stage.Click("TILE_0");
    stage.Run(1.5_s);
    stage.Click("BTN_Play");
    stage.Run(1_s);
  };
  const auto* lobby = engine::Scenes::FindIn<slots::SlotsLobbyController>(stage.Scenes().Named("SlotsMobile"));
  play();
  stage.Scenes().Load(core::SceneUtils::PaymentsScene);
  stage.Run(10_s);
  EXPECT_TRUE(lobby->IsShown());
  stage.Scenes().Unload(core::SceneUtils::PaymentsScene);
  stage.Run(2_s);
  play();
  EXPECT_FALSE(lobby->IsShown());
}

TEST_F(SlotsLobby, TakesAMachinesFilesOffTheDevice) {
  Open();
  stage.Click("BTN_Later");
  stage.Run(1_s);
  auto* lobby = engine::Scenes::FindIn<slots::SlotsLobbyController>(stage.Scenes().Named("SlotsMobile"));
  const auto status = [&] { return lobby->property("tiles").toList().at(1).toMap().value("status").toString(); };
  EXPECT_EQ(status(), "remote");
  stage.Click("TILE_1");
  EXPECT_TRUE(stage.RunUntil([&] { return status() == "ready"; }));
  stage.Run(1_s);
  stage.Click("TILE_1", 1_s);
  stage.Run(1_s);
  stage.Shot("take it off");
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_EQ(status(), "remote");
}

TEST_F(SlotsLobby, HasTheWayHome) {
  Open();
  stage.Click("BTN_HOME");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }));
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_HOME"));
  EXPECT_TRUE(stage.Find("BTN_SETTINGS")) << "the home lobby has its bar again";
}
