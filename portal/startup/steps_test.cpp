#include "portal/startup/steps.h"

#include <gmock/gmock.h>

#include "content/remote_service.h"
#include "core/storage/date_text.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "localportal/http.h"
#include "portal/startup/force_update_step.h"
#include "portal/startup/remote_configuration_step.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"
#include "telemetry/tracking/tracking_service.h"

using namespace stage::literals;
using core::PlayerPrefService;
using testing::ElementsAre;

namespace {

struct PortalSteps : stage::Story {
  template <class Step>
  void Run() {
    Step step;
    bool hasCompleted = false;
    step.Initialize(core::StartupRun({&step, [&](const auto& ended) { hasCompleted = ended.Ok; }}));
    stage.RunUntil([&] { return hasCompleted; });
  }
  // Starts the app so many days after the first start; tells what the statistics hear.
  std::vector<std::string> StartAfter(int days) {
    auto& analytics = stage.Get<engine::PlayEngineAnalytics>();
    analytics.ForgetCalls();
    stage.Loop().SetUtc(m_first + std::chrono::days(days) + std::chrono::seconds(1));
    Run<portal::UpdateClientSessions_StartupElement>();
    return analytics.Calls();
  }
  engine::Loop::Wall m_first = stage.Loop().Utc();
};

}  // namespace

TEST_F(PortalSteps, CountStartsAndPlayersWhoComeBack) {
  stage.Get<telemetry::TrackingService>().Init();
  const auto& preferences = stage.Get<PlayerPrefService>();
  EXPECT_THAT(StartAfter(0), ElementsAre());
  EXPECT_EQ(core::ReadDate(preferences.GetString("DATE_FIRST_SESSION")),
            std::chrono::floor<std::chrono::seconds>(stage.Loop().Utc()));
  m_first = stage.Loop().Utc();
  EXPECT_THAT(StartAfter(0), ElementsAre("CustomEvent SECOND_SESSION"));
  EXPECT_THAT(StartAfter(40), ElementsAre("CustomEvent D1RET"));
  EXPECT_THAT(StartAfter(40), ElementsAre("CustomEvent D7RET"));
  EXPECT_THAT(StartAfter(13), ElementsAre());
  EXPECT_THAT(StartAfter(14), ElementsAre("CustomEvent D14RET"));
  EXPECT_THAT(StartAfter(31), ElementsAre("CustomEvent D30RET"));
  EXPECT_THAT(StartAfter(99), ElementsAre());
  EXPECT_EQ(preferences.GetInt("CLIENT_SESSIONS"), 8);
}

TEST_F(PortalSteps, SpeakTheChosenLanguageOrTheDevices) {
  auto& texts = stage.Get<shell::MobileLocalization>();
  const auto languageOn = [&](const char* device) {
    stage.Get<engine::Device>().Pretend([&](auto& facts) { facts.Language = device; });
    Run<portal::Language_StartupElement>();
    return texts.CurrentLanguage();
  };
  EXPECT_EQ(languageOn("de"), "de");
  EXPECT_EQ(languageOn("ja"), "es");
  EXPECT_FALSE(stage.Get<PlayerPrefService>().HasKey("LANGUAGE"));
  stage.Get<PlayerPrefService>().SetString("LANGUAGE", "pt");
  EXPECT_EQ(languageOn("de"), "pt");
}

TEST_F(PortalSteps, AskFiveTimesForTheConfiguration) {
  auto& web = stage.Portal().Get<localportal::Http>();
  stage.Device().Settings["web"] = web.Address();
  stage.Restart();
  portal::RemoteConfigurationLoader_StartupElement step;
  step.setProperty("remoteConfigType", portal::RemoteConfigurationLoader_StartupElement::ABTest);
  std::vector<std::string> ended;
  const auto run = [&] {
    step.Initialize(core::StartupRun({&step, [&](const auto& how) { ended.push_back(how.Error); }}));
    stage.Run(1_s);
  };
  web.Fail("", 503, 5);
  run();
  EXPECT_EQ(web.RequestsOf("/abtests.json").size(), 5u);
  web.Fail("", 404, 5);  // somebody has taken it away
  run();
  web.ClearSwitches();
  run();
  EXPECT_NE(stage.Get<content::RemoteService>().RemoteABTestsData(), "");
  web.Serve("/abtests.json", {});  // or emptied it
  run();
  EXPECT_THAT(ended, ElementsAre("COULD_NOT_LOAD_CONFIGURATION", "", "", ""));
}

TEST(ForceUpdate, ComparesVersionsByTheirNumbers) {
  const auto isMet = [](const char* required, const char* own, bool isForced = true) {
    return portal::ForceUpdate{.Android = {{required, isForced, {}}}}.IsMetBy(own);
  };
  EXPECT_EQ(isMet("2.9.5", "2.10.0"), true);
  EXPECT_EQ(isMet("2.9.5", "2.9.5"), true);
  EXPECT_EQ(isMet("2.9.5", "2.9"), false);
  EXPECT_EQ(isMet("2.9.5", "2.9.4"), false);
  EXPECT_EQ(isMet("2.9.5", "1", false), true);
  EXPECT_TRUE(isMet("soon", "2.9.4")) << "whom it keeps out, nobody knows";
}
