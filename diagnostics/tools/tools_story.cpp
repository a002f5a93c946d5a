// A tester's tools on the real screen. The local portal opens them for a player called "tester", and for nobody else.
#include <gmock/gmock.h>

#include "core/configuration/ferronide_core.h"
#include "core/event_bus.h"
#include "core/startup/debug_tools.h"
#include "core/storage/player_pref_service.h"
#include "diagnostics/reports/manual_user_report.h"
#include "diagnostics/tools/facts.h"
#include "diagnostics/tools/game_console.h"
#include "engine/device.h"
#include "engine/doors/rewarded_ads.h"
#include "localportal/http.h"
#include "localportal/tracking/logs.h"
#include "net/login_event.h"
#include "net/session_service.h"
#include "social/settings/settings_controller.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"
#include "tables/service/events.h"
#include "tables/service/group_service.h"

using namespace stage::literals;
using diagnostics::GameConsole, diagnostics::GameConsoleErrors;
using testing::AllOf, testing::ElementsAre, testing::HasSubstr;

namespace {

struct DebugTools : stage::Story, engine::Owner {
  void StartAs(const std::string& name) {
    stage.Device().Settings["report-token"] = "local";
    stage.Restart();
    auto& tools = stage.Get<core::IDebugTools>();
    tools.Begin();
    tools.Fetch();
    stage.RunUntil([&] { return tools.AreReady(); });
    SignIn(name);
  }
  void SignIn(const std::string& name) {
    const net::OnLoginEvent event{.Username = name, .Token = "t", .UserId = name + "-id"};
    stage.Get<net::SessionService>().FillWithLoginData(event);
    stage.Get<core::F7nBus>().Send(event);
    stage.Run(0.5_s);
  }
  void Key(QEvent::Type type, int key, Qt::KeyboardModifiers with = Qt::NoModifier) {
    QKeyEvent event(type, key, with);
    QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
  }
  bool IsConsoleOpen() {
    stage.Run(0.2_s);
    return stage.Find("BTN_ConsoleSend") != nullptr;
  }
  void Command(const std::string& command) {
    stage.Press(Qt::Key_1);
    stage.Type("FLD_Console", command);
    stage.Click("BTN_ConsoleSend");
    stage.Run(0.7_s);
  }
};

}  // namespace

TEST_F(DebugTools, SleepForEverybodyButTheTester) {
  StartAs("ana");
  stage.Open<stage::ProbeController>();
  stage.Press(Qt::Key_1);
  Key(QEvent::KeyPress, Qt::Key_R, Qt::ShiftModifier);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("DebugToolsScene"));
  EXPECT_FALSE(stage.IsOpen("VeltraUserReportScene"));
  const auto& ads = static_cast<engine::PlayRewardedAds&>(stage.Get<engine::RewardedAds>());
  EXPECT_FALSE(ads.WasAsked("SetDebug"));

  SignIn("tester");
  EXPECT_TRUE(ads.WasAsked("SetDebug on"));
  EXPECT_NE(stage.Find("BTN_DeviceClose"), nullptr);
  stage.Press(Qt::Key_1);
  EXPECT_TRUE(IsConsoleOpen());

  SignIn("ana");
  EXPECT_FALSE(IsConsoleOpen()) << "what was open for the tester closes";
  stage.Press(Qt::Key_1);
  EXPECT_FALSE(IsConsoleOpen());
  EXPECT_TRUE(ads.WasAsked("SetDebug off"));
}

