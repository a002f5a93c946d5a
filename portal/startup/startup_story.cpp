#include <gmock/gmock.h>

#include "core/game_manager.h"
#include "core/log_uploader.h"
#include "core/scene_utils.h"
#include "engine/device.h"
#include "engine/system.h"
#include "localportal/http.h"
#include "localportal/tracking/tracking.h"
#include "portal/startup/ferronide_installer.h"
#include "portal/startup/startup_sequencer.h"
#include "shell/texts/mobile_localization.h"
#include "stage/full_disk.h"
#include "stage/stage.h"

using namespace stage::literals;
using core::GameState;
using portal::StartupSequencer;
using testing::ElementsAre;

namespace {

constexpr const char* ForceUpdateFile = "/force_update.json";

struct LogUploader : core::ILogUploader {
  void SendLog(const std::string& userReport, engine::Reply<engine::Nothing> onComplete) override {
    Reports.push_back(userReport);
    Answer = std::move(onComplete);
  }
  std::vector<std::string> Reports;
  engine::Reply<engine::Nothing> Answer;
};

// The whole app on a new device, with the local portal's files.
struct Startup : stage::Story {
  Startup() {
    stage.Device().Settings["web"] = Web.Address();
    stage.Restart();
  }
  void Open() {
    const auto main = stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
    stage.RunUntil([&] { return main.IsDone(); });
    Sequencer = engine::Scenes::FindIn<StartupSequencer>(main.Loaded());
  }
  bool IsLoading() { return Sequencer->property("isLoading").toBool(); }
  double Progress() { return Sequencer->property("progress").toDouble(); }
  void RunToTheEnd() {
    stage.RunUntil([&] { return !IsLoading(); });
    stage.Run(0.5_s);
  }

  localportal::Http& Web = stage.Portal().Get<localportal::Http>();
  QPointer<StartupSequencer> Sequencer;
};

}  // namespace

TEST_F(Startup, LeadsThroughAllStepsBehindTheLoadingScreen) {
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Language = "ja"; });
  Open();
  EXPECT_EQ(stage.Get<core::GameManager>().GameState(), GameState::Loading);
  stage.RunUntil([&] { return Progress() > 0.5; });
  stage.Run(0.1_s);  // the line comes in little by little
  stage.Shot("loading");
  EXPECT_TRUE(stage.Shows("Juegos de siempre, amigos de ahora"));
  RunToTheEnd();
  EXPECT_EQ(Progress(), 1);
  EXPECT_FALSE(stage.Shows("Juegos de siempre"));
  auto& system = stage.Get<engine::System>();
  EXPECT_TRUE(system.IsKeptAwake());
  system.TellFocus(false);
  EXPECT_FALSE(system.IsKeptAwake()) << "nobody looks at it";
  system.TellFocus(true);
  EXPECT_TRUE(system.IsKeptAwake());
}

TEST_F(Startup, AsksThePlayerWhenAStepFailsForTheFourthTime) {
  auto& uploader = static_cast<LogUploader&>(stage.App().Put<core::ILogUploader>(std::make_unique<LogUploader>()));
  stage.Get<engine::Device>().SetReach(engine::Reach::None);
  Open();
  stage.RunUntil([&] { return stage.Find("BTN_Success") != nullptr; });
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("NETWORK_ERROR_CONNECTION")));
  EXPECT_TRUE(stage.Shows("(8)"));
  std::vector<std::string> told;
  for (const auto& action : localportal::TrackedActions(stage.Portal()))
    if (action.action_name() == "app.open.error") told.push_back(action.meta());
  EXPECT_THAT(told, ElementsAre(R"({"Code":8,"UserID":"Default"})"));

  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_NE(stage.Find("BTN_Success"), nullptr);
  EXPECT_THAT(uploader.Reports, ElementsAre("AUTO-LOG"));

  // The log has arrived: the step runs once more by itself, and its popup goes.
  stage.Get<engine::Device>().SetReach(engine::Reach::LocalNetwork);
  uploader.Answer.Succeed({});
  RunToTheEnd();
  EXPECT_EQ(stage.Find("BTN_Success"), nullptr);
}

TEST_F(Startup, TellsANewcomerOfAFullDisk) {
  {
    const stage::FullDisk full;
    Open();
    stage.RunUntil([&] { return stage.Find("BTN_Success") != nullptr; });
    stage.Run(0.5_s);
  }
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("STARTUP_NO_ROOM")));
  stage.Shot("full disk");
}

TEST_F(Startup, StartsAnewFromTheFirstStep) {
  Web.Delay("", 3);  // the third step waits for a file
  Open();
  stage.Run(2_s);
  const double waiting = Progress();
  stage.Get<core::GameManager>().ReLaunchApp();
  stage.Run(5_s);  // the file has come for the first run, which is over
  EXPECT_EQ(Progress(), waiting);
  Web.ClearSwitches();
  RunToTheEnd();
  stage.Get<core::GameManager>().ReLaunchApp();
  stage.Run(0.1_s);
  EXPECT_TRUE(IsLoading());
  RunToTheEnd();
}

TEST_F(Startup, SendsAnOutdatedAppToTheStore) {
  Web.Serve(ForceUpdateFile, R"({"Android": {"Version": "1.10.0", "ForceUpdate": true, "Description":
      "FORCE_UPDATE_DESCRIPTION"}, "iOS": {}, "Huawei": {}})");
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.AppVersion = "1.9.5"; });
  Open();
  stage.Run(3_s);
  stage.Click("BTN_Success");
  EXPECT_THAT(stage.Get<engine::System>().Opened(), ElementsAre(Web.Address() + "/store/android"));
  stage.Run(60_s);
  EXPECT_TRUE(IsLoading());
  EXPECT_NE(stage.Find("BTN_Success"), nullptr);
}

TEST_F(Startup, NeedsNoWebOnceItHasSeenItsFiles) {
  Open();
  RunToTheEnd();
  Web.Stop();
  stage.Restart();
  Open();
  RunToTheEnd();
  EXPECT_EQ(Progress(), 1);
}

TEST_F(Startup, KeepsNoFileThatSaysNothing) {
  // Somebody on the way spoils the file, and leaves its size and mark.
  const std::string good = R"({"Android": {}, "iOS": {}, "Huawei": {}})";
  std::string text(good.size(), '<');
  Web.On(ForceUpdateFile, [&](const auto&) {
    return localportal::HttpAnswer{.Body = text, .Headers = {{"ETag", "1"}}};
  });
  Open();
  stage.Run(30_s);
  EXPECT_TRUE(IsLoading());

  text = good;
  stage.Restart();
  Open();
  RunToTheEnd();
  EXPECT_EQ(Progress(), 1);
}

TEST_F(Startup, HasOneInstaller) {
  Open();
  auto* scene = stage.Scenes().Named(core::SceneUtils::VeltraAppMainScene);
  auto* first = engine::Scenes::FindIn<portal::FerronideInstaller>(scene);
  stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
  stage.Run(0.1_s);
  EXPECT_EQ(engine::Scenes::AllIn<portal::FerronideInstaller>(stage.Scenes().Window().contentItem()),
            std::vector{first});
}
