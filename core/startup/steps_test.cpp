#include <gmock/gmock.h>

#include <QtQml/QQmlComponent>

#include "core/startup/device_steps.h"
#include "core/startup/scene_steps.h"
#include "engine/device.h"
#include "engine/doors/rewarded_ads.h"
#include "engine/doors/sign_in.h"
#include "stage/probe_controller.h"
#include "stage/stage.h"

using namespace stage::literals;
using testing::ElementsAre;

namespace {

struct Steps : stage::Story {
  // How one run of the step ends: "completed", or the error's key.
  std::string Run(core::StartupElement& step) {
    std::string how = "still runs";
    step.Initialize(core::StartupRun({&step, [&](const auto& ended) { how = ended ? "completed" : ended.Error; }}));
    stage.Run(11_s);
    return how;
  }
};

}  // namespace

TEST_F(Steps, OtherCompaniesNeverStopTheStart) {
  auto& facebook = static_cast<engine::PlayFacebook&>(stage.Get<engine::FacebookDoor>());
  facebook.RefuseStart();
  core::FacebookSDKInitialize_StartupElement step;
  EXPECT_EQ(Run(step), "completed");
  EXPECT_THAT(facebook.Calls(), ElementsAre("Start", "Start"));
  facebook.RefuseStart(false);
  EXPECT_EQ(Run(step), "completed");
  EXPECT_EQ(facebook.Calls().back(), "ActivateApp");

  static_cast<engine::PlayRewardedAds&>(stage.Get<engine::RewardedAds>()).Script();  // it never answers
  core::AdsSdk_StartupElement ads;
  EXPECT_EQ(Run(ads), "completed");
}

TEST_F(Steps, WorkOnTheirScene) {
  stage.Open<stage::ProbeController>();
  auto* scene = stage.Scenes().Named("ProbeScene");
  QQmlComponent text(&stage.Scenes().Qml());
  text.setData(R"(
    import QtQuick
    import core
    Item {
      Text { id: enabled; text: "enabled"; visible: false }
      Text { id: faded; text: "faded" }
      ObjectEnabler_StartupElement { target: enabled }
      FadeCanvasGroup_StartupElement { canvasGroup: faded; fadeTime: 1 }
      TemplateInstancer_StartupElement { original: Component { Text { text: "made" } } }
      LoadAdditiveScene_StartupElement { sceneName: "ProbeScene" }
    })",
               {});
  std::unique_ptr<QObject> made(text.create());
  auto* item = qobject_cast<QQuickItem*>(made.get());
  ASSERT_TRUE(item) << text.errorString().toStdString();
  item->setParent(scene);
  item->setParentItem(scene);
  for (auto* step : engine::Scenes::AllIn<core::StartupElement>(item))
    EXPECT_EQ(Run(*step), "completed") << step->Name();
  EXPECT_TRUE(stage.Shows("enabled"));
  EXPECT_FALSE(stage.Shows("faded"));
  EXPECT_TRUE(stage.Shows("made"));
  EXPECT_EQ(stage.Scenes().Loaded().size(), 2u);
}

TEST_F(Steps, AFailureIsNoSuccess) {
  core::CheckConnection_StartupElement connection;
  stage.Get<engine::Device>().SetReach(engine::Reach::None);
  EXPECT_EQ(Run(connection), "NETWORK_ERROR_CONNECTION");

  core::LoadAdditiveScene_StartupElement scene;
  scene.setProperty("sceneName", "NoScene");
  stage.Expect("There is no scene called NoScene");
  EXPECT_EQ(Run(scene), "");
}
