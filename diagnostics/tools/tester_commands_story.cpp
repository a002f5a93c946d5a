// What testers write into the console, in the whole app at home.
#include "diagnostics/tools/game_console.h"
#include "liveops/ops_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "shell/texts/mobile_localization.h"
#include "social/friends/recently_played_with.h"

using namespace stage::literals;

namespace {

struct TesterCommands : portal::LobbyStory {
  TesterCommands() {
    Web.Serve("/veltrajuegos/DebugToolsConfiguration.json", R"({"Items": [{"DebugFeatureID": "Console"}]})");
    // The lobby, the shop with its hourly gift, and nothing that opens by itself.
    std::vector<portal::liveops_api::Liveops> content(2);
    const auto read = [](const char* file, portal::liveops_api::Liveops& into) {
      google::protobuf::TextFormat::ParseFromString(engine::Packed::Read(file).Data, &into);
    };
    read("liveops/1-lobby.textproto", content[0]);
    portal::liveops_api::Liveops bonuses;
    read("liveops/3-bonuses.textproto", bonuses);
    for (const auto& moment : bonuses.ops())
      if (moment.key() == "OnShowIAP") *content[1].add_ops() = moment;
    stage.Portal().Get<localportal::LiveOpsContent>().Set(std::move(content));
    Enter({}, "en");
  }
  void Command(const std::string& line) {
    stage.Press(Qt::Key_1);
    stage.Run(0.2_s);
    stage.Type("FLD_Console", line);
    stage.Click("BTN_ConsoleSend");
    stage.Run(1.5_s);
  }
  void ShotInEachLanguage(const std::string& name) {
    for (const char* language : {"es", "de", "en"}) {
      stage.Get<shell::MobileLocalization>().SetLanguage(language);
      stage.Run(1_s);
      stage.Shot(name + " " + language);
    }
  }
};

}  // namespace

TEST_F(TesterCommands, OpenAndCloseWhatNothingElseOpens) {
  for (const char* scene :
       {"ServerErrorScene", "DownloadSettingsScene", "OpinionScene", "FTUESelectFirstGameScene", "FTUEHourlyBonusScene",
        "FTUEAvatarScene", "FTUELeaderboardsScene", "FTUEFriendsScene", "ExtendedCanvasScene"}) {
    Command("open " + std::string(scene));
    ASSERT_TRUE(stage.IsOpen(scene));
    ShotInEachLanguage(scene);
    if (stage.Find("FLD_Opinion"))
      stage.Press(Qt::Key_Escape);  // the 1 would be a word there
    else
      Command("OPEN " + std::string(scene));
    stage.Run(1_s);
    EXPECT_FALSE(stage.IsOpen(scene));
  }
  Command("open LobbyScene");
  EXPECT_TRUE(
      stage.Shows("Screens to open: ServerErrorScene DownloadSettingsScene OpinionScene FTUESelectFirstGameScene "
                  "FTUEHourlyBonusScene FTUEAvatarScene FTUELeaderboardsScene FTUEFriendsScene "
                  "ExtendedCanvasScene SoloLoadingScene"));
  stage.Click("BTN_ConsoleCommands");
  stage.Run(0.5_s);
  stage.Shot("commands");
}

TEST_F(TesterCommands, OpenTutorialsThatFollowThePlayer) {
  Command("open FTUEHourlyBonusScene");
  stage.Click("BTN_BUY");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("Collect them here. New ones come every hour!"));
  stage.Shot("shop");
  stage.Click("BTN_ClosePopup");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("FTUEHourlyBonusScene"));

  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  Command("open FTUEFriendsScene");
  stage.Click("BTN_FRIENDS");
  stage.Run(1.5_s);
  stage.Shot("add friends");
  stage.Run(5_s);
  stage.Shot("recently");
  stage.Click("BTN_AddFriendPage");
  stage.Run(1.5_s);
  stage.Shot("search");
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen("FTUEFriendsScene"));
}

TEST_F(TesterCommands, ShowWhatTheServerSays) {
  Command("server");
  EXPECT_TRUE(stage.Get<liveops::OPSService>().IsOpen());
  stage.Run(2_s);
  stage.Shot("server");
  Command("server");
  EXPECT_FALSE(stage.Get<liveops::OPSService>().IsOpen());
  Command("liveops");
  stage.Shot("liveops");
}

TEST_F(TesterCommands, BringCompanyNoticesAndAWheelToLookAt) {
  auto& recent = stage.Get<social::RecentlyPlayedWith>();
  Command("recent add");
  Command("recent add");
  EXPECT_EQ(recent.Users().size(), 2u);
  Command("recent clear");
  EXPECT_TRUE(recent.Users().empty());

  Command("toast 50 Half of it");
  EXPECT_TRUE(stage.Shows("50%"));
  EXPECT_FALSE(stage.Find("BTN_Claim"));
  stage.Shot("half");
  Command("toast 100 All of it");
  stage.Shot("all");
  stage.Click("BTN_Claim");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("ToastsScene"));

  for (const char* skin : {"normal", "valentines", "Xmas", "easter"}) {
    Command("wheel " + std::string(skin));
    ASSERT_TRUE(stage.IsOpen("SuperDailyBonusScene"));
    EXPECT_FALSE(stage.Find("BTN_PaySpin"));
    stage.Shot(skin);
    stage.Press(Qt::Key_Escape);
    stage.Run(1_s);
    EXPECT_FALSE(stage.IsOpen("SuperDailyBonusScene"));
  }
}
