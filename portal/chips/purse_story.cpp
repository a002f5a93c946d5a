#include "portal/chips/purse.h"

#include "net/session_service.h"
#include "portal/chips/test_purse.h"
#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

STORY(Purse, KeepsWhatAGameOwesWhileAScreenAddsAPrize) {
  portal::TestPurse purse(stage);
  portal::Purse::Share game;
  game.Owe(500);
  stage.Get<portal::Purse>().Add(100);
  EXPECT_EQ(purse.ShownGain(), 100);
  game.PayOut();
  EXPECT_EQ(purse.ShownGain(), 600);
}

using PurseAtHome = portal::LobbyStory;

// Bingo cards play on, for example, while a dealt hand of the small poker waits at home.
TEST_F(PurseAtHome, GetsWhatARoundWinsThatWasLeft) {
  Enter();
  Build("Ballomar");
  OpenBingo();
  TheLobby().CloseCurrentGame();
  portal::Purse::Share hand;
  hand.SetInRound(true);
  stage.Run(60_s);
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto me = std::atoll(stage.Get<net::SessionService>().UserId().c_str());
  accounts.Pay(me, 5000);
  stage.Run(30_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, accounts.Find(me)->Chips);
}
