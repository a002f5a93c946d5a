#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/system.h"
#include "shell/popup/popup_controller.h"
#include "shell/scene_management.h"
#include "shell/texts/mobile_localization.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::PopupController;
using testing::ElementsAre;

STORY(Popup, AsksBeforeItCloses) {
  struct : engine::Owner {
  } opener;
  std::vector<std::string> told;
  const auto tell = [&](const char* what) {
    return shell::Callback<>(&opener, [&told, &stage = stage, what] {
      told.push_back(stage.IsOpen("PopupScene") ? std::string(what) + " too early" : what);
    });
  };
  stage.Open<PopupController>({.title = "POPUP_CLOSE_APP_TITTLE",
                               .description = "POPUP_CLOSE_APP_DESCRIPTION",
                               .mainButtonText = "POPUP_CLOSE_APP_STAY",
                               .denyButtonText = "POPUP_CLOSE_APP_LEAVE",
                               .SuccessAction = tell("success"),
                               .DeniedAction = tell("denied"),
                               .ToggleSuccessAction = tell("toggle success")});
  stage.Run(0.4_s);
  EXPECT_TRUE(stage.Shows("¿Ya te vas?"));
  stage.Shot("es");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  EXPECT_TRUE(stage.Shows("Gehst du schon?"));
  stage.Click("BTN_Success");
  stage.Run(0.4_s);
  EXPECT_THAT(told, ElementsAre("success", "toggle success"));
}
