#include "diagnostics/log_upload/log_uploader.h"

#include <gmock/gmock.h>

#include <QtCore/QDebug>
#include <QtCore/QTemporaryDir>
#include <fstream>

#include "core/startup/debug_tools.h"
#include "diagnostics/log_upload/archive.h"
#include "diagnostics/logging/in_app_debug_tools_handler_save_logs.h"
#include "diagnostics/logging/string_cipher.h"
#include "engine/files.h"
#include "engine/guard.h"
#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "localportal/tracking/logs.h"
#include "net/session_service.h"
#include "stage/full_disk.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using testing::ElementsAre, testing::HasSubstr, testing::Not, testing::SizeIs;

namespace {

using Files = std::map<std::string, std::string>;

struct LogUpload : stage::Story {
  void Begin() { stage.Get<core::IDebugTools>().Begin(); }
  // A later run, which writes a line of its own.
  void RunAgain(const std::string& says) {
    stage.Restart();
    stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(1));
    Begin();
    Say(says);
  }
  void Say(const std::string& line) {
    qInfo("%s", line.c_str());
    stage.Settle();
  }
  bool Send(const std::string& report) {
    struct : engine::Owner {
    } player;
    std::vector<bool> told;
    stage.Get<core::ILogUploader>().SendLog(report, {&player, [&](const auto& sent) { told.push_back(sent.Ok); }});
    stage.Run(1_s);
    EXPECT_THAT(told, SizeIs(1));
    return told.at(0);
  }
  // What support finds in the archive that came last.
  Files Arrived() {
    const auto& kept = stage.Portal().Get<localportal::SupportDesk>().Kept();
    return kept.empty() ? Files() : localportal::SupportDesk::Unpack(kept.rbegin()->second);
  }
  std::string All() {
    std::string all;
    for (const auto& [name, text] : Arrived()) all += name + "\n" + text;
    return all;
  }
};

}  // namespace

TEST_F(LogUpload, BringsSupportTheWordsAndTheLastFiveRuns) {
  Begin();
  for (const char* run : {"first run", "second run", "third run", "fourth run", "fifth run", "sixth run"})
    RunAgain(run);
  stage::SignIn(stage);
  EXPECT_TRUE(Send("The wheel says: ¡olé!"));
  const auto& letters = stage.Portal().Get<localportal::Accounts>().Letters();
  ASSERT_THAT(letters, SizeIs(1));
  EXPECT_THAT(letters[0].Text, HasSubstr("\nThe wheel says: ¡olé!\n"));
  EXPECT_THAT(letters[0].Text, HasSubstr(stage.Get<net::SessionService>().Username() + "/logs_"));
  EXPECT_THAT(Arrived(), SizeIs(5 + 1));
  EXPECT_THAT(All(), Not(HasSubstr("first run")));
  for (const char* run : {"second run", "fifth run", "sixth run"})
    EXPECT_THAT(All(), HasSubstr("\"Log\",\"" + std::string(run) + "\",\"\"\n"));

  // The run goes on, and so does its log.
  Say("after the report");
  EXPECT_TRUE(Send("Once more"));
  EXPECT_THAT(All(), HasSubstr("after the report"));
  EXPECT_THAT(All(), HasSubstr("second run")) << "a run with two files still counts as one";
  EXPECT_THAT(stage.Get<engine::Files>().List("DebugLogs/CompressedLogs"), SizeIs(1));
}

TEST_F(LogUpload, NamesTheExceptionsBesideTheWords) {
  Begin();
  RunAgain("nothing special");
  stage.Expect("Wheel: it is square");
  engine::ReportFault("Wheel", "it is square\nsecond line");
  stage.Settle();
  std::ofstream(
      *stage.Get<engine::Files>().Locate("DebugLogs/SessionLog/VeltraAppDebugLog_20000101000000.txt"));  // empty
  Send("It doesn't turn");
  const auto files = Arrived();
  const auto report =
      std::find_if(files.begin(), files.end(), [](const auto& file) { return file.first.starts_with("userReport_"); });
  ASSERT_NE(report, files.end());
  EXPECT_THAT(report->second, HasSubstr("It doesn't turn"));
  EXPECT_THAT(report->second, HasSubstr(".txt: \"Exception\",\"Wheel: it is square\n"));
  EXPECT_THAT(report->second, Not(HasSubstr("second line")));
}

