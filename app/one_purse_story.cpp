// A small game over a running round: whatever both win and stake, the bar ends with what the account holds.
#include <algorithm>

#include "localportal/accounts/accounts.h"
#include "localportal/liveops/tutorials.h"
#include "minigames/slot_controller.h"
#include "net/session_service.h"
#include "portal/chips/true_balance.h"
#include "portal/hud/neighbours.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "tables/frame/game_controller.h"

using namespace stage::literals;

namespace {

struct SmallGame : portal::LobbyStory {
  void PlaySmallGame() {
    auto& panel = stage.Get<portal::IMinigamesHUDTab>();
    panel.SelectTab(portal::MinigameType::MiniSpin);
    ASSERT_TRUE(stage.RunUntil(
        [&] {
          const auto* small = stage.Scenes().FindComponent<minigames::MinigameSlotController>();
          return small && small->property("mayAct").toBool();
        },
        10_s));
    stage.Click("BTN_MiniSpin");
    stage.Run(0.5_s);
    stage.Shot("a small game over it");
    panel.CloseMinigames({});
    stage.Run(0.5_s);
  }
  // Chips that are seen and that the account doesn't have.
  int64_t Surplus() {
    const auto me = stage.Get<net::SessionService>().UserId();
    return stage.Get<profile::UserSessionData>().Chips - stage.Portal().Get<localportal::Accounts>().WithId(me)->Chips;
  }
};

struct HouseGame {
  const char* Name;
  std::vector<std::string> Buttons;  // that play it, whichever can be touched; the last one begins a round
};

struct OnePurse : SmallGame, testing::WithParamInterface<HouseGame> {
  // Answers what the game asks, and begins a round if it may.
  void PlayOn(bool mayBegin) {
    auto open = stage.Touchable();
    if (!mayBegin) std::erase(open, GetParam().Buttons.back());
    const auto button = std::ranges::find_first_of(GetParam().Buttons, open);
    if (button != GetParam().Buttons.end()) stage.Click(*button);
  }
};

}  // namespace

TEST_P(OnePurse, HoldsWhatTheAccountHolds) {
  for (const char* game : {"slots", "videobingo"})  // the player has learnt them
    stage.Portal().Get<localportal::Tutorials>().Teach(
        game, {.Begin = [](const auto&) { return quillongames::api::game::tutorial::Tutorial(); }});
  EnterGame<tables::GameController>(GetParam().Name);
  for (int round = 0; round < 6; ++round) {
    for (int step = 0; step < 4; ++step) {
      PlayOn(true);
      stage.Run(1_s);
      if (step == round % 4) PlaySmallGame();
    }
    for (int more = 0; more < 3; ++more) {
      stage.Run(10_s);
      PlayOn(false);
    }
    stage.Run(2_s);
    ASSERT_EQ(Surplus(), 0) << "in round " << round;
  }
}

INSTANTIATE_TEST_SUITE_P(Over, OnePurse,
                         testing::Values(HouseGame{"blackjack", {"BTN_NotInsure", "BTN_STAND", "BTN_START"}},
                                         HouseGame{"jokerpoker", {"BTN_Collect", "BTN_Act"}},
                                         HouseGame{"slots-lucky_fair",
                                                   {"BTN_Start", "BTN_Continue", "BTN_Collect", "SpinButton"}},
                                         HouseGame{"videobingo-saturday_night", {"BTN_Finish", "BTN_Play"}}),
                         [](const auto& game) {
                           const std::string name = game.param.Name;
                           return name.substr(0, name.find('-'));
                         });

TEST_F(SmallGame, CountsBesideANewcomersFirstSpins) {
  const auto& game = EnterGame<tables::GameController>("slots-lucky_fair");
  for (int spin = 1; spin <= 3; ++spin) {
    ASSERT_TRUE(stage.RunUntil([&] { return game.property("guidedTo").toInt() == spin; }, 30_s));
    PlaySmallGame();
    stage.Run(10_s);
    stage.Click("SpinButton");
  }
  stage.Run(30_s);
  EXPECT_EQ(Surplus(), 0);
}

// The window gets the focus while the reels turn, for example.
TEST_F(SmallGame, PaysOnceAtHomeWhereTheBalanceIsReadMeanwhile) {
  Enter();
  PlaySmallGame();
  stage.Get<portal::IMinigamesHUDTab>().SelectTab(portal::MinigameType::MiniSpin);
  stage.Run(3_s);
  for (int spin = 0; spin < 12; ++spin) {
    stage.Click("BTN_MiniSpin");
    stage.Run(0.5_s);
    stage.Get<portal::TrueBalance>().Check();
    stage.Run(7_s);
    ASSERT_EQ(Surplus(), 0) << "in spin " << spin;
  }
}
