// What the app knows of its games.
#include <gmock/gmock.h>

#include <QtCore/QFile>

#include "content/content_game_config.h"
#include "content/game_utils.h"
#include "localportal/content/bundle_store.h"
#include "stage/stage.h"
#include "telemetry/triggers/slots_action_triggerer.h"

using namespace content;
using testing::ElementsAre;
using namespace quillongames::api::liveops;

namespace {

struct Games : stage::Story {
  static OpenGame Operation(GameType type, const std::string& id) {
    OpenGame operation;
    operation.mutable_game()->set_game_type(type);
    operation.mutable_game()->set_internal_id(id);
    return operation;
  }
  ContentGameConfig& Config() { return stage.Get<ContentGameConfig>(); }
};

}  // namespace

TEST_F(Games, AreFoundByTheLiveOpsOperationThatOpensThem) {
  const auto rummy = Config().ConfigureAndGetContentGame(Operation(GAME_TYPE_RUMMY, "rummy"));
  ASSERT_TRUE(rummy);
  EXPECT_EQ(rummy->content, AssetsContentGame::Rummy);
  EXPECT_EQ(rummy->openGame->game().internal_id(), "rummy");
  EXPECT_FALSE(rummy->lobbyDependency);
  EXPECT_FALSE(Config().ConfigureAndGetContentGame(Operation(GAME_TYPE_RUMMY, "Rummy")));

  const auto machine = Config().ConfigureAndGetContentGame(Operation(GAME_TYPE_VIDEO_BINGO, "Zazazidu Varor"));
  ASSERT_TRUE(machine);
  EXPECT_THAT(machine->bundles, ElementsAre("saturday_night"));
  EXPECT_EQ(machine->lobbyDependency->content, AssetsContentGame::VideoBingos);

  // The lobby adds games that only the backend knows.
  ContentGame added{.content = AssetsContentGame::VideoBingos, .gameType = GAME_TYPE_BINGO};
  Config().JoinFamily(added);
  EXPECT_EQ(added.gameType, GAME_TYPE_VIDEO_BINGO);
  EXPECT_EQ(added.lobbyDependency, machine->lobbyDependency);
}

TEST_F(Games, HaveTheirPicturesAndBundles) {
  const auto& listed = stage.Portal().Get<localportal::BundleStore>().Listed;
  const auto isThere = [&](const std::string& bundle) {
    return std::any_of(listed.begin(), listed.end(), [&](const auto& one) { return one.resource_id() == bundle; });
  };
  for (const auto& game : Config().games) {
    EXPECT_TRUE(QFile::exists(QStringLiteral(":/art/%1.png").arg(QString::fromStdString(game->icon)))) << game->icon;
    for (const auto& bundle : game->bundles) EXPECT_TRUE(isThere(bundle)) << bundle;
    if (!game->lobbyDependency) continue;
    for (const auto& bundle : game->lobbyDependency->bundles) EXPECT_TRUE(isThere(bundle)) << bundle;
  }
}

TEST_F(Games, HaveNamesForReports) {
  stage.Get<telemetry::SlotsActionTriggerer>().SetLobby({{13, "Lucky Fair", true, 1}});
  const std::tuple<GameType, const char*, const char*> cases[] = {
      {GAME_TYPE_BINGO, "Ballomar", "bingo"},
      {GAME_TYPE_SLOTS, "13", "slots.luckyfair"},
      {GAME_TYPE_SLOTS, "99", "slots.undefined"},
      {GAME_TYPE_VIDEO_BINGO, "Yum Yum", "videobingo.yum_yum"},
      {GAME_TYPE_POKER_TEXAS_HOLDEM, "vj_poker_texas", "poker"},
      {GAME_TYPE_ROULETTE, "jogo-ruleta_vj", "roulette"},
      {GAME_TYPE_RUMMY, "Rummy Two", "rummy_two"},
  };
  for (const auto& [type, id, name] : cases)
    EXPECT_EQ(stage.Get<GameUtils>().GetGameNameByOpenGame(Operation(type, id)), name);
}

TEST_F(Games, SlotMachinesAreKnownByTheEndOfTheirNames) {
  const auto& machines = stage.Get<GameUtils>();
  EXPECT_EQ(machines.MachineBundle("Fair"), "lucky_fair");
  EXPECT_TRUE(machines.IsMachineEnabled("Lucky Fair"));
  EXPECT_EQ(machines.MachineBundle("Unlucky"), "");
  EXPECT_FALSE(machines.IsMachineEnabled("Unlucky"));
}
