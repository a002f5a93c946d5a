#include <gmock/gmock.h>

#include "content/end_points_configuration.h"
#include "engine/console.h"
#include "engine/device.h"
#include "engine/doors/sign_in.h"
#include "localportal/http.h"
#include "login/klavion/f7n_step.h"
#include "login/klavion/klavion_login.h"
#include "login/remembered_account.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using localportal::Http;
using login::KlavionService;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using testing::Pair;

namespace {

constexpr const char *SignInPath = "/Account/LoginWithUserPassword/", *LobbyPath = "/SlotServer/GetLobby/",
                     *AccountPath = "/Account/GetBrandUserInfo/";

struct KlavionTest : stage::Story, engine::Owner {
  KlavionTest() {
    auto& endPoints = stage.Get<content::EndPointsConfiguration>();
    endPoints.klavionProdURL = Portal().Address();
    endPoints.klavionCredentials = SignInPath;
    stage::SignIn(stage);
    stage.Get<login::RememberedAccount>().StoreGuest();
  }
  Http& Portal() { return stage.Portal().Get<Http>(); }
  KlavionService& Service() { return stage.Get<KlavionService>(); }

  // The failure's text, or "signed in".
  std::string Login() {
    std::optional<std::string> outcome;
    stage.Get<login::MobileDirectorLoginKlavionController>().LoginKlavion(
        {this, [&](const engine::Result<engine::Nothing>& ended) { outcome = ended ? "signed in" : ended.Error; }});
    stage.RunUntil([&] { return outcome.has_value(); });
    return outcome.value_or("no answer");
  }
  void Answer(const char* path, const std::string& body) { Portal().Serve(path, body); }
};

}  // namespace

TEST_F(KlavionTest, ThePlayerEntersTheSlotsPlatformWithThePortalsSession) {
  EXPECT_EQ(Login(), "signed in");
  const auto& lobby = *Service().LobbyResponse;
  ASSERT_GE(lobby.Games.size(), 2u);
  EXPECT_EQ(std::ranges::count_if(lobby.Games, [](const auto& game) { return game.Featured; }), 1);
  EXPECT_EQ(Service().AccountResponse->CurrentLevelName, "1");
  EXPECT_FALSE(Service().IsKalambaSlot(lobby.Games[0].GameId));

  std::vector<std::string> fields;
  for (const auto& [key, value] : Portal().RequestsOf(SignInPath).at(0).Form()) fields.push_back(key);
  EXPECT_THAT(fields, ElementsAre("token", "brandId", "loginPlatform", "deviceId", "deviceName", "deviceOSVersion",
                                  "deviceClientVersion", "locale", "clientTechnology", "isVJM"));
}

TEST_F(KlavionTest, AnAccountOfAnotherCompanyBringsItsToken) {
  stage.Get<login::RememberedAccount>().Store({.Type = "Google", .Password = "google's token"});
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Name = "<b>phone</b>"; });
  Login();
  EXPECT_THAT(Portal().RequestsOf(SignInPath).back().Form(),
              testing::AllOf(Contains(Pair("socialNetworkUserToken", "google's token")),
                             Contains(Pair("deviceName", "deviceName"))));

  stage.Get<engine::PlayFacebook>().BeSignedIn({.UserId = "1", .Token = "facebook's token"});
  Login();
  EXPECT_THAT(Portal().RequestsOf(SignInPath).back().Form(),
              Contains(Pair("socialNetworkUserToken", "facebook's token")));
}

TEST_F(KlavionTest, WhatIsNoSuccessIsAFailure) {
  struct Case {
    const char *Path, *Body, *Outcome;
  };
  for (const auto& [path, body, outcome] : std::initializer_list<Case>{
           {SignInPath, R"({"ResultCode":5})", "FACEBOOK_CONNECTION_ERROR"},
           {SignInPath, R"({"ResultCode":5,"InvalidJwtToken":1})", "ERROR_OTHER"},
           {SignInPath, R"({"SessionId":"k1","Error":1})", "ERROR_OTHER"},
           {SignInPath, "{}", "ERROR_OTHER"},
           {SignInPath, "<html>", "ERROR_OTHER"},
           {LobbyPath, R"({"ResultCode":2})", "ERROR_OTHER"},
           {AccountPath, R"({"ResultSubCode":3})", "ERROR_OTHER"},
       }) {
    SCOPED_TRACE(std::string(path) + body);
    stage.Get<login::RememberedAccount>().SetLogged(true);
    Answer(SignInPath, R"({"SessionId":"k1"})");
    Answer(LobbyPath, R"({"ResultSubCode":3})");  // which counts for the account alone
    Answer(AccountPath, "{}");
    Answer(path, body);
    EXPECT_EQ(Login(), outcome);
    EXPECT_TRUE(stage.Get<login::RememberedAccount>().IsLogged()) << "the portal knows the player all the same";
  }
}

TEST_F(KlavionTest, AServerInTroubleSignsNobodyIn) {
  Portal().Fail(SignInPath, 500, 1, "{}");
  EXPECT_EQ(Login(), "ERROR_OTHER");
  EXPECT_FALSE(Service().LoginResponse);

  EXPECT_EQ(Login(), "signed in");
  Portal().Fail(LobbyPath, 500, 1, R"({"Games":[]})");
  EXPECT_EQ(Login(), "ERROR_OTHER");
  EXPECT_FALSE(Service().LobbyResponse->Games.empty()) << "The last good answer stays";

  EXPECT_EQ(Login(), "signed in");

  Portal().Stop();
  EXPECT_EQ(Login(), "ERROR_OTHER");
}

TEST_F(KlavionTest, TheStartWaitsForNoPlatform) {
  login::F7N_StartupElement step;
  const auto runs = [&] {
    bool isDone = false;
    step.Initialize(core::StartupRun({this, [&](const auto& ended) { isDone = ended.Ok; }}));
    return isDone;
  };
  EXPECT_TRUE(runs());
  stage.Run(1_s);
  EXPECT_TRUE(Portal().RequestsOf(SignInPath).empty()) << "the portal plays without it";

  step.setProperty("config", login::F7N_StartupElement::F7N_AND_KLAVION);
  Portal().Fail(SignInPath, 503);
  EXPECT_TRUE(runs());
  stage.Run(1_s);
  EXPECT_FALSE(Service().LoginResponse);
  EXPECT_TRUE(runs());
  EXPECT_TRUE(stage.RunUntil([&] { return Service().AccountResponse.has_value(); }));
}

TEST_F(KlavionTest, TheLogHoldsNoCredentials) {
  std::string log;
  engine::Console::Listen(this, [&](const engine::Console::Line& line) { log += line.Text; });
  EXPECT_EQ(Login(), "signed in");
  stage.Run(0.1_s);
  EXPECT_THAT(log, HasSubstr("[deviceId, ]"));
  for (const auto& request : Portal().Requests())
    for (const auto& [key, value] : request.Form()) {
      const bool isSecret = key == "token" || key == "deviceId" || key == "sessionid";
      if (isSecret) {
        EXPECT_THAT(log, Not(HasSubstr(value))) << key;
      }
    }
}
