// The tables whose rounds run by the clock, in the whole app: from a link to a seat, and back to the lobby.
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"

using namespace stage::literals;

namespace {

struct Casino : portal::LobbyStory {
  void Open(const std::string& game, const std::string& play, const std::string& scene) {
    stage.Portal().Get<localportal::Residents>().Wake();
    EnterLobbyOf(game);
    stage.Shot("rooms");
    stage.Click(play);
    stage.RunUntil([&] { return stage.IsOpen(scene) && !stage.IsOpen(core::SceneUtils::LobbiesScene); }, 10_s);
    stage.Run(3_s);
  }
  int64_t Chips() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t ChipsAtThePortal() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  }
  // Home, from the table to its lobby and from there to the portal's.
  void GoHome(const std::string& scene) {
    stage.Click("BTN_Home");
    stage.Run(0.6_s);
    if (stage.IsOpen("InGamePopupScene")) stage.Click("BTN_Success");
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen(scene); });
    stage.Run(1_s);
  }
};

}  // namespace

TEST_F(Casino, ChipsGoToTheRouletteBoardAndComeBack) {
  Open("roulette", "BTN_Autoplay", "RouletteTableScene");
  const int64_t before = Chips();
  stage.Click("SPOT_17");
  stage.Run(1_s);
  stage.Shot("bet");
  EXPECT_EQ(Chips(), before - 5);
  stage.Click("BTN_Undo");
  stage.Run(1_s);
  EXPECT_EQ(Chips(), before);
  GoHome("RouletteTableScene");
  stage.Click("BTN_Autoplay");
  stage.RunUntil([&] { return stage.IsOpen("RouletteTableScene"); }, 10_s);
}

TEST_F(Casino, AnAnimalTakesChipsOnceTheBetStands) {
  Open("jogodobicho", "BTN_Play", "BichoScene");
  const int64_t before = Chips();
  stage.Click("ANIMAL_3");
  stage.Run(1_s);
  stage.Shot("bet");
  EXPECT_EQ(Chips(), before - 10);
  GoHome("BichoScene");
}

TEST_F(Casino, RoundAfterRoundTheBalanceIsThatOfThePortal) {
  Open("roulette", "BTN_Autoplay", "RouletteTableScene");
  stage.Click("CHIP_50");
  for (int spot : {5, 17, 23, 32}) stage.Click("SPOT_" + std::to_string(spot));
  stage.Click("BTN_Auto");
  for (int round = 0; round < 5; ++round) {
    stage.Run(35_s);
    EXPECT_EQ(Chips(), ChipsAtThePortal()) << "in round " << round;
  }
  GoHome("RouletteTableScene");
}

TEST_F(Casino, MatchAfterMatchTheBalanceIsThatOfThePortal) {
  Open("jogodobicho", "BTN_Play", "BichoScene");
  for (int animal : {1, 5, 9, 13, 17, 21, 25}) stage.Click("ANIMAL_" + std::to_string(animal));
  stage.Click("TGL_Auto");
  for (int match = 0; match < 5; ++match) {
    stage.Run(47_s);
    EXPECT_EQ(Chips(), ChipsAtThePortal()) << "in match " << match;
  }
  GoHome("BichoScene");
}
