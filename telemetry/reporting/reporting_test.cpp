#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "engine/doors/crash_reports.h"
#include "quillongames/api/social/reports/reports.rpc.h"
#include "stage/sign_in.h"
#include "telemetry/reporting/reporting_service.h"
#include "telemetry/start.h"

namespace telemetry {
namespace {

using namespace stage::literals;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

STORY(Reports, SecondReportOfTheSamePersonIsToldApart) {
  struct : engine::Owner {
  } sheet;
  quillongames::api::social::reports::ReportRequest request;
  request.set_reporter_id(SignIn(stage).UserId);
  request.set_reported_id("2");
  request.add_reasons("RR_CHEATS");
  std::vector<OnReportResponse> answers;
  const auto report = [&] {
    stage.Get<ReportingService>().Report(request, {&sheet, [&](const auto& answer) { answers.push_back(answer); }});
    stage.Run(0.1_s);
  };
  report();
  report();
  ASSERT_EQ(answers.size(), 2u);
  EXPECT_TRUE(answers[0].Ok);
  EXPECT_FALSE(answers[1].Ok);
  EXPECT_EQ(answers[1].Code, engine::Status::AlreadyExists);

  const auto arrivals = stage.Portal().ArrivalsOf<rpc::Reporting::Report>();
  EXPECT_EQ(arrivals.front().As<decltype(request)>().reasons(0), "RR_CHEATS");
  const int shard = std::stoi(arrivals.front().Who.Entry("x-sharding-key"));
  EXPECT_TRUE(shard >= 1 && shard <= 99);
}

STORY(CrashReports, LearnThePlayerAtSignInAndTheLaunchsEndAtTheLobby) {
  auto& reporter = stage.Get<engine::PlayCrashReports>();
  Start();
  stage.RunUntil([&] { return reporter.WasAsked("Start"); });
  const auto player = SignIn(stage);
  stage.Get<core::UiBus>().Send(core::OnLobbyInitialized{});
  EXPECT_THAT(
      reporter.Calls(),
      ElementsAre(StartsWith("Start"), AllOf(HasSubstr("id=" + player.UserId), HasSubstr("name=" + player.Username)),
                  "MarkLaunchCompleted"));
}

STORY(CrashReports, AreNotStartedWithoutTheirOwnSettings) {
  auto& reporter = stage.Get<engine::PlayCrashReports>();
  reporter.IsPacked = false;
  Start();
  stage.Run(0.5_s);
  stage.Get<core::UiBus>().Send(core::OnLobbyInitialized{});
  EXPECT_THAT(reporter.Calls(), ElementsAre());
}

}  // namespace
}  // namespace telemetry
