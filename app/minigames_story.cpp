// The small games of the top bar, over a match that goes on below them.
#include "localportal/people/residents.h"
#include "minigames/panel.h"
#include "minigames/poker_controller.h"
#include "minigames/slot_controller.h"
#include "portal/lobby/lobby_on_stage.h"
#include "rummy/rummy_controller.h"
#include "tables/service/group_service.h"

using namespace stage::literals;

namespace {

struct Panel : portal::LobbyStory {
  template <class Controller>
  bool Is(const char* property) {
    const auto* controller = stage.Scenes().FindComponent<Controller>();
    return controller && controller->property(property).toBool();
  }
  void PlayRound() {
    using Poker = minigames::MinigamePokerController;
    stage.Click("BTN_MINIGAMES_MINIPOKER");
    stage.RunUntil([&] { return Is<Poker>("mayAct"); }, 10_s);
    stage.Run(1_s);  // until the button takes a touch
    stage.Click("BTN_MiniAct");
    stage.RunUntil([&] { return Is<Poker>("isDealt") && Is<Poker>("mayAct"); }, 10_s);
    stage.Run(1_s);
    stage.Shot("a round of mini poker");
    stage.Click("BTN_MiniAct");
    stage.RunUntil([&] { return !Is<Poker>("isDealt") && Is<Poker>("mayAct"); }, 10_s);
  }
  void Spin() {
    using Slot = minigames::MinigameSlotController;
    stage.Click("TAB_MiniSlot");
    stage.RunUntil([&] { return Is<Slot>("mayAct"); }, 10_s);
    stage.Run(0.5_s);
    stage.Click("BTN_MiniLever");
    stage.RunUntil([&] { return Is<Slot>("mayAct"); }, 10_s);
    stage.Shot("a spin");
  }
};

}  // namespace

TEST_F(Panel, IsPlayedAtHomeAndOverAMatch) {
  stage.Portal().Get<localportal::Residents>().Wake();
  Enter();
  stage.Run(2_s);
  PlayRound();
  Spin();

  // Left open at home.
  const auto rummy = std::make_shared<portal::liveops_api::Operation>();
  auto& game = *rummy->mutable_open_game()->mutable_game();
  game.set_game_type(portal::liveops_api::GAME_TYPE_RUMMY);
  game.set_internal_id("rummy");
  TheLobby().OnOperationCallback(rummy);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("LobbiesScene"); }, 30_s));
  stage.Run(2_s);
  stage.Shot("the lobby of rummy");
  stage.Click("BTN_Play");
  const auto match = [&] { return stage.Scenes().FindComponent<rummy::RummyController>(); };
  stage.RunUntil([&] { return match() && match()->Now().IsPlaying() && !stage.IsOpen("LobbiesScene"); });
  stage.Run(3_s);
  stage.Shot("a match of rummy");
  EXPECT_FALSE(Is<minigames::MinigamesController>("isShown")) << "it lies over the table";
  stage.Click("BTN_SHOW_HUD");
  stage.Run(1_s);
  stage.Shot("the bar");
  PlayRound();
  Spin();
  EXPECT_TRUE(match()->IsInStep()) << "the match below has missed something";
  EXPECT_TRUE(stage.RunUntil([&] { return match()->Now() == match()->Shown(); }));
  stage.Click("BTN_HIDE_MINIGAMES");
  stage.Run(1_s);
  stage.Shot("the match goes on");
  EXPECT_FALSE(stage.Get<tables::GroupService>().currentGroupId.empty());
}
