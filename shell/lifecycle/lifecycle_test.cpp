#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "engine/device.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/preferences.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "localportal/tracking/tracking.h"
#include "shell/lifecycle/app_tracking.h"
#include "shell/lifecycle/background_manager.h"
#include "shell/notices/connection_service.h"
#include "shell/portal_events.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"
#include "telemetry/start.h"

using namespace stage::literals;
using shell::BackgroundManager;
using testing::ElementsAre;

namespace {

// Counts the sessions that end because the app starts anew.
struct Restarts : engine::Owner {
  explicit Restarts(stage::Stage& stage) : m_stage(stage) {
    stage.Get<core::GameManager>().SetNewState(core::GameState::MainLobby);
    stage.Run(0.1_s);
    stage.Get<core::UiBus>().On<shell::OnSessionFinished>(this, [this](const auto&) { ++Count; });
  }
  void Away(stage::Duration time) {
    Leave();
    m_stage.Run(time);
    Return();
  }
  void Leave() {
    m_stage.Get<engine::System>().TellFocus(false);
    m_stage.Get<engine::System>().TellPause(true);
  }
  void Return() {
    m_stage.Get<engine::System>().TellPause(false);
    m_stage.Get<engine::System>().TellFocus(true);
  }
  int Count = 0;

 private:
  stage::Stage& m_stage;
};

std::vector<std::string> Tracked(const stage::Stage& stage) {
  std::vector<std::string> names;
  for (const auto& action : localportal::TrackedActions(const_cast<stage::Stage&>(stage).Portal()))
    names.push_back(action.action_name());
  return names;
}

}  // namespace

STORY(Background, TooLongAwayStartsTheAppAnew) {
  stage.Portal().Get<localportal::Http>().Fail("/background.json", 404);
  stage.Get<BackgroundManager>();
  Restarts restarts(stage);
  restarts.Away(29_s);
  EXPECT_EQ(restarts.Count, 0);
  stage.Get<engine::System>().TellFocus(false);  // another window lies beside ours
  stage.Run(1000_s);
  stage.Get<engine::System>().TellFocus(true);
  EXPECT_EQ(restarts.Count, 0);
  restarts.Away(31_s);
  EXPECT_EQ(restarts.Count, 1);

  stage.Get<core::GameManager>().SetNewState(core::GameState::Loading);
  restarts.Away(31_s);
  EXPECT_EQ(restarts.Count, 1) << "it is starting already";
}

STORY(Background, ANewLanguageOfTheDeviceDoesToo) {
  stage.Get<BackgroundManager>();
  Restarts restarts(stage);
  stage.Get<engine::System>().TellFocus(false);
  stage.Get<engine::Device>().Pretend([](auto& device) { device.LanguageCode3 = "ita"; });
  stage.Get<engine::System>().TellFocus(true);
  EXPECT_EQ(restarts.Count, 1);
}

STORY(Background, NotWhileTheAppHasSentThePlayerOut) {
  stage.Get<BackgroundManager>();
  Restarts restarts(stage);
  auto& bus = stage.Get<core::UiBus>();
  bus.Send(shell::PaymentStarted());
  restarts.Away(1000_s);
  bus.Send(shell::LinkStarted());
  restarts.Leave();
  stage.Run(1000_s);
  bus.Send(shell::LinkCompleted());
  stage.Run(10_s);
  restarts.Return();
  EXPECT_EQ(restarts.Count, 0);
  restarts.Away(1000_s);
  EXPECT_EQ(restarts.Count, 1);
}

STORY(Background, TheLimitComesFromThePortalAndMustBeOne) {
  const std::pair<const char*, double> cases[] = {
      {R"({"BackgroundTimeout": 600})", 600}, {R"({"BackgroundTimeout": 0})", 30}, {"{}", 30}, {"<html>", 30}};
  auto& web = stage.Portal().Get<localportal::Http>();
  for (const auto& [body, seconds] : cases) {
    web.Serve("/background.json", body);
    stage.Restart();
    auto& watchdog = stage.Get<BackgroundManager>();
    stage.Run(0.1_s);
    EXPECT_EQ(watchdog.MaxTimePaused(), seconds) << body;
  }
}

STORY(AppTracking, TellsOfOpeningAndGoingToTheBackground) {
  telemetry::Start();
  stage.Get<shell::TrackAppFocusScreenViewEvents>();
  stage.Run(0.5_s);
  EXPECT_THAT(Tracked(stage), ElementsAre("app.open", "app.foreground"));

  auto& system = stage.Get<engine::System>();
  system.TellFocus(false);  // a keyboard
  system.TellFocus(true);
  system.TellFocus(false);
  system.TellPause(true);
  system.TellPause(false);
  system.TellFocus(true);
  stage.Run(0.5_s);
  EXPECT_THAT(Tracked(stage), ElementsAre("app.open", "app.foreground", "app.background"));
}

STORY(AppTracking, TellsWhereANewcomerTaps) {
  telemetry::Start();
  stage.Get<shell::TapTrackingService>();
  stage.Open<stage::ProbeController>();
  stage.Click("BTN_Probe");  // its middle lies at 960, 548
  stage.Run(0.1_s);
  const auto actions = localportal::TrackedActions(stage.Portal());
  ASSERT_EQ(actions.size(), 1);
  EXPECT_EQ(actions[0].action_name(), "userTap");
  EXPECT_THAT(actions[0].meta(), testing::StartsWith(R"({"x":0.5,"y":0.49)"));

  stage.Get<engine::Preferences>().SetInt("CLIENT_SESSIONS", 3);
  stage.Restart();
  stage.Get<shell::TapTrackingService>();
  stage.Open<stage::ProbeController>();
  stage.Click("BTN_Probe");
  stage.Run(0.1_s);
  EXPECT_EQ(localportal::TrackedActions(stage.Portal()).size(), 1);
}

STORY(Connection, IsThereWhenAnyServerAnswers) {
  struct : engine::Owner {
  } asker;
  std::vector<bool> answers;
  auto& http = stage.Portal().Get<localportal::Http>();
  const auto ask = [&] {
    stage.Get<shell::ConnectionService>().CheckConnection(&asker, [&](bool isThere) { answers.push_back(isThere); });
    stage.Run(0.1_s);
  };
  http.Fail("/connection", 500);
  ask();
  http.Stop();
  ask();
  EXPECT_THAT(answers, ElementsAre(true, false));
}
