#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "content/assets_content_manager.h"
#include "core/event_bus.h"
#include "engine/files.h"
#include "localportal/content/bundle_store.h"
#include "localportal/http.h"
#include "portal/lobby/shortcut_component.h"
#include "portal/lobby/start.h"
#include "portal/lobby/the_lobby_controller.h"
#include "portal/lobby/the_lobby_director.h"
#include "portal/tiles/downloads_tracker.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using namespace portal;

namespace {

constexpr int64_t Megabyte = 1 << 20;

// Of these games, video bingo and the slot machine are not on the device yet.
constexpr const char* Games = R"(
  show_lobby { custom_lobby { game_type: GAME_TYPE_OTHERS
    set { small_asset_url: "rummy" op { open_game { game { game_type: GAME_TYPE_RUMMY internal_id: "rummy" } } } }
    set { small_asset_url: "videobingo"
          op { open_game { game { game_type: GAME_TYPE_VIDEO_BINGO internal_id: "Zazazidu Varor" } } } }
    set { small_asset_url: "tute" badge: LOBBY_ELEMENT_BADGE_LOCKED
          op { open_game { game { game_type: GAME_TYPE_TUTE internal_id: "tute" } } } }
    set { small_asset_url: "slots" op { open_game { game { game_type: GAME_TYPE_SLOTS internal_id: "13" } } } }
  } })";

struct Tiles : stage::Story, engine::Owner {
  Tiles() {
    stage::SignIn(stage);
    Start();
    auto& manager = stage.Get<content::AssetsContentManager>();
    bool hasList = false;
    manager.Initialize(content::PRODUCT_ID);
    manager.LoadDependencies({this, [&](const auto& done) { hasList = done.Ok; }});
    stage.RunUntil([&] { return hasList; });
    stage.Scenes().Load("LobbyScene");
    stage.RunUntil([] { return TheLobbyDirector::Instance() != nullptr; });
    TheLobbyDirector::Instance()->PauseShowLiveOpsPopups();
    TheLobbyDirector::Instance()->Initialize();
    // A game that runs, though it plays nothing.
    for (const auto& game : stage.Get<content::ContentGameConfig>().games) game->scene_name = "ProbeScene";
    ShowGames();
  }
  void ShowGames() {
    auto operation = std::make_shared<liveops_api::Operation>();
    google::protobuf::TextFormat::ParseFromString(Games, operation.get());
    stage.Run(2.1_s);
    TheLobbyController::Instance()->GoToCustomLobby(operation);
    stage.Run(1_s);
  }
  ShortcutComponent& Tile(const std::string& name) {
    for (auto* tile : engine::Scenes::AllIn<ShortcutComponent>(stage.Scenes().Named("LobbyScene")))
      if (tile->Data().Name.toStdString() == name) return *tile;
    throw std::runtime_error("There is no such tile");
  }
  std::string StatusOf(const std::string& name) { return Tile(name).Status().toStdString(); }
  bool RunUntilStatus(const std::string& name, const std::string& status) {
    return stage.RunUntil([&] { return StatusOf(name) == status; });
  }
  localportal::Http& Web() { return stage.Portal().Get<localportal::Http>(); }
  std::string AddressOf(const std::string& bundle) {
    return stage.Portal().Get<localportal::BundleStore>().AddressOf(bundle);
  }
  bool IsPlaying() { return stage.IsOpen("ProbeScene"); }
};

}  // namespace

TEST_F(Tiles, DownloadTheirGameAndOpenItIfNothingElseHappened) {
  EXPECT_EQ(StatusOf("rummy"), "ready");
  EXPECT_EQ(StatusOf("tute"), "locked");
  EXPECT_EQ(StatusOf("videobingo"), "remote");
  EXPECT_TRUE(stage.Shows("1 MB"));
  Web().Slow(AddressOf("saturday_night"), 50'000);
  stage.Click("videobingo");
  stage.RunUntil([&] { return Tile("videobingo").property("progress").toDouble() > 0.5; });
  EXPECT_EQ(StatusOf("videobingo"), "loading");
  stage.Shot("loading");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Shot("loading German");
  stage.Click("videobingo");  // counts for nothing
  RunUntilStatus("videobingo", "done");
  stage.Run(0.5_s);
  stage.Shot("done");
  EXPECT_FALSE(IsPlaying());
  stage.Run(4_s);
  EXPECT_TRUE(IsPlaying());
}
