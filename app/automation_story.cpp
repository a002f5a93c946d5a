// The whole app, played from outside: ./play --automate
#include <filesystem>
#include <fstream>
#include <set>

#include "localportal/accounts/accounts.h"
#include "portal/lobby/lobby_on_stage.h"
#include "stage/automation/e2e_server.h"
#include "stage/automation/e2e_tester.h"

using namespace stage::literals;

namespace {

struct Automate : portal::LobbyStory {
  void SetUp() override {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    accounts.SetPassword(accounts.Create("visitor", false).Id, "Visitor1");
    Enter();
  }
  static std::string Read(const std::string& file) {
    std::ifstream stream(file, std::ios::binary);
    return {std::istreambuf_iterator<char>(stream), {}};
  }
  stage::E2E App{stage};
};

}  // namespace

// A test file; by itself all those in app/visits, one after the other. Each signs in, plays a game and signs out.
TEST_F(Automate, PlaysATestFile) {
  std::set<std::string> files;
  if (qEnvironmentVariableIsSet("VELTRA_TESTFILE"))
    files.insert(qEnvironmentVariable("VELTRA_TESTFILE").toStdString());
  else
    for (const auto& visit : std::filesystem::directory_iterator(VELTRA_VISITS)) files.insert(visit.path().string());
  for (const auto& file : files) {
    EXPECT_TRUE(stage::E2ETester(App).Play(Read(file))) << file;
    if (HasFailure()) break;
  }
  stage.Scenes().Window().hide();  // shown in a window, a story waits for its end
}

// Waits for other programs until its window is closed.
TEST_F(Automate, ServesOthers) {
  if (!qEnvironmentVariableIsSet("VELTRA_SERVES")) GTEST_SKIP() << "nobody has asked for it";
  stage::E2EServer server(App);
  ASSERT_NE(server.ListensAt(), 0) << "the port is taken";
  std::printf("The app listens at http://localhost:%d/\n", server.ListensAt());
  std::fflush(stdout);
  while (stage.Scenes().Window().isVisible()) {
    stage.Run(0.01_s);
    server.Serve();
  }
}
