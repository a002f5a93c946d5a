#include "shell/popup/question.h"

#include <gmock/gmock.h>

#include <QtGui/QMouseEvent>

#include "core/event_bus.h"
#include "core/game_manager.h"
#include "engine/system.h"
#include "shell/scene_management.h"
#include "shell/start.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::QuestionController;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const char* Scene = QuestionController::SceneName;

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
  stage.Run(1.5_s);
  stage.Shot("first again");
  EXPECT_FALSE(stage.Shows("¡Vaya!"));
  EXPECT_TRUE(stage.Shows("¿Ya te vas?"));
  EXPECT_THAT(asker.Told, IsEmpty());
  stage.Click("BTN_Success");
  stage.Run(1_s);
  EXPECT_THAT(asker.Told, ElementsAre("left"));
}

// A second press was meant for the question that lay above.
STORY(Question, TakesNoPressForAMomentOnceItIsBack) {
  Asking asker;
  const auto ask = [&](const std::string& title, const std::string& text, const char* told) {
    const auto tell = [&asker, told](const auto&...) { asker.Told.emplace_back(told); };
    shell::Ask({.title = title,
                .hint = "What happened?",
                .text = text,
                .success = "YES",
                .TextAction = {&asker, tell},
                .CloseAction = {&asker, tell}});
    stage.Run(1_s);
  };
  const std::function<void()> presses[] = {[&] { stage.Click("BTN_Close"); }, [&] { stage.Click("BTN_Success"); },
                                           [&] { stage.Press(Qt::Key_Return); }};
  for (const auto& press : presses) {
    ask("LOG_TITTLE_POPUP", "It broke", "below");
    ask("POPUP_ERROR_TITLE", "It fell", "above");
    for (int i = 0; i < 2; ++i) {
      press();
      stage.Run(0.6_s);
    }
    EXPECT_THAT(asker.Told, ElementsAre("above"));
    EXPECT_TRUE(stage.Shows("It broke"));
    stage.Run(0.5_s);
    press();
    stage.Run(1_s);
    EXPECT_THAT(std::exchange(asker.Told, {}), ElementsAre("above", "below"));
  }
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

// Such a touch may have been meant for a notice that has just gone.
STORY(Question, IsNotClosedByATouchBesideItWhileItHoldsWords) {
  Asking asker;
  shell::Ask({.title = "LOG_TITTLE_POPUP",
              .hint = "What happened?",
              .success = "YES",
              .TextAction = {&asker, [](const std::string&) {}},
              .BackgroundCloseAction = asker.Tell("closed")});
  stage.Run(1_s);
  const auto touchBeside = [&] {
    auto& window = stage.Scenes().Window();
    for (const auto type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
      const QPointF at(60, 60);
      QMouseEvent event(type, at, window.mapToGlobal(at), Qt::LeftButton,
                        type == QEvent::MouseButtonPress ? Qt::LeftButton : Qt::NoButton, Qt::NoModifier);
      QCoreApplication::sendEvent(&window, &event);
      stage.Run(1_s);
    }
  };
  stage.Type("INP_Text", "!");
  touchBeside();
  EXPECT_TRUE(stage.IsOpen(Scene));
  stage.Press(Qt::Key_Backspace);
  touchBeside();
  EXPECT_THAT(asker.Told, ElementsAre("closed"));
}

STORY(Question, KeepsItsWordsFromTheBackKeyIfItHasACross) {
  Asking asker;
  shell::Ask({.title = "LOG_TITTLE_POPUP",
              .hint = "What happened?",
              .success = "YES",
              .TextAction = {&asker, [](const std::string&) {}},
              .CloseAction = asker.Tell("closed")});
  stage.Run(1_s);
  stage.Type("INP_Text", "!");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(Scene));
  stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_THAT(asker.Told, ElementsAre("closed"));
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

STORY(Question, TellsThatNoBrowserOpened) {
  shell::Start();
  auto& system = stage.Get<engine::System>();
  system.OpenUrl("https://example.com/help");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.IsOpen(Scene));
  system.HaveBrowser(false);
  system.OpenUrl("https://example.com/help");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("No hemos podido abrir el navegador."));
}

STORY(Screens, AreCountedAndTheLastOneReopensAnother) {
  struct : engine::Owner {
    std::vector<std::string> Told;
  } listener;
  auto& screens = stage.Get<shell::SceneManagement>();
  auto& bus = stage.Get<core::UiBus>();
  const auto hear = [&](const char* what) {
    return [&, what](const std::string& scene) { listener.Told.push_back(what + scene); };
  };
  bus.On<shell::OnModuleOpen>(&listener, [&](const auto& e) { hear("open ")(e.moduleSceneName); });
  bus.On<shell::OnModuleClose>(&listener, [&](const auto& e) { hear("close ")(e.moduleSceneName); });
  screens.AllModulesClosedAction(&listener, hear("last "));

  auto& below = stage.Open<QuestionController>({.title = "below"});
  auto& above = stage.Open<QuestionController>({.title = "above"});
  EXPECT_EQ(screens.OpenModulesCount(), 2);
  screens.OpenSceneWhenAllPopupsClosed(Scene, Scene);
  listener.Told.clear();
  below.Unload();
  stage.Run(0.4_s);
  EXPECT_TRUE(stage.Shows("above"));
  above.Unload();
  above.Unload();
  stage.Run(0.5_s);
  EXPECT_THAT(listener.Told,
              ElementsAre("close QuestionScene", "close QuestionScene", "last QuestionScene", "open QuestionScene"));

  // A restart takes the screens away without asking them.
  listener.Told.clear();
  stage.Get<core::GameManager>().ReLaunchApp();
  stage.Run(0.5_s);
  EXPECT_THAT(listener.Told, ElementsAre("close QuestionScene"));
  EXPECT_EQ(screens.OpenModulesCount(), 0);
  stage.Open<QuestionController>({.title = "again"}).Unload();
  stage.Run(0.5_s);
  EXPECT_EQ(listener.Told.back(), "last QuestionScene");
}
