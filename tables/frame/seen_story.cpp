// What doesn't wait for the player: they see it, or are told of it above whatever hides it, and led back.
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "engine/key_fence.h"
#include "shell/notices/toast.h"
#include "shell/popup/question.h"
#include "tables/frame/invite_list_controller.h"
#include "tables/frame/table_on_stage.h"

using namespace standin;

namespace {

struct Covered;

struct Event {
  const char* Name;
  void (Covered::*Happen)();
  const char *Told, *Shown;  // above a window, and at the table
};
struct Window {
  const char* Name;
  void (Covered::*Open)();
  bool Hides = true;
  bool HearsBack = false;  // and goes by the key; else by the notice's button
};

struct Covered : TableOnStage {
  void BeginMyTurn() { Push(TurnOf(0, 20)); }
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
  void OpenFriends() {
    PutFriends();
    stage.Scenes().FindComponent<tables::InGameInviteListController>()->Show(1, false);
  }
  void OpenTwo() {
    OpenShop();
    stage.Run(1_s);
    shell::Ask({.title = "INFO", .description = "INFO", .success = "ACCEPT"});
  }
};
struct Seen : Covered, testing::WithParamInterface<std::tuple<Event, Window>> {};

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
  EXPECT_TRUE(stage.Get<engine::KeyFences>().LetPlay(*stage.Scenes().FindComponent<tables::TableController>()));
  EXPECT_FALSE(stage.Shows(event.Told));
  EXPECT_TRUE(stage.Shows(event.Shown));
  stage.Shot("led back");
}

// The notice's button would close what has come since, unread.
TEST_F(Covered, NoTurnIsCalledAtATableThatHasClosed) {
  SitDown();
  OpenShop();
  BeginMyTurn();
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("Te toca: "));
  Push(group::TerminatedEvent());
  stage.Run(0.4_s);
  stage.Click("BTN_Claim");  // for a moment it is still there
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("La mesa está cerrada"));
  EXPECT_FALSE(stage.Shows("Te toca: "));
  BeginMyTurn();  // as it is shown late
  stage.Run(2_s);
  EXPECT_FALSE(stage.Shows("Te toca: "));
}

// The picture is still in it when the clock of the next one runs.
TEST_F(Covered, NoTurnIsCalledThatHasJustEnded) {
  SitDown();
  const auto clock = [this] {
    return stage.Scenes().FindComponent<tables::TableController>()->property("turn").toInt();
  };
  OpenShop();
  BeginMyTurn();
  stage.Run(2_s);
  const auto mine = clock();
  Tell(TurnTimedOutEvent());
  Push(TurnOf(1, 30));
  stage.Run(0.7_s);
  EXPECT_FALSE(stage.Shows("Te toca: 30"));
  EXPECT_EQ(clock(), mine) << "it begins anew at my seat";
  stage.Run(0.7_s);
  EXPECT_NE(clock(), mine);
}

TEST_F(Covered, TheWayBackIntoAMatchWaitsUntilItIsRead) {
  SitDown();
  OpenShop();
  EndRound(0);
  stage.Run(15_s);
  stage.Press(Qt::Key_Escape);
  stage.Run(2_s);
  stage.Shot("still offered");
  EXPECT_TRUE(stage.Find("BTN_Return"));
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Rummy::ReadyForNextRound>().empty());
}

TEST_F(Covered, WhoHasVotedKnowsHowItEnded) {
  SitDown();
  Win();
  stage.Run(3_s);
  stage.Click("BTN_Rematch");
  OpenShop();
  stage.Run(2_s);
  EXPECT_FALSE(stage.Shows("Has ganado 4"));
}

// It comes by itself, perhaps under a finger that is about to press something else.
TEST_F(Covered, WhoIsCalledReadsOnAndHasAMomentToAim) {
  SitDown();
  OpenShop();
  stage.Run(1_s);
  shell::Toast("FRIEND_INVITED", true);
  stage.Run(0.1_s);
  BeginMyTurn();
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("¡Invitación enviada!"));
  ASSERT_TRUE(stage.RunUntil([&] { return bool(stage.Find("BTN_Claim")); }, 4_s));
  stage.Click("BTN_Claim");
  stage.Run(1.5_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  stage.Click("BTN_Claim");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
}

TEST_F(Covered, NothingThatIsWrittenIsClosed) {
  SitDown();
  engine::Owner* const heard = &stage.Get<tables::GroupService>();
  shell::Ask({.title = "INFO", .hint = "INFO", .success = "ACCEPT", .CloseAction = {heard, [] {}}});
  stage.Run(1_s);
  stage.Type("INP_Text", "The third card");
  BeginMyTurn();
  stage.Run(2_s);
  stage.Shot("written");
  EXPECT_TRUE(stage.Shows("Te toca: "));
  EXPECT_FALSE(stage.Find("BTN_Claim")) << "it would do nothing";
  EXPECT_TRUE(stage.Shows("The third card"));
}

INSTANTIATE_TEST_SUITE_P(
    Events, Seen,
    testing::Combine(testing::Values(Event{"MyTurn", &Covered::BeginMyTurn, "Te toca: ", "Invitado"},
                                     Event{"MyWin", &Covered::Win, "Has ganado 4", "Revancha"}),
                     testing::Values(Window{"Nothing", &Covered::OpenNothing, false},
                                     Window{"Chat", &Covered::OpenChat, false},
                                     Window{"TheWayToTheShop", &Covered::OpenShop, true, true},
                                     Window{"TheFriendsList", &Covered::OpenFriends},
                                     Window{"TheFriendsListByKey", &Covered::OpenFriends, true, true},
                                     Window{"TwoWindows", &Covered::OpenTwo})),
    [](const auto& one) { return std::string(std::get<0>(one.param).Name) + "Below" + std::get<1>(one.param).Name; });
