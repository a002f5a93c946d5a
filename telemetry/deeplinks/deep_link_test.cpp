#include "telemetry/deeplinks/deep_link.h"

#include <gmock/gmock.h>

#include <QtQml/QQmlComponent>

#include "core/event_bus.h"
#include "core/lobby_events.h"
#include "core/navigation_events.h"
#include "engine/doors/attribution.h"
#include "engine/doors/sign_in.h"
#include "engine/system.h"
#include "profile/user_session_data.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"
#include "telemetry/deeplinks/deep_link_manager.h"
#include "telemetry/start.h"

namespace telemetry {
namespace {

using namespace stage::literals;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using Type = DeepLink::DeepLinkType;

TEST(DeepLink, IsTakenApart) {
  struct Case {
    const char* Uri;
    Type Kind;
    const char *Level1, *Level2;
  };
  for (const auto& [uri, kind, level1, level2] : {
           Case{"veltrajuegos://link?play=Bingo&subGame=Ballomar", Type::Play, "Bingo", "Ballomar"},
           Case{"veltrajuegos://link?open=bazar", Type::Open, "bazar", ""},
           Case{"veltrajuegos://link?play=Bingo&open=bazar&subLevel=hats=red", Type::Open, "bazar", "hats=red"},
           Case{"veltrajuegos://link?open", Type::Open, "open", ""},
           Case{"?play=Bingo", Type::None, "", ""},
           Case{"veltrajuegos://link", Type::None, "", ""},
           Case{"veltrajuegos://link?open=bazar&open=shop", Type::None, "", ""},
           Case{"veltrajuegos://link?play=Bingo&x=1&x=2", Type::None, "", ""},
           Case{"", Type::None, "", ""},
       }) {
    const DeepLink link("", uri);
    EXPECT_EQ(link.Type(), kind) << uri;
    EXPECT_EQ(link.Level1(), level1) << uri;
    EXPECT_EQ(link.Level2(), level2) << uri;
  }
  EXPECT_TRUE(DeepLink(Type::Open, "Bazar") == DeepLink("", "a?open=bazar&subLevel="));
  EXPECT_FALSE(DeepLink(Type::Open, "bazar") == DeepLink(Type::Open, "bazar", "hats"));
}

TEST(DeepLink, KeepsThePasswordTokenOutOfTheLog) {
  const DeepLink reset("", "veltrajuegos://link?open=reset_password&token=s3cret-1");
  EXPECT_TRUE(reset.IsResetPassword());
  EXPECT_EQ(reset.GetToken(), "s3cret-1");
  EXPECT_FALSE(DeepLink("", "a?open=Reset_Password").IsResetPassword());
  EXPECT_EQ(DeepLink(R"({"token":"s3cret-2"})", "a?open=reset_password").GetToken(), "s3cret-2");
  EXPECT_EQ(DeepLink("no JSON", "a?open=reset_password").GetToken(), "");
  for (const std::string raw :
       {"a?open=reset_password&token=s3cret&x=1", "https://x.test/?deep_link_value=a%3Fopen%3Dr%26token%3Ds3cret",
        "https://x.test/?u=a%253Ftoken%253Ds3cret", R"({"token": "s3cret", "x": 1})",
        R"({"deep_link_value":"a?open=r\u0026token\u003ds3cret"})", R"({"data":"{\"token\":\"s3cret\"}"})",
        R"({"deep_link_value":"a?open=r&token=ab\/s3cret"})"})
    EXPECT_THAT(DeepLink(raw, raw).ToString(), Not(HasSubstr("s3cret")));
}

// Stands for the home lobby: goes where a link leads, once it is open.
struct Lobby : engine::Owner {
  explicit Lobby(stage::Stage& stage) {
    stage.Get<core::UiBus>().On<DeepLinkEvents::OnProcessDeepLink>(
        this, [this](const auto& event) { Visited.push_back(event.Link.Level1()); });
    stage.Get<core::UiBus>().On<core::OnRestartAppEvent>(this, [this](const auto&) { ++Restarts; });
  }
  std::vector<std::string> Visited;
  int Restarts = 0;
};

constexpr const char* ToBingo =
    "https://veltra.test/open?deep_link_value=veltrajuegos%3A%2F%2Flink%3Fplay%3DBingo%26subGame%3DBallomar&pid=ad";

STORY(DeepLinks, OneFromAColdStartWaitsForTheLobbyAndOpensOnce) {
  stage.Device().Arguments = {ToBingo};
  stage.Restart();
  Lobby lobby(stage);
  Start();
  stage.Run(0.2_s);
  EXPECT_THAT(lobby.Visited, ElementsAre());
  EXPECT_TRUE(stage.Get<DeepLinkManager>().LaunchCurrentDeepLink());
  EXPECT_FALSE(stage.Get<DeepLinkManager>().LaunchCurrentDeepLink());
  EXPECT_THAT(lobby.Visited, ElementsAre("Bingo"));
  EXPECT_EQ(lobby.Restarts, 0);
}

STORY(DeepLinks, OneThatComesWhileTheAppRunsRestartsItAndSurvives) {
  Start();
  Lobby lobby(stage);
  stage.Open<stage::ProbeController>();
  auto& system = stage.Get<engine::System>();
  system.TellLink("https://veltra.test/open?pid=ad");
  system.TellLink("https://veltra.test/open?deep_link_value=veltrajuegos://link?x=1");
  stage.Run(0.2_s);
  EXPECT_EQ(lobby.Restarts, 0);

  system.TellLink("https://veltra.test/open?target_url=veltrajuegos://link?open=bazar");
  stage.RunUntil([&] { return lobby.Restarts == 1; });
  stage.Run(0.2_s);
  EXPECT_EQ(lobby.Restarts, 1);
  EXPECT_TRUE(stage.Get<DeepLinkManager>().LaunchCurrentDeepLink());
  EXPECT_THAT(lobby.Visited, ElementsAre("bazar"));
}

STORY(DeepLinks, TheAppItselfLeadsToScreensToo) {
  Start();
  Lobby lobby(stage);
  stage.Get<core::UiBus>().Send(DeepLinkEvents::OnInternalDeepLink{"veltrajuegos://link?play=Bingo"});
  EXPECT_THAT(lobby.Visited, ElementsAre("Bingo"));
}

STORY(DeepLinks, OneThatWaitedForTheInstallationComesFromFacebook) {
  stage.Get<engine::PlayFacebook>().DeferredLink = "veltrajuegos%3A%2F%2Flink%3Fopen%3Dbazar";
  Start();
  Lobby lobby(stage);
  stage.Get<DeepLinkManager>().LaunchCurrentDeepLink();
  EXPECT_THAT(lobby.Visited, ElementsAre("bazar"));
}

STORY(DeepLinks, AttributionOfAFirstInstallLeadsSomewhere) {
  using Moment = engine::Attribution::Moment;
  Start();
  auto& attribution = stage.Get<engine::PlayAttribution>();
  auto& links = stage.Get<DeepLinkManager>();
  const std::string link = R"("deep_link_value":"veltrajuegos://link?open=bazar&token=s3cret")";
  attribution.Tell(Moment::ConversionData, "no JSON");
  attribution.Tell(Moment::ConversionData, "{" + link + "}");
  attribution.Tell(Moment::ConversionData, "{" + link + R"(,"is_first_launch":false,"af_status":"Paid"})");
  EXPECT_FALSE(links.GetLastDeepLinkOpened());
  EXPECT_EQ(stage.Get<profile::UserSessionData>().UserPaidType, profile::UserPaidType::None);

  attribution.Tell(Moment::ConversionData, "{" + link + R"(,"is_first_launch":true,"af_status":"Organic"})");
  EXPECT_EQ(links.GetLastDeepLinkToken(), "s3cret");
  EXPECT_EQ(stage.Get<profile::UserSessionData>().UserPaidType, profile::UserPaidType::Organic);
  links.Consume();
  attribution.Tell(Moment::AppOpen, "{" + link + "}");
  EXPECT_TRUE(links.GetLastDeepLinkOpened());
  for (const auto& call : attribution.Calls()) EXPECT_THAT(call, Not(HasSubstr("s3cret")));
}

STORY(DeepLinks, ButtonThatLeadsToTheSectionPressesItselfOnce) {
  Start();
  stage.Open<stage::ProbeController>();
  struct : engine::Owner {
  } screen;
  int pressed = 0;
  auto* scene = stage.Scenes().Named("ProbeScene");
  scene->Listen(&screen, "BTN_Bazaar", engine::Gesture::Kind::Press, [&](const auto&) { ++pressed; });
  auto& links = stage.Get<DeepLinkManager>();
  links.SaveDeepLink(DeepLink("", "veltrajuegos://link?open=Bazar"));

  QQmlComponent component(&stage.Scenes().Qml());
  component.setData(R"(import engine
                       import telemetry
                       Control { objectName: "BTN_Bazaar"; DeepLinkItem { deepLinkActionName: "bazar" } })",
                    QUrl());
  auto* button =
      qobject_cast<QQuickItem*>(component.createWithInitialProperties({{"parent", QVariant::fromValue(scene)}}));
  ASSERT_TRUE(button) << component.errorString().toStdString();
  button->setParent(scene);
  stage.Run({2.0 / 60});
  links.LaunchCurrentDeepLink();
  stage.Run(0.5_s);
  EXPECT_EQ(pressed, 1);
  EXPECT_FALSE(links.GetLastDeepLinkOpened());

  links.SaveDeepLink(DeepLink("", "veltrajuegos://link?open=shop"));
  links.LaunchCurrentDeepLink();
  stage.Run(0.5_s);
  EXPECT_EQ(pressed, 1);
}

}  // namespace
}  // namespace telemetry
