// The web page inside the app, and the support page outside of it.
#include <gmock/gmock.h>

#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/doors/web_view.h"
#include "engine/files.h"
#include "engine/system.h"
#include "shell/toolkit/web/contact_cs.h"
#include "shell/toolkit/web/web_view_service.h"
#include "stage/stage.h"

using engine::Nothing;
using engine::Result;
using shell::WebViewService;
using namespace stage::literals;
using testing::ElementsAre;

namespace {

// Opens pages and notes what it hears of them.
struct Reader : engine::Owner {
  explicit Reader(stage::Stage& stage) : Stage(stage) {}
  void Open(const std::string& name, const std::string& url, QQuickItem* parent = nullptr) {
    const auto note = [this, name](const char* what) {
      return engine::Reply<Nothing>(this, [this, name, what](const Result<Nothing>& result) {
        Heard.push_back(name + " " + what + (result ? "" : " not"));
      });
    };
    Stage.Get<WebViewService>().OpenWebView(url, parent, note("loaded"), note("closed"));
  }
  std::vector<std::string> Heard;
  stage::Stage& Stage;
};

}  // namespace

STORY(WebPage, OpensAndIsClosedByThePlayer) {
  auto& view = stage.Get<engine::PlayWebView>();
  auto& service = stage.Get<WebViewService>();
  Reader reader(stage);
  reader.Open("game", "https://games.test/1");
  stage.Run(0.1_s);
  EXPECT_TRUE(service.IsShowing());
  EXPECT_THAT(reader.Heard, ElementsAre("game loaded"));

  stage.Expect("there is already an active web view");
  reader.Open("second", "https://games.test/2");
  stage.Run(0.1_s);
  EXPECT_EQ(view.Url(), "https://games.test/1");
  EXPECT_THAT(reader.Heard, ElementsAre("game loaded", "second loaded not", "second closed not"));
  reader.Heard.clear();

  view.TellClosed();
  stage.Run(0.1_s);
  EXPECT_THAT(reader.Heard, ElementsAre("game closed"));
  EXPECT_EQ(service.GetCurrentWebView(), nullptr);
  service.DisposeCurrentWebView();  // does no harm

  reader.Heard.clear();
  reader.Open("dying", "https://games.test/3");
  stage.Run(0.1_s);
  view.TellBroken();
  stage.Run(0.1_s);
  EXPECT_THAT(reader.Heard, ElementsAre("dying loaded", "dying closed not"));
  EXPECT_FALSE(view.IsOpen()) << "what is left of it would lie over the next screen";
}

STORY(WebPage, ThatComesInPlaceOfAnotherIsTheOnlyOneHeard) {
  auto& view = stage.Get<engine::PlayWebView>();
  view.FinishWith(0);
  Reader reader(stage);
  reader.Open("slow", "https://games.test/slow");
  stage.Run(0.1_s);
  reader.Open("next", "https://games.test/next");
  stage.Run(0.1_s);
  EXPECT_THAT(reader.Heard, testing::UnorderedElementsAre("slow loaded not", "slow closed not"));
  reader.Heard.clear();
  view.TellFinished(404);
  EXPECT_THAT(reader.Heard, ElementsAre("next loaded not"));

  auto& service = stage.Get<WebViewService>();
  service.HideCurrentWebView();
  EXPECT_FALSE(service.IsShowing());
  stage.Expect("there is no active web view");
  service.ShowCurrentWebView();

  reader.Open("left", "https://games.test/left");
  service.DisposeCurrentWebView();
  EXPECT_FALSE(view.IsOpen()) << "it would lie over the next screen";
}

STORY(WebPage, LiesWhereItsItemIsAndGoesWithIt) {
  auto& view = stage.Get<engine::PlayWebView>();
  Reader reader(stage);
  const auto opening = stage.Scenes().Load("GalleryScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  reader.Open("game", "https://games.test/1", stage.Find("TAB_Buttons"));
  stage.Run(0.1_s);
  EXPECT_TRUE(view.WasAsked("SetFrame"));
  EXPECT_TRUE(view.IsOpen());
  stage.Scenes().Unload("GalleryScene");
  stage.Run(0.1_s);
  EXPECT_FALSE(view.IsOpen());
  EXPECT_FALSE(stage.Get<WebViewService>().IsShowing());

  reader.Heard.clear();
  reader.Open("file", "file:///etc/passwd");
  EXPECT_FALSE(view.IsOpen());
  EXPECT_EQ(reader.Heard.front(), "file loaded not");
}

STORY(Support, IsToldWhoAsksAndWithWhichLog) {
  using namespace shell::ContactCS;
  stage.Get<engine::Device>().Pretend([](auto& facts) {
    facts.Platform = "Android";
    facts.AppVersion = "1.2.3";
  });
  stage.Run(0.1_s);  // the keyring opens
  stage.Get<core::PlayerPrefService>().SetString("LASTUSERNAME", "Ana & Co");
  const auto opened = [&] {
    ShowCustomerService(ContactSupportOrigin::LoginScreen);
    return stage.Get<engine::System>().Opened().back();
  };
  const std::string known = stage.App().Setting("web") +
                            "/es?platform=android&app_version=1.2.3&is_webgl=0&referer=LoginScreen"
                            "&username=Ana%20%26%20Co";
  EXPECT_EQ(opened(), known + "&filename=");
  auto& files = stage.Get<engine::Files>();
  files.MakeFolder("DebugLogs/CompressedLogs");
  EXPECT_EQ(opened(), known);
  files.Write("DebugLogs/CompressedLogs/notes.txt", "x");
  files.Write("DebugLogs/CompressedLogs/log 7.zip", "x");
  EXPECT_EQ(opened(), known + "&filename=log%207.zip");
}
