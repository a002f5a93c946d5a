// The toolkit's controls on the gallery's pages.
#include <gmock/gmock.h>

#include "engine/control.h"
#include "stage/stage.h"

using namespace stage::literals;

namespace {

void OpenGallery(stage::Stage& stage, const std::string& page) {
  const auto opening = stage.Scenes().Load("GalleryScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  stage.Click("TAB_" + page);
}

}  // namespace

STORY(Toolkit, EveryControl) {
  OpenGallery(stage, "Lists");
  stage.Run(0.2_s);
  stage.Click("DRP_Country");
  stage.Run(0.2_s);
  stage.Click("DRP_Country_1");
  stage.Click("TAB_Toolkit");
  stage.Click("BTN_Chips");
  stage.Run(0.25_s);
  stage.Click("BTN_Confetti");
  stage.Run(2_s);
  stage.Click("BTN_Spotlight");
  stage.Run(0.3_s);
}
