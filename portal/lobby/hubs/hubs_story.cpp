#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "net/login_event.h"
#include "portal/lobby/hubs/popups_manager.h"
#include "portal/lobby/start.h"
#include "shell/neighbours.h"
#include "shell/popup/question.h"
#include "shell/screen_events.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using namespace shell::PopupEvents;
using shell::BlockingScreenEvents::OnShowBlockScreen;
using shell::LoadingScreenEvents::OnShowLoadingScreen;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Asker : engine::Owner {
  explicit Asker(stage::Stage& stage) : Bus(stage.Get<core::UiBus>()) {
    portal::Start();
    stage.Run(0.1_s);
  }
  shell::Callback<> Tell(std::string what) {
    return {this, [this, what] { Told.push_back(what); }};
  }
  core::UiBus& Bus;
  std::vector<std::string> Told;
};

}  // namespace

STORY(PopupsManager, AsksForARatingOnceForEachWin) {
  struct Rating : portal::IRateApp {
    bool IsAvailable(const std::string& point, const shell::Callback<>&) override {
      Asked.push_back(point);
      return true;
    }
    std::vector<std::string> Asked;
  };
  Asker asker(stage);
  std::vector<bool> answers;
  const OnShowRateAppPopup request{.decissionPoint = shell::RateUpDecissionPoints::On_Game_Player_Win,
                                   .isAvaliableCallback = {&asker, [&](bool is) { answers.push_back(is); }}};
  stage.Get<core::PlayerPrefService>().SetInt(core::PlayerPrefUtils::PlayerWinKey, 1);
  asker.Bus.Send(request);
  EXPECT_THAT(answers, ElementsAre(false));  // there is nothing yet to ask with
  answers.clear();

  auto& rating = stage.App().Put<portal::IRateApp>(std::make_unique<Rating>());
  stage.Expect("There is no scene called RateAppScene");
  stage.Get<core::PlayerPrefService>().SetInt(core::PlayerPrefUtils::PlayerWinKey, 1);
  asker.Bus.Send(request);
  asker.Bus.Send(request);
  EXPECT_THAT(answers, ElementsAre(true));
  EXPECT_THAT(static_cast<Rating&>(rating).Asked, ElementsAre("On_Game_Player_Win", "On_Game_Player_Win"));
}

STORY(Curtain, TellsWhenItHasFallen) {
  Asker asker(stage);
  asker.Bus.Send(OnShowLoadingScreen{true, asker.Tell("down")});
  stage.Run(0.3_s);
  EXPECT_THAT(asker.Told, IsEmpty());
  stage.Run(0.2_s);
  EXPECT_THAT(asker.Told, ElementsAre("down"));
  stage.Shot("down");
  asker.Bus.Send(OnShowLoadingScreen{false, asker.Tell("up")});
  stage.Run(0.5_s);
  EXPECT_THAT(asker.Told, ElementsAre("down", "up"));
}

STORY(Blocker, HoldsTheScreenUntilSomebodyHasSignedIn) {
  Asker asker(stage);
  shell::Ask({.title = "INFO", .success = "ACCEPT", .SuccessAction = asker.Tell("answered")});
  stage.Run(0.4_s);
  asker.Bus.Send(OnShowBlockScreen{true, true});
  stage.Run(0.1_s);
  stage.Shot("blocked");
  stage.Click("BTN_Success");
  EXPECT_THAT(asker.Told, IsEmpty());
  stage.Get<core::F7nBus>().Send(net::OnLoginEvent());
  stage.Run(1_s);  // no double-click
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_THAT(asker.Told, ElementsAre("answered"));
}

STORY(Toasts, TellOneThingAtATimeAndGo) {
  const auto tell = [&](const char* key, bool isPositive) {
    stage.Get<shell::IToasts>().ShowToast(shell::MobileLocalization::Get(key), isPositive);
    stage.Run(1_s);
    stage.Shot(key);
  };
  tell("CONNECT_FB_SUCCESS", true);
  EXPECT_TRUE(stage.IsOpen("ToastsScene"));
  tell("CONNECT_FAILED", false);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("CONNECT_FB_SUCCESS")));
  stage.Run(3_s);
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("CONNECT_FB_SUCCESS")));
  tell("CONNECT_FAILED", false);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("CONNECT_FAILED")));
}
