/*
 * Plays through the lobby tiles as a player would: tapping, waiting, leaving and coming back, with
 * slow or broken downloads and a full disk. The Tiles fixture enters the lobby, builds three games
 * and opens a page with four tiles. The tests then read a tile's status by name and check which
 * bundles are on the device and whether a game has opened. Time passes only as the stage is run,
 * so the waits between steps are part of what is tested.
 */
#include <gmock/gmock.h>
#include <google/protobuf/text_format.h>

#include "content/assets_content_manager.h"
#include "core/navigation.h"
#include "engine/files.h"
#include "engine/system.h"
#include "localportal/content/bundle_store.h"
#include "localportal/http.h"
#include "portal/lobby/game_names.h"
#include "portal/lobby/lobby_on_stage.h"
#include "portal/tiles/downloads_tracker.h"
#include "portal/tiles/header/main_header_widget.h"
#include "shell/texts/mobile_localization.h"
#include "stage/full_disk.h"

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

// The constructor brings a test to the page of games. ShowGames stands apart because a test that
// has left the page uses it to come back.
struct Tiles : LobbyStory {
  Tiles() {
    Enter();
    Build("rummy");
    Build("Zazazidu Varor", {"saturday_night"});
    Build("13", {"lucky_fair"});
    ShowGames();
  }
  void ShowGames() {
    auto operation = std::make_shared<liveops_api::Operation>();
    google::protobuf::TextFormat::ParseFromString(Games, operation.get());
    stage.Run(2.1_s);
    TheLobby().GoToCustomLobby(operation);
    stage.Run(1_s);
  }
  std::string StatusOf(const std::string& name) {
    // Qualified because inside this struct plain Tiles names the struct itself. The tiles are
    // looked up anew at each call, as they go and come with the page.
    for (const auto* tile : LobbyStory::Tiles())
      if (tile->Data().Name.toStdString() == name) return tile->Status().toStdString();
    return "gone";
  }
  bool RunUntilStatus(const std::string& name, const std::string& status) {
    return stage.RunUntil([&] { return StatusOf(name) == status; });
  }
  std::string AddressOf(const std::string& bundle) {
    return stage.Portal().Get<localportal::BundleStore>().AddressOf(bundle);
  }
  // So that there is time to see it.
  void SlowDown() {
    for (const char* bundle : {"saturday_night", "videobingo", "videobingo_common", "lucky_fair"})
      Web.Slow(AddressOf(bundle), 60'000);
  }
  bool Has(const std::string& bundle) { return stage.Get<content::AssetsContentManager>().IsFileAvailable(bundle); }
};

}  // namespace

TEST_F(Tiles, DownloadTheirGameAndOpenItIfNothingElseHappened) {
  EXPECT_EQ(StatusOf("rummy"), "ready");
  EXPECT_EQ(StatusOf("tute"), "locked");
  EXPECT_EQ(StatusOf("videobingo"), "remote");
  EXPECT_TRUE(stage.Shows("1 MB"));
  SlowDown();
  stage.Click("videobingo");
  stage.RunUntil([&] { return stage.Find("videobingo")->property("progress").toDouble() > 0.5; });
  EXPECT_EQ(StatusOf("videobingo"), "loading");
  stage.Shot("loading");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Shot("loading German");
  stage.Click("videobingo");  // counts for nothing
  RunUntilStatus("videobingo", "done");
  // The tile shows its success before PlayLater taps it: half a second after "done" the game is
  // still closed, and the 4 seconds below cover the rest of the wait and the opening.
  stage.Run(0.5_s);
  stage.Shot("done");
  EXPECT_FALSE(IsGameOpen());
  stage.Run(4_s);
  EXPECT_TRUE(IsGameOpen());
}

