#include <gmock/gmock.h>
#include <quillongames/api/liveops/operation.pb.h>

#include <set>

#include "shell/loading/loading_controller.h"
#include "shell/loading/loading_tip_data.h"
#include "shell/notices/notice_controllers.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::Callback;
using testing::ElementsAre;
namespace liveops = quillongames::api::liveops;

STORY(Notices, HandBackThePlayersChoice) {
  struct : engine::Owner {
    std::vector<std::string> Told;
    Callback<> Tell(const char* what) {
      return {this, [this, what] { Told.push_back(what); }};
    }
  } opener;
  const shell::LostConnectionModel lost{.SuccessAction = opener.Tell("success"), .DeniedAction = opener.Tell("denied")};

  stage.Open<shell::LostConnectionController>(lost);
  stage.Run(0.4_s);
  stage.Click("BTN_SuccessBlue");
  stage.Run(0.4_s);
  stage.Open<shell::LostConnectionController>(lost);
  stage.Run(0.4_s);
  stage.Click("BTN_Close");
  stage.Run(0.4_s);
  EXPECT_THAT(opener.Told, ElementsAre("denied", "success"));

  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Open<shell::ServerErrorController>({.BgClickable = false, .SuccessAction = opener.Tell("error seen")});
  stage.Run(0.4_s);
  EXPECT_EQ(stage.Find("BTN_Close"), nullptr);
  stage.Click("BTN_SuccessBlue");
  EXPECT_EQ(opener.Told.back(), "error seen");
}

STORY(Loading, ShowsHowFarItIs) {
  struct : engine::Owner {
  } opener;
  bool hasStarted = false;
  auto& loading = stage.Open<shell::LoadingController>(
      {.OnStart = {&opener, [&](shell::LoadingController&) { hasStarted = true; }}});
  stage.Run(0.1_s);
  EXPECT_TRUE(hasStarted);
  using content::HandlerNotification;
  loading.OnProgressChanged({.P = 37.5, .Notification = HandlerNotification::Progress});
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("37 %"));
  stage.Shot("some of it");
  loading.OnProgressChanged({.Notification = HandlerNotification::Error});  // whoever asked for it decides
  EXPECT_FALSE(loading.IsClosing());
  loading.OnProgressChanged({.P = 100, .Notification = HandlerNotification::Completed});
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen("LoadingScene"));
}

STORY(Loading, ATipSuitsTheGame) {
  stage.Get<shell::MobileLocalization>().SetLanguage("en");
  std::set<std::string> tips;
  for (int i = 0; i < 200; ++i) tips.insert(shell::LoadingTipData::GetRandomTip(liveops::GAME_TYPE_SLOTS));
  EXPECT_EQ(tips.size(), 3);
  EXPECT_TRUE(tips.contains("A wild symbol can stand for almost any other."));
  EXPECT_EQ(shell::LoadingTipData::GetRandomTip(liveops::GAME_TYPE_INVALID), "");
}
