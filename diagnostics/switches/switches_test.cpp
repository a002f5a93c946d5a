/*
 * Feeds the handler with configurations as text and with sign-ins, and checks which features open.
 * The last test goes through the startup step instead and measures how long it holds up the start
 * when the file is late, present or missing.
 */
#include <gmock/gmock.h>

#include "core/startup/debug_tools.h"
#include "diagnostics/switches/in_app_debug_tools_configuration_handler.h"
#include "engine/device.h"
#include "localportal/http.h"
#include "net/session_service.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using diagnostics::InAppDebugToolsConfigurationHandler;

namespace {

constexpr const char* File = "/veltrajuegos/DebugToolsConfiguration.json";

struct DebugSwitches : stage::Story {
  InAppDebugToolsConfigurationHandler& Handler() { return stage.Get<InAppDebugToolsConfigurationHandler>(); }
  bool Opens(const std::string& conditions) {
    Handler().ReadConfiguration(R"({"Items": [{"DebugFeatureID": "x", "Conditions": [)" + conditions + "]}]}");
    return Handler().IsOpen("x");
  }
  std::string Is(const std::string& variable, const std::string& value) {
    return R"({"Variable": ")" + variable + R"(", "Value": ")" + value + "\"}";
  }
};

}  // namespace

TEST_F(DebugSwitches, OpenWhatTheConditionsSay) {
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Platform = "Android"; });
  EXPECT_TRUE(Opens(""));
  EXPECT_TRUE(Opens(Is("Platform", "android")));
  // 6 is the place of IsEditor in the enum, and its value is False; names and values match in any
  // letter case.
  EXPECT_TRUE(Opens(Is("platform", "Android") + "," + Is("6", "FALSE")));
  EXPECT_TRUE(Opens(Is("UserID", ""))) << "nobody has signed in yet";
  EXPECT_FALSE(Opens(Is("Platform", "Android") + "," + Is("UserName", "ana")));
  EXPECT_FALSE(Opens(Is("ShoeSize", "")));
  Handler().ReadConfiguration(R"({"Items": [{"DebugFeatureID": "x", "Conditions": [)" + Is("UserID", "") +
                              R"(]}, {"DebugFeatureID": "x", "Conditions": [)" + Is("UserID", "7") + "]}]}");
  EXPECT_TRUE(Handler().IsOpen("x")) << "one entry is enough";
  // This isn't JSON, so the earlier configuration is dropped and x closes.
  Handler().ReadConfiguration("<html>");
  EXPECT_FALSE(Handler().IsOpen("x"));
}

TEST_F(DebugSwitches, CloseForWhoeverComesNext) {
  struct : engine::Owner {
  } tool;
  std::vector<bool> told;
  const auto signIn = [&](const std::string& name) {
    net::OnLoginEvent event{.Username = name, .Token = "t", .UserId = name + "-id"};
    // The session is filled before the event goes out, because the handler asks the session for
    // the name while it handles the event.
    stage.Get<net::SessionService>().FillWithLoginData(event);
    stage.Get<core::F7nBus>().Send(event);
    stage.Run(0.5_s);
  };
  Handler().AddListener(&tool, "x", [&](bool isOpen) { told.push_back(isOpen); });
  // Nobody is signed in yet, so x stays closed and the listener hears nothing; the first true
  // comes with Tester, which matches tester in any letter case.
  Opens(Is("UserName", "tester"));
  signIn("Tester");
  EXPECT_TRUE(stage.IsOpen("DebugToolsScene"));
  signIn("ana");
  signIn("tester");
  EXPECT_THAT(told, testing::ElementsAre(true, false, true));
}

TEST_F(DebugSwitches, KeepNobodyWaitingForLong) {
  auto& web = stage.Portal().Get<localportal::Http>();
  const auto secondsOf = [&](core::InAppDebugTools_StartupElement& step) {
    const double began = stage.Loop().RealTime();
    bool isDone = false;
    step.Initialize(core::StartupRun({&step, [&](const auto&) { isDone = true; }}));
    stage.RunUntil([&] { return isDone; });
    return stage.Loop().RealTime() - began;
  };
  core::InAppDebugTools_StartupElement step;
  web.Delay(File, 60);
  // Two seconds pass between Prepare and the measuring, and about one more is left, so the step
  // gives up some 3 s after Prepare though the file takes 60.
  step.Prepare();
  stage.Run(2_s);
  EXPECT_NEAR(secondsOf(step), 1, 0.1) << "the other steps' time counts, too";
  web.ClearSwitches();
  EXPECT_LT(secondsOf(step), 0.1);
  web.Fail(File, 404);
  EXPECT_LT(secondsOf(step), 0.1);
}