TEST_F(Tiles, DoNotOpenWhatCameTogetherOrWhileThePlayerWentElsewhere) {
  SlowDown();
  stage.Click("videobingo");
  // The second start raises the tracker's count to 2 and marks several downloads, which denies
  // both games their opening.
  stage.Click("slots");
  RunUntilStatus("videobingo", "ready");
  RunUntilStatus("slots", "ready");
  stage.Run(4_s);
  EXPECT_FALSE(IsGameOpen()) << "of two, neither";

  // The tile goes, its download does not. Who comes back sees it, and decides.
  for (const auto& game : stage.Get<content::ContentGameConfig>().games) stage.Get<GameDownloads>().Remove(game);
  Web.Slow(AddressOf("saturday_night"), 20'000);
  stage.Click("videobingo");
  TheLobby().GoBack();
  stage.Run(1_s);
  EXPECT_EQ(StatusOf("videobingo"), "gone");
  ShowGames();
  // The new tile learns of the running download from ProgressOf.
  EXPECT_EQ(StatusOf("videobingo"), "loading");
  RunUntilStatus("videobingo", "ready");
  stage.Run(4_s);
  // The tile that began the download is gone, and the new one has m_isOurs unset, so it never
  // reaches PlayLater.
  EXPECT_FALSE(IsGameOpen());
}

TEST_F(Tiles, NeedRoomOnTheDevice) {
  auto& files = stage.Get<engine::Files>();
  // Exactly the minimum, which is still refused; 201 below is the first whole number that passes.
  files.PretendFreeSpace(200 * Megabyte);
  // Twice, because a refusal must leave nothing behind: DownloadGame returns before it calls
  // Start, so the tile can be tapped again.
  for (int attempt = 0; attempt < 2; ++attempt) {
    stage.Click("videobingo");
    stage.Run(1_s);
    EXPECT_TRUE(stage.Shows("No queda espacio"));
    EXPECT_EQ(StatusOf("videobingo"), "remote");
    stage.Click("BTN_Success");
    stage.Run(1_s);
  }
  files.PretendFreeSpace(201 * Megabyte);
  stage.Click("videobingo");
  RunUntilStatus("videobingo", "done");
}

TEST_F(Tiles, TakeTheirGameOffTheDeviceAfterALongPress) {
  // Longer than the 0.8 seconds that bring the bin further down, so it isn't the length of the
  // press that keeps it away.
  stage.Click("videobingo", 1_s);
  EXPECT_FALSE(stage.Find("videobingo_Remove")) << "there is nothing to remove";
  stage.Click("rummy", 1_s);
  EXPECT_FALSE(stage.Find("rummy_Remove")) << "it came with the app";

  // Makes CanPlay answer no, so that the game doesn't open over the tile that is to be pressed
  // next.
  stage.Get<DownloadsTracker>().OpenedNewWindow = true;
  stage.Click("videobingo");
  RunUntilStatus("videobingo", "ready");
  stage.Click("videobingo", 0.7_s);
  // Together with the press of 0.8 seconds this pins down the limit between a tap and a long
  // press.
  EXPECT_FALSE(stage.Find("videobingo_Remove"));
  stage.Click("videobingo", 0.8_s);
  EXPECT_TRUE(stage.Find("videobingo_Remove"));
  EXPECT_EQ(stage.Get<engine::System>().Vibrations(), 1);
  stage.Shot("removable");
  stage.Click("videobingo");  // only takes the bin away
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("videobingo_Remove"));
  EXPECT_FALSE(IsGameOpen());

  stage.Click("videobingo", 0.8_s);
  stage.Click("videobingo_Remove");
  stage.Run(1_s);
  // The bin only asks; the data stays until the question is answered with yes.
  EXPECT_TRUE(Has("saturday_night"));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_FALSE(Has("saturday_night"));
  EXPECT_TRUE(Has("videobingo")) << "other machines need it";
  EXPECT_EQ(StatusOf("videobingo"), "remote");
}

TEST_F(Tiles, SayThatADownloadFailedAndTryAgain) {
  Web.Cut(AddressOf("saturday_night"), 1000);
  stage.Click("videobingo");
  RunUntilStatus("videobingo", "failed");
  stage.Run(0.5_s);
  stage.Shot("failed");
  EXPECT_FALSE(Has("saturday_night"));
  RunUntilStatus("videobingo", "remote");

  Web.Slow(AddressOf("saturday_night"), 20'000);
  stage.Click("videobingo");
  {
    // The tap came before the disk was full, so DownloadGame's own check has passed and the
    // failure strikes a download under way. The block ends the shortage before the next attempt.
    const stage::FullDisk full(1000);
    RunUntilStatus("videobingo", "failed");
  }
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("No queda espacio"));
  stage.Click("BTN_Success");
  RunUntilStatus("videobingo", "remote");

  Web.ClearSwitches();
  stage.Click("videobingo");
  RunUntilStatus("videobingo", "done");
  stage.Run(4_s);
  // The tracker doesn't count a failure as an end. The two above leave its count at 2, the third
  // download makes it 3 and its end 2 again, so CanPlay says no.
  EXPECT_FALSE(IsGameOpen()) << "after a failure the player opens it";
}

