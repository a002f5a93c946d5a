#include <gmock/gmock.h>
#include <quillongames/api/liveops/operation.pb.h>

#include <set>

#include "content/assets_content_manager.h"
#include "shell/loading/loading_controller.h"
#include "shell/loading/loading_tip_data.h"
#include "shell/notices/error_message_manager.h"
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
  EXPECT_TRUE(stage.Shows("Sin conexión"));
  stage.Get<shell::MobileLocalization>().SetLanguage("fr");
  EXPECT_TRUE(stage.Shows("Pas de connexion")) << "an open screen speaks the new language";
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

STORY(Loading, FollowsADownloadAndGoesWithItsEnd) {
  struct : engine::Owner {
  } opener;
  auto& bundles = stage.Get<content::AssetsContentManager>();
  bundles.Initialize(content::PRODUCT_ID);
  bundles.LoadDependencies({});
  stage.Run(0.2_s);

  double farthest = 0;
  stage.Open<shell::LoadingController>(
      {.OnStart = {&opener, [&](shell::LoadingController& loading) {
                     bundles.GetAsync({"saturday_night"},
                                      {&loading, [&](const content::AssetsContentManagerHandler& handler) {
                                         loading.OnProgressChanged(handler);
                                         farthest = std::max(farthest, loading.property("progress").toDouble());
                                       }});
                   }}});
  stage.RunUntil([&] { return !stage.IsOpen("LoadingScene"); });
  EXPECT_EQ(farthest, 1);
  EXPECT_TRUE(bundles.IsFileAvailable("saturday_night"));
}

STORY(Loading, ShowsHowFarItIs) {
  using content::HandlerNotification;
  auto& loading = stage.Open<shell::LoadingController>();
  loading.OnProgressChanged({.P = 37.5, .Notification = HandlerNotification::Progress});
  loading.OnProgressChanged({.Notification = HandlerNotification::Error});  // whoever asked for it decides
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("37 %"));
  EXPECT_FALSE(loading.IsClosing());
}

STORY(Loading, ATipSuitsTheGame) {
  stage.Get<shell::MobileLocalization>().SetLanguage("en");
  std::set<std::string> tips;
  for (int i = 0; i < 200; ++i) tips.insert(shell::LoadingTipData::GetRandomTip(liveops::GAME_TYPE_SLOTS));
  EXPECT_EQ(tips.size(), 4);
  EXPECT_TRUE(tips.contains("A wild symbol can stand for almost any other."));
  EXPECT_EQ(shell::LoadingTipData::GetRandomTip(liveops::GAME_TYPE_INVALID), "");
}

STORY(Shared, TabsAndErrorsOfTheSharedScreens) {
  struct : engine::Owner {
  } listener;
  std::vector<int> chosen;
  const auto opening = stage.Scenes().Load("GalleryScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  opening.Loaded()->Listen(&listener, "TABS_Inbox", engine::Gesture::Kind::Select,
                           [&](const engine::Gesture& gesture) { chosen.push_back(gesture.Value.toInt()); });
  stage.Click("TAB_Shared");
  stage.Click("TAB_2");
  stage.Click("TAB_2");
  EXPECT_THAT(chosen, ElementsAre(2));
  EXPECT_TRUE(stage.Shows("Deine Anfragen"));
  EXPECT_FALSE(stage.Shows("Tus mensajes"));

  auto* errors = engine::Scenes::FindIn<shell::ErrorMessageManager>(opening.Loaded());
  errors->ShowErrorMessage("Las fichas no alcanzan para esta mesa");
  stage.Run(1_s);
  errors->ShowErrorMessage("Diese Karte kannst du gerade nicht ablegen");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("Diese Karte"));
  stage.Shot("error");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("Diese Karte"));
}