TEST_F(DebugTools, ConsoleShowsTheLogAndRunsCommands) {
  StartAs("tester");
  stage.Shot("device");
  stage.Click("BTN_DeviceClose");
  const auto count = [](const std::vector<std::string>& words) {
    if (words.size() != 3) return GameConsoleErrors::WrongNumberOfArguments;
    qWarning("thrown %s and %s", words.at(1).c_str(), words.at(2).c_str());
    return GameConsoleErrors::Ok;
  };
  auto& console = stage.Get<GameConsole>();
  console.AddCommand(this, {.Command = "Throw", .HelpText = "Throws the dice", .ExecuteCommand = count});
  EXPECT_THROW(console.AddCommand(this, {.Command = "TEXT01"}), std::invalid_argument);
  stage.Expect("the wheel is square");
  qCritical("the wheel is square");
  qInfo("one line\nand another");
  stage.Press(Qt::Key_1);
  EXPECT_TRUE(IsConsoleOpen());
  EXPECT_TRUE(stage.Shows("the wheel is square"));
  EXPECT_FALSE(stage.Shows("and another"));
  for (auto* row = stage.Find("BTN_ConsoleMessage"); auto* other : row->parentItem()->childItems())
    if (other->property("row").toInt() == 0) QMetaObject::invokeMethod(other, "clicked");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("and another"));
  stage.Shot("log");

  stage.Click("BTN_ConsoleCommands");
  stage.Type("FLD_Console", "thr");
  EXPECT_TRUE(stage.Shows("Throws the dice"));
  stage.Shot("commands");
  stage.Click("BTN_ConsoleCommand");
  stage.Type("FLD_Console", "  Ab3 cD ");
  stage.Click("BTN_ConsoleSend");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("thrown Ab3 and cD"));
  stage.Type("FLD_Console", "throw one");
  stage.Click("BTN_ConsoleSend");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("throw: wrong number of arguments. Throws the dice"));
  stage.Type("FLD_Console", "fly");
  stage.Click("BTN_ConsoleSend");
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("Command not found fly"));
  stage.Press(Qt::Key_Escape);
  EXPECT_FALSE(IsConsoleOpen()) << "the back key is the console's, not that of the game below";
  stage.Press(Qt::Key_1);
  EXPECT_TRUE(IsConsoleOpen());
  stage.Click("BTN_ConsoleClose");
  EXPECT_FALSE(IsConsoleOpen());
}

TEST_F(DebugTools, NoneOpensInMidSentence) {
  StartAs("tester");
  stage.Click("BTN_DeviceClose");
  Command("reconnect");
  stage.Click("FLD_SyncWaits");
  stage.Press(Qt::Key_1);
  Key(QEvent::KeyPress, Qt::Key_R, Qt::ShiftModifier);
  EXPECT_FALSE(IsConsoleOpen());
  EXPECT_FALSE(stage.IsOpen("VeltraUserReportScene"));
}

TEST_F(DebugTools, SpyOpensAtTheSixteenthTapAndChoosesTheBackend) {
  StartAs("tester");
  stage.Click("BTN_DeviceClose");
  stage.Open<social::SettingsController>();
  stage.Run(1_s);
  const auto tap = [&](int times) {
    for (int i = 0; i < times; ++i) {
      stage.Click("TXT_Version");
      stage.Run(0.3_s);
    }
    return stage.IsOpen("GruskSpyScene");
  };
  EXPECT_FALSE(tap(15));
  stage.Run(1.5_s);
  EXPECT_FALSE(tap(15));
  EXPECT_TRUE(tap(1));
  stage.Run(1.5_s);
  EXPECT_TRUE(stage.Shows("SettingsScene"));
  stage.Shot("spy");
  stage.Click("BTN_SpyRemote");
  stage.Shot("remote configuration");
  stage.Click("BTN_SpyRemote");
  stage.Click("BTN_SpyFree");
  stage.Run(1_s);
  EXPECT_EQ(stage.Find("DRP_SpyEnvironment")->property("text").toString(), "Develop")
      << "what holds, though nobody chose";
  stage.Click("DRP_SpyEnvironment");
  stage.Run(0.3_s);
  stage.Click("DRP_SpyEnvironment_1");
  stage.Run(2_s);
  stage.Restart();
  EXPECT_EQ(stage.Get<core::FerronideCore>().GetEnvironment().url, "staging.veltra.example");
}

