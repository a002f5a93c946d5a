#include "diagnostics/log_upload/log_uploader.h"

#include <gmock/gmock.h>

#include "localportal/accounts/accounts.h"
#include "localportal/http.h"
#include "stage/sign_in.h"

using namespace stage::literals;

STORY(LogUploader, APlayersReportReachesThePortal) {
  stage::SignIn(stage);
  struct : engine::Owner {
  } player;
  std::vector<bool> told;
  const auto send = [&](const char* report) {
    stage.Get<core::ILogUploader>().SendLog(report, {&player, [&](const auto& sent) { told.push_back(sent.Ok); }});
    stage.Run(1_s);
  };
  auto& portal = stage.Portal();
  send("The wheel says: ¡olé!");
  ASSERT_EQ(portal.Get<localportal::Accounts>().Letters().size(), 1u);
  EXPECT_THAT(portal.Get<localportal::Accounts>().Letters()[0].Text, testing::HasSubstr("\nThe wheel says: ¡olé!\n"));

  portal.Get<localportal::Http>().Fail("", 500);
  send("Again");
  EXPECT_THAT(told, testing::ElementsAre(true, false));
}
