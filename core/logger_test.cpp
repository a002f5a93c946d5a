#include "core/logger.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "stage/stage.h"

namespace core {
namespace {

using testing::ElementsAre;

// Collects what the process writes to its console.
class Console {
 public:
  Console() {
    lines.clear();
    m_before = qInstallMessageHandler(
        [](QtMsgType, const QMessageLogContext&, const QString& text) { lines.push_back(text.toStdString()); });
  }
  ~Console() { qInstallMessageHandler(m_before); }
  static std::vector<std::string> Take() { return std::exchange(lines, {}); }

 private:
  static inline std::vector<std::string> lines;
  QtMessageHandler m_before;
};

void LogEverything(LoggerService& logger) {
  logger.LogClass("Shop");
  logger.LogEvent("OnLogin", "f7n", R"({"UserId":"7"})");
  logger.LogRequest("Buy", "r1");
  logger.LogResponse("Buy", "r2");
  logger.Log("l");
  logger.Warning("w");
  logger.Error("e");
}

STORY(Logger, WritesFromItsLevelOn) {
  auto& logger = stage.Get<LoggerService>();
  Console console;
  LogEverything(logger);
  EXPECT_THAT(console.Take(),
              ElementsAre("Ferronide [LOG]: service 'Shop' initialized successfully.",
                          "Ferronide [EVENT]: event 'OnLogin' sent through bus 'f7n' successfully.\n{\"UserId\":\"7\"}",
                          "Ferronide [REQUEST]: request 'Buy' sent successfully.",
                          "Ferronide [RESPONSE]: response 'Buy' received successfully.", "Ferronide [WARNING]: w",
                          "Ferronide [ERROR]: e"));
  logger.SetCurrentLogLevel("Logs");
  LogEverything(logger);
  EXPECT_THAT(console.Take(), ElementsAre("Ferronide [WARNING]: w", "Ferronide [ERROR]: e"));
  logger.SetCurrentLogLevel("Errors");
  LogEverything(logger);
  EXPECT_THAT(console.Take(), ElementsAre("Ferronide [ERROR]: e"));
  logger.SetCurrentLogLevel("None");
  logger.SetCurrentLogLevel("Loud");
  LogEverything(logger);
  EXPECT_THAT(console.Take(), ElementsAre());
  EXPECT_EQ(logger.CurrentLogLevel(), "None");
}

STORY(Logger, KeepsEntriesOnlyForAViewer) {
  auto& logger = stage.Get<LoggerService>();
  Console console;
  std::vector<int32_t> announced;
  std::vector<int32_t> shown;
  int cleared = 0;
  struct : engine::Owner {
  } viewer;
  for (auto* signal :
       {&logger.OnLog, &logger.OnEvent, &logger.OnRequest, &logger.OnResponse, &logger.OnWarning, &logger.OnError})
    signal->Add(&viewer, [&](const LogModel& entry) { announced.push_back(entry.Id); });
  logger.OnLogsUpdated.Add(&viewer, [&](const std::vector<LogModel>& entries) {
    shown.clear();
    for (const auto& entry : entries) shown.push_back(entry.Id);
  });
  logger.OnLogsCleared.Add(&viewer, [&] { ++cleared; });

  LogEverything(logger);
  logger.GetLogs();
  logger.Clear();
  EXPECT_THAT(announced, ElementsAre());
  EXPECT_EQ(cleared, 0);

  logger.Init();
  LogEverything(logger);
  EXPECT_THAT(announced, ElementsAre(0, 1, 2, 3, 4, 5, 6));
  logger.GetLogs();
  EXPECT_THAT(shown, ElementsAre(0, 1, 2, 3, 4, 5, 6));
  logger.SetCurrentLogLevel("Logs");
  EXPECT_THAT(shown, ElementsAre(4, 5, 6));
  logger.SetCurrentLogLevel("Errors");
  EXPECT_THAT(shown, ElementsAre(6));
  logger.Clear();
  logger.Log("anew");
  EXPECT_EQ(cleared, 1);
  EXPECT_EQ(announced.back(), 0);
}

}  // namespace
}  // namespace core
