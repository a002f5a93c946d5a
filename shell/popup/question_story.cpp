#include "shell/popup/question.h"

#include <gmock/gmock.h>

#include "stage/stage.h"

using namespace stage::literals;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* Scene = shell::QuestionController::SceneName;

struct Asking : engine::Owner {
  shell::Callback<> Tell(std::string what) {
    return {this, [this, what] {
              Told.push_back(what);
              EXPECT_FALSE(engine::App::Current().Get<engine::Scenes>().IsLoaded(Scene));
            }};
  }
  std::vector<std::string> Told;
};

}  // namespace

STORY(Question, ActsOnceItHasGone) {
  Asking asker;
  shell::Ask({.title = "POPUP_CLOSE_APP_TITTLE",
              .decline = "NO",
              .success = "YES",
              .DeclineAction = asker.Tell("no"),
              .SuccessAction = asker.Tell("yes")});
  stage.Run(0.4_s);
  stage.Click("BTN_Success");
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_THAT(asker.Told, ElementsAre("yes"));

  shell::Ask(
      {.size = shell::QuestionSize::Small, .title = "WAITING", .description = "WAITING_PLAYERS", .loading = true});
  stage.Run(0.4_s);
  stage.Shot("loading");
  EXPECT_FALSE(stage.Find("BTN_Success"));
}

STORY(Question, WaitsBeneathTheNextOne) {
  Asking asker;
  const shell::QuestionModel leave{.title = "POPUP_CLOSE_APP_TITTLE",
                                   .description = "POPUP_CLOSE_APP_DESCRIPTION",
                                   .decline = "POPUP_CLOSE_APP_STAY",
                                   .success = "POPUP_CLOSE_APP_LEAVE",
                                   .prefersDecline = true,
                                   .SuccessAction = asker.Tell("left")};
  const shell::QuestionModel error{.title = "POPUP_ERROR_TITLE", .success = "CLOSE"};
  shell::Ask(leave);
  stage.Run(1_s);
  stage.Shot("first");
  shell::Ask(error);
  shell::Ask(error);  // once is enough
  stage.Run(1_s);
  stage.Shot("second");
  EXPECT_TRUE(stage.Shows("¡Vaya!"));
  EXPECT_FALSE(stage.Shows("¿Ya te vas?"));
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Shot("first again");
  EXPECT_FALSE(stage.Shows("¡Vaya!"));
  EXPECT_TRUE(stage.Shows("¿Ya te vas?"));
  EXPECT_THAT(asker.Told, IsEmpty());
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_THAT(asker.Told, ElementsAre("left"));
}

// Who asked may be gone, with the screen below.
STORY(Question, GoesWithWhoeverAsked) {
  auto asker = std::make_unique<Asking>();
  const shell::QuestionModel question{.title = "RECONNECT", .success = "YES", .SuccessAction = asker->Tell("yes")};
  shell::Ask(question);
  stage.Run(1_s);
  shell::Ask({.title = "POPUP_ERROR_TITLE", .success = "CLOSE"});
  stage.Run(1_s);
  asker.reset();
  stage.Click("BTN_Success");
  stage.Run(0.4_s);
  EXPECT_FALSE(stage.Find("BTN_Success")) << "nobody would hear it";
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
}

STORY(Question, AsksForALineOfText) {
  Asking asker;
  std::string written;
  shell::Ask({.title = "POPUP_ERROR_TITLE",
              .hint = "What happened?",
              .success = "ACCEPT",
              .TextAction = {&asker, [&](const std::string& text) { written = text; }}});
  stage.Run(1_s);
  stage.Shot("empty");
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(Scene));
  stage.Type("INP_Text", "ah");
  stage.Shot("text");
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_EQ(written, "ah");
}
