// What doesn't wait for the player: they see it, or are told of it above whatever hides it, and led back.
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/key_fence.h"
#include "shell/popup/popup_controller.h"
#include "tables/frame/table_on_stage.h"

using namespace standin;

namespace {

struct Seen;

struct Event {
  const char* Name;
  void (Seen::*Happen)();
  const char *Told, *Shown;  // above a window, and at the table
};
struct Window {
  const char* Name;
  void (Seen::*Open)();
  bool Hides = true;
  bool HearsBack = false;  // and goes by the key; else by the notice's button
};

struct Seen : TableOnStage, testing::WithParamInterface<std::tuple<Event, Window>> {
  void BeginMyTurn() {
    TurnChangedEvent turn;
    turn.set_player_id(Who(0));
    turn.set_seconds(20);
    Push(turn);
  }
  void Win() {
    MatchEndedEvent event;
    event.set_winner(Who(0));
    event.set_total(4000);
    Push(event);
    NextMatchVoteStartedEvent vote;
    vote.mutable_duration()->set_seconds(20);
    Push(vote);
  }

  void OpenNothing() {}
  void OpenChat() { stage.Click("BTN_Chat"); }
  void OpenShop() { stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene); }
  void OpenTwo() {
    OpenShop();
    stage.Run(1_s);
    stage.Open<shell::PopupController>({.title = "INFO", .description = "INFO"});
  }
};

}  // namespace

TEST_P(Seen, OrTold) {
  const auto& [event, window] = GetParam();
  SitDown();
  (this->*window.Open)();
  stage.Run(1_s);
  (this->*event.Happen)();
  stage.Run(4_s);
  EXPECT_EQ(bool(stage.Shows(event.Told)), window.Hides);
  if (!window.Hides) return;
  stage.Shot("told");
  window.HearsBack ? stage.Press(Qt::Key_Escape) : stage.Click("BTN_Claim");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Get<engine::KeyFences>().LetSee(*stage.Scenes().FindComponent<tables::TableController>()));
  EXPECT_FALSE(stage.Shows(event.Told));
  EXPECT_TRUE(stage.Shows(event.Shown));
  stage.Shot("led back");
}

INSTANTIATE_TEST_SUITE_P(Events, Seen,
                         testing::Combine(testing::Values(Event{"MyTurn", &Seen::BeginMyTurn, "Te toca: ", "Invitado"},
                                                          Event{"MyWin", &Seen::Win, "Has ganado 4", "Revancha"}),
                                          testing::Values(Window{"Nothing", &Seen::OpenNothing, false},
                                                          Window{"Chat", &Seen::OpenChat, false},
                                                          Window{"TheWayToTheShop", &Seen::OpenShop, true, true},
                                                          Window{"TwoWindows", &Seen::OpenTwo})),
                         [](const auto& one) {
                           return std::string(std::get<0>(one.param).Name) + "Below" + std::get<1>(one.param).Name;
                         });