TEST_F(LogUpload, LetsOnlySupportReadTheLiveOpsContent) {
  const auto longest = [this] {
    std::string found;
    for (const auto& [name, text] : Arrived())
      for (const auto& line : QString::fromStdString(text).split(u'\n'))
        if (!line.startsWith(u'"') && size_t(line.size()) > found.size()) found = line.toStdString();
    return found;
  };
  Begin();
  stage::SignIn(stage);
  Send("");
  EXPECT_FALSE(diagnostics::StringCipher::Decrypt(longest(), "")) << "without a pass phrase it is left out";

  stage.Device().Settings["log-pass-phrase"] = "only for support";
  RunAgain("with a pass phrase");
  stage::SignIn(stage);
  Send("");
  EXPECT_THAT(diagnostics::StringCipher::Decrypt(longest(), "only for support").Data, HasSubstr("\"key\":\"OnLogin\""));
}

TEST_F(LogUpload, AnswersOnceWhateverFails) {
  Begin();
  stage.Portal().Get<localportal::Http>().Fail("", 500);
  EXPECT_FALSE(Send("The portal has a fault"));
  {
    const stage::FullDisk full;
    EXPECT_TRUE(Send("The disk is full"));
  }
  EXPECT_THAT(All(), HasSubstr("The disk is full"));
}

// At a portal as players have it, which remembers nothing for tests.
TEST_F(LogUpload, BringsAReportOnceWhoseAnswerWasLost) {
  const QTemporaryDir folder;
  localportal::Portal portal({.Folder = folder.path().toStdString(), .IsObserved = false});
  auto& web = portal.Get<localportal::Http>();
  stage.Device().Settings["log-gateway"] = web.Address() + "/logs";
  stage.Restart();
  Begin();
  const auto send = [&](const std::string& report) {
    struct : engine::Owner {
    } player;
    engine::Result<engine::Nothing> told;
    stage.Get<core::ILogUploader>().SendLog(report, {&player, [&](const auto& sent) { told = sent; }});
    stage.Run(10_s);
    return told;
  };
  const auto letters = [&] {
    std::ifstream mail(folder.filePath("mail.txt").toStdString());
    const std::string all(std::istreambuf_iterator<char>(mail), {});
    return QByteArray::fromStdString(all).count("To: support\n");
  };
  web.Cut("", 0, 5);
  EXPECT_TRUE(send("The wheel says: ¡olé!").MayHaveHappened);
  EXPECT_TRUE(send("The wheel says: ¡olé!").Ok);
  EXPECT_EQ(letters(), 1);
  web.Cut("", 0, 1);
  EXPECT_TRUE(send("It doesn't turn").Ok);
  EXPECT_TRUE(send("It doesn't turn").Ok);
  EXPECT_EQ(letters(), 3) << "known to have arrived, the same words are another report";
}

// Whoever wants support can press nothing until then.
TEST_F(LogUpload, WaitsOnlyOnceForASilentServer) {
  Begin();
  stage.Portal().Get<localportal::Http>().Delay("", 3600);
  struct : engine::Owner {
  } player;
  engine::Result<engine::Nothing> told;
  stage.Get<core::ILogUploader>().SendLog("It is quiet", {&player, [&](const auto& sent) { told = sent; }});
  stage.Run(35_s);
  EXPECT_TRUE(told.MayHaveHappened);
}

TEST_F(LogUpload, KeepsTheNewestPartOfAnEndlessRun) {
  Begin();
  Say("the beginning");
  const std::string line(1 << 20, 'x');
  for (int i = 0; i < 40; ++i) Say(line);
  Say("the end");
  auto& files = stage.Get<engine::Files>();
  int64_t size = 0;
  for (const auto& name : files.List("DebugLogs/SessionLog")) size += files.SizeOf("DebugLogs/SessionLog/" + name);
  EXPECT_LT(size, 14 << 20);
  Send("");
  EXPECT_THAT(All(), HasSubstr("the end"));
}

TEST_F(LogUpload, CapturesTheLastLinesForReports) {
  auto& log = stage.Get<diagnostics::LogCapturer>();
  EXPECT_EQ(log.GetLog(), "");
  for (int i = 0; i < 2001; ++i) qInfo("line %d", i);
  qWarning("a <b>bold</b> word");
  stage.Settle();
  EXPECT_THAT(log.Lines(), SizeIs(2000));
  EXPECT_EQ(log.Lines().front().Text, "line 2");
  EXPECT_THAT(log.GetLog(), testing::ContainsRegex("\n\n\\[W\\] a bold word \\[[0-9:]+\\] $"));
}

TEST(SupportDesk, LeavesPackedWhatIsFarLargerThanItsArchive) {
  const std::string zeros(10 << 20, '0');
  const std::string archive = diagnostics::Pack({{"a", zeros}, {"b", zeros}, {"userReport_1.txt", "help"}});
  EXPECT_THAT(localportal::SupportDesk::Unpack(archive), SizeIs(2));
  EXPECT_THAT(localportal::SupportDesk::Unpack(archive, "userReport_"),
              ElementsAre(testing::Pair("userReport_1.txt", "help")));
}
