#include "core/popup_controller.h"

#include <gmock/gmock.h>

#include "core/navigation.h"
#include "stage/stage.h"

using core::PopupData;
using core::Priority;
using testing::ElementsAre;
using namespace stage::literals;

namespace {

const PopupData Enter{1, "ProbeScene", Priority::Basic};
const PopupData Help{2, "ProbePopupScene", Priority::Basic};
const PopupData Kicked{3, "ProbePopupScene", Priority::Important};

struct PopupQueue : stage::Story {
  std::vector<std::string> OnScreen() {
    stage.Run(0.2_s);
    std::vector<std::string> names;
    for (const auto* scene : stage.Scenes().Loaded()) names.push_back(scene->Name());
    return names;
  }
  core::PopupController& Popups = stage.Get<core::PopupController>();
};

}  // namespace

TEST_F(PopupQueue, ClosingOneBringsBackTheOneBefore) {
  Popups.LoadPopupScene(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbeScene"));
  Popups.LoadPopupScene(Help);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbePopupScene"));
  Popups.UnloadPopup(Help);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbeScene"));
  Popups.UnloadPopup(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre());
}

TEST_F(PopupQueue, DropsWhatMattersLessThanThePopupOnScreen) {
  Popups.LoadPopupScene(Kicked);
  OnScreen();
  Popups.LoadPopupScene(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbePopupScene"));
  EXPECT_EQ(Popups.GetCurrentPopup(), Kicked);
  Popups.UnloadPopup(Kicked);
  EXPECT_THAT(OnScreen(), ElementsAre());
}

TEST_F(PopupQueue, WhatComesWhileOneLoadsWaitsAndAllAreShown) {
  Popups.LoadPopupScene(Kicked);
  Popups.LoadPopupScene(Enter);  // dropped: it matters less
  Popups.LoadPopupScene(Kicked);
  Popups.LoadPopupScene({4, "ProbeScene", Priority::Error});
  EXPECT_THAT(OnScreen(), ElementsAre("ProbeScene"));
  EXPECT_EQ(Popups.GetCurrentPopup().id, 4);
  Popups.UnloadLastPopupScene();
  EXPECT_THAT(OnScreen(), ElementsAre("ProbePopupScene"));
  EXPECT_EQ(Popups.GetCurrentPopup(), Kicked);
}

TEST_F(PopupQueue, APopupThatIsClosedWhileItLoadsLeavesAtOnce) {
  Popups.LoadPopupScene(Enter);
  Popups.LoadPopupScene(Help);
  Popups.UnloadPopup(Help);  // still waits
  Popups.UnloadPopup(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre());
  Popups.LoadPopupScene(Enter);
  Popups.CleanPopupList();
  EXPECT_THAT(OnScreen(), ElementsAre());

  Popups.LoadPopupScene(Help);
  OnScreen();
  Popups.LoadPopupScene(Kicked);  // its scene has the same name
  Popups.UnloadLastPopupScene();
  EXPECT_THAT(OnScreen(), ElementsAre("ProbePopupScene"));
  Popups.UnloadLastPopupScene();
  EXPECT_THAT(OnScreen(), ElementsAre());
}

TEST_F(PopupQueue, ShowsThePopupOfBeforeARestartAgain) {
  Popups.LoadPopupScene(Enter);
  OnScreen();
  stage.Get<core::INavigationService>().ReLaunchApp();
  EXPECT_THAT(OnScreen(), ElementsAre());
  Popups.LoadPopupScene(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbeScene"));
}

TEST_F(PopupQueue, OneThatClosesByItselfKeepsItsSceneUntilItHas) {
  Popups.LoadPopupScene(Enter);
  OnScreen();
  Popups.MarkPopupToUnload(Enter);
  Popups.LoadPopupScene(Help);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbeScene", "ProbePopupScene"));
  Popups.UnloadPopup(Enter);
  EXPECT_THAT(OnScreen(), ElementsAre("ProbePopupScene"));
}
