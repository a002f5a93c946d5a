#include <gmock/gmock.h>

#include <QtNetwork/QTcpSocket>
#include <nlohmann/json.hpp>

#include "stage/automation/e2e_server.h"
#include "stage/automation/e2e_tester.h"
#include "stage/probe_controller.h"

using namespace stage::literals;
using testing::HasSubstr;

namespace {

struct Automation : stage::Story, engine::Owner {
  // As another program on this machine asks. The answer's head and body.
  std::string Ask(const std::string& path) {
    QTcpSocket line;
    line.connectToHost(QHostAddress(QHostAddress::LocalHost), quint16(Server.ListensAt()));
    line.write(QByteArray::fromStdString("GET " + path + " HTTP/1.1\r\nHost: localhost\r\n\r\n"));
    while (line.state() != QAbstractSocket::UnconnectedState) {
      QCoreApplication::processEvents();
      Server.Serve();
    }
    return line.readAll().toStdString();
  }
  stage::E2E App{stage};
  stage::E2EServer Server{App, 0};
};

std::string BodyOf(const std::string& answer) { return answer.substr(answer.find("\r\n\r\n") + 4); }

}  // namespace

TEST_F(Automation, AnswersWithTheScreenAndUsesItLikeAFinger) {
  stage.Open<stage::ProbeController>();
  std::vector<std::string> pressed;
  stage.Scenes().OnGesture(this,
                           [&](auto& control, const auto&) { pressed.push_back(control.objectName().toStdString()); });
  stage.Run(0.5_s);
  const auto seen = nlohmann::json::parse(BodyOf(Ask("/")));
  EXPECT_EQ(seen["scene"], "ProbeScene");
  EXPECT_THAT(seen["buttons"].dump(), HasSubstr("[\"BTN_Probe ("));
  EXPECT_THAT(seen["elementDefinitions"][0]["children"][0]["name"].dump(), HasSubstr("ProbeScene"));
  for (const char* path : {"/press", "/press%7C", "/dance%7CBTN_Probe", "/press%7CBTN_Other"})
    EXPECT_THAT(Ask(path), testing::StartsWith("HTTP/1.1 200")) << path;
  EXPECT_THAT(pressed, testing::IsEmpty());
  Ask("/press%7C/BTN_Pro");
  EXPECT_THAT(pressed, testing::ElementsAre("BTN_Probe"));
}

TEST_F(Automation, ATestFileTellsWhatWentWrong) {
  stage.Open<stage::ProbeController>();
  int pressed = 0;
  stage.Scenes().OnGesture(this, [&](auto&, const auto&) { ++pressed; });
  const auto play = [this](const std::string& steps) {
    return stage::E2ETester(App).Play("{\"tests\": [" + steps + "]}");
  };
  EXPECT_TRUE(play(R"({"action": "wait", "subject": "BTN_Probe", "verb": "press", "sleep": "1"},
                      {"action": "exists", "subject": "BTN_Other", "verb": "press"},
                      {"action": "children", "subject": "ProbeScene", "value": "mover", "go_to": "end"},
                      {"subject": "BTN_Probe", "verb": "press"},
                      {"id": "end", "action": "sleep", "value": "soon"})"));
  EXPECT_EQ(pressed, 1);
  EXPECT_FALSE(play(R"({"action": "wait", "subject": "BTN_Other"})")) << "it never shows";
  EXPECT_FALSE(play(R"({"action": "exists", "subject": "BTN_Other"})"));
  EXPECT_FALSE(play(R"({"subject": "BTN_Other", "verb": "press"})"));
  EXPECT_FALSE(play(R"({"id": "again", "go_to": "again"})")) << "it would never end";
  EXPECT_FALSE(play(""));
}
