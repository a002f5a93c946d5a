#include "shell/popup/news.h"

#include "shell/popup/question_controller.h"
#include "stage/stage.h"

using namespace stage::literals;
using shell::News;
using shell::QuestionController;

namespace {

struct Sender : engine::Owner {
  ~Sender() { EndLife(); }
  engine::Routine Tell(const std::string& title, News::Manner manner = {}) {
    return engine::App::Current().Get<News>().Show<QuestionController>(this, {.title = title, .success = "OK"}, manner);
  }
};

}  // namespace

STORY(News, ComeOneAfterTheOther) {
  Sender sender;
  sender.Tell("first");
  stage.Get<News>().Show(&sender, "NoScene", {});
  const auto withdrawn = sender.Tell("withdrawn");
  sender.Tell("second", {.Once = "gift"});
  sender.Tell("dropped", {.Once = "gift"});
  sender.Tell("third");
  stage.Expect("NoScene");
  std::vector<std::string> seen;
  withdrawn.Stop();
  for (int i = 0; i < 3; ++i) {
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 5_s);
    stage.Run(0.5_s);
    for (const char* title : {"first", "withdrawn", "second", "dropped", "third"})
      if (stage.Shows(title)) seen.emplace_back(title);
    stage.Click("BTN_Success");
    stage.Run(0.4_s);
  }
  EXPECT_EQ(seen, (std::vector<std::string>{"first", "second", "third"}));
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

STORY(News, LetOthersPassUntilTheyAreInTheirPlace) {
  Sender sender;
  bool isAtHome = false;
  sender.Tell("wheel", {.When = [&] { return isAtHome; }});
  sender.Tell("badge");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("badge"));
  isAtHome = true;
  stage.Run(1_s);
  EXPECT_FALSE(stage.Shows("wheel")) << "one at a time";
  stage.Click("BTN_Success");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("wheel"));
}

STORY(News, WaitForARoundAndForABusyFingerAndGoWithTheirGame) {
  std::optional<Sender> game(std::in_place);
  std::optional<News::Pause> round(std::in_place);
  game->Tell("gift");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  round.reset();
  for (int i = 0; i < 10; ++i) {
    stage.Loop().Stir();
    stage.Run(0.3_s);
  }
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("gift"));
  game.reset();
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}