TEST_F(Tiles, AskOnThemselvesWhereAGameWishesIt) {
  std::vector<bool> answers;
  auto* tile = engine::Scenes::FindIn<ShortcutComponent>(stage.Find("slots"));
  const auto ask = [&] { tile->SetConfirmation([&](bool isConfirmed) { answers.push_back(isConfirmed); }); };
  ask();
  stage.Shot("confirmation");
  stage.Click("slots_Close");
  EXPECT_EQ(StatusOf("slots"), "remote");
  ask();
  // Changed while the question is open, which must still take its answer.
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Click("slots_Accept");
  EXPECT_EQ(StatusOf("slots"), "loading");
  // One answer to each question, in order: closing says no, accepting says yes and starts the
  // download.
  EXPECT_THAT(answers, testing::ElementsAre(false, true));
}

TEST_F(Tiles, AllGoWithTheDownloadSettings) {
  stage.Click("videobingo");
  RunUntilStatus("videobingo", "ready");
  stage.Run(4_s);
  // The game came alone and has opened by itself, so it has to be closed before the settings are
  // opened.
  TheLobby().CloseCurrentGame();
  stage.Run(2_s);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::DownloadSettingsScene);
  stage.Run(1_s);
  stage.Click("CHK_WifiDownload");
  stage.Click("CHK_AutoDownload");
  stage.Click("DRP_AutoRemove");
  stage.Run(0.5_s);
  stage.Click("DRP_AutoRemove_2");
  stage.Run(0.5_s);
  stage.Shot("download settings");
  EXPECT_TRUE(stage.Shows("Tras 30 días"));
  // Checked before the deletion, so that its absence afterwards means something.
  EXPECT_TRUE(Has("videobingo"));
  stage.Click("BTN_DeleteContent");
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Shot("empty");
  EXPECT_TRUE(stage.Shows("Tus juegos ocupan 0 MB en este dispositivo."));
  EXPECT_FALSE(Has("saturday_night"));
  // Unlike the bin on a tile, the settings also take what machines share.
  EXPECT_FALSE(Has("videobingo"));
  stage.Click("BTN_Background");
  stage.Run(1_s);
  EXPECT_EQ(StatusOf("videobingo"), "remote");
}

TEST_F(Tiles, StandBesideBannersWhereALobbyHasAHeader) {
  liveops_api::Carousel carousel;
  liveops_api::GameCategories categories;
  for (const char* game : {"rummy", "bingo"}) {
    auto& banner = *carousel.add_banners();
    banner.set_img_url(Web.Address() + "/art/" + game + ".png");
    // The name is turned into a std::string because two char pointers would be compared by
    // address.
    banner.set_title_key(game == std::string("rummy") ? "LOBBY_OTHERS_NOTE" : "LOBBY_BINGO_NOTE");
    *banner.mutable_operation() = *OperationToOpen(liveops_api::GAME_TYPE_RUMMY, "rummy");
  }
  auto& category = *categories.add_game_categories();
  category.set_game_type(liveops_api::GAME_TYPE_SLOTS);
  *category.mutable_operation() = *OperationToOpen(liveops_api::GAME_TYPE_SLOTS, "13");
  auto* header = stage.Scenes().Spawn("MainHeader", *stage.Scenes().Named("LobbyScene"), {{"x", 48}, {"y", 200}});
  engine::Scenes::FindIn<MainHeaderWidget>(header)->SetData(carousel, categories);
  stage.Run(1_s);
  stage.Shot("header");
  stage.Run(5_s);
  stage.Shot("next banner");
  EXPECT_TRUE(stage.Find("BANNER_1"));
  // Both banners open rummy, which is on the device already, so the tap leads into the game
  // without a download.
  stage.Click("BANNER_1");
  stage.RunUntil([&] { return IsGameOpen(); });
}