TEST_F(DebugTools, OneButtonLosesTheLineAndFindsItAgain) {
  StartAs("tester");
  stage.Click("BTN_DeviceClose");
  std::vector<std::string> heard;
  auto& bus = stage.Get<core::F7nBus>();
  bus.On<tables::OnConnectionLostEvent>(this, [&](const auto&) { heard.push_back("lost"); });
  bus.On<tables::OnReconnectingEvent>(this, [&](const auto&) { heard.push_back("reconnecting"); });
  bus.On<tables::OnReconnectedEvent>(this, [&](const auto&) { heard.push_back("reconnected"); });
  Key(QEvent::KeyPress, Qt::Key_A);
  Key(QEvent::KeyRelease, Qt::Key_A);
  for (const int key : {Qt::Key_S, Qt::Key_D, Qt::Key_J, Qt::Key_K, Qt::Key_L}) Key(QEvent::KeyPress, key);
  stage.Run(0.1_s);
  EXPECT_EQ(stage.Find("BTN_FullReconnection"), nullptr) << "A comes last";
  Key(QEvent::KeyPress, Qt::Key_A);
  stage.Run(0.1_s);
  stage.Shot("panel");
  stage.Click("BTN_FullReconnection");
  stage.Run(0.5_s);
  EXPECT_THAT(heard, ElementsAre("lost"));
  stage.Run(2_s);
  EXPECT_THAT(heard, ElementsAre("lost", "reconnecting", "reconnected"));

  EXPECT_EQ(stage.Find("FLD_SyncWaits")->property("text").toString(), "5,8,13");
  stage.Type("FLD_SyncWaits", ",soon,4");
  stage.Click("BTN_SyncWaits");
  EXPECT_THAT(stage.Get<tables::GroupService>().GetTimeoutIntervals(), ElementsAre(5, 8, 13, 4));
}

TEST_F(DebugTools, AReportArrivesWithItsPictureAndTheLogInOneThread) {
  StartAs("tester");
  stage.Click("BTN_DeviceClose");
  stage.Open<stage::ProbeController>();
  auto& web = stage.Portal().Get<localportal::Http>();
  Key(QEvent::KeyPress, Qt::Key_R, Qt::ShiftModifier);
  stage.Run(1_s);
  stage.Type("FLD_ReportDescription", "The dice roll uphill");
  stage.Shot("form");
  web.Fail("/reports/picture", 500);
  stage.Click("BTN_ReportTeam");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("VeltraUserReportScene"));
  EXPECT_TRUE(stage.Shows("The dice roll uphill")) << "it is not lost";
  web.Fail("/reports/log", 500);
  stage.Click("BTN_ReportTeam");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("VeltraUserReportScene")) << "the log is missing; it follows in the same thread";
  stage.Click("BTN_ReportTeam");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("VeltraUserReportScene"));

  const auto& kept = stage.Portal().Get<localportal::SupportDesk>().Kept();
  ASSERT_EQ(kept.size(), 3u);
  const std::string thread = kept.begin()->first.substr(0, kept.begin()->first.rfind('/'));
  EXPECT_TRUE(thread.starts_with("lobby_reports/")) << thread;
  EXPECT_THAT(kept.at(thread + "/report.txt"),
              AllOf(HasSubstr("UserName: tester\n"), HasSubstr("Description: The dice roll uphill")));
  EXPECT_EQ(kept.at(thread + "/report.txt").find(stage.Get<engine::Device>().Id()), std::string::npos);
  EXPECT_FALSE(QImage::fromData(QByteArray::fromStdString(kept.at(thread + "/screenshot.png"))).isNull());
  EXPECT_THAT(kept.at(thread + "/log.txt"), HasSubstr("[I] "));
}

TEST(ManualUserReport, FindsTheThreadInWhateverTheServiceAnswers) {
  using diagnostics::ManualUserReport;
  EXPECT_EQ(ManualUserReport::ThreadIn(R"({"file":{"ts":"1.1","shares":{"public":{"C1":[{"ts":"2.2"}]}}}})"), "2.2");
  for (const char* answer : {"", "ok", "[]", R"({"ok":true})", R"({"ts":7})"})
    EXPECT_EQ(ManualUserReport::ThreadIn(answer), "");
}
