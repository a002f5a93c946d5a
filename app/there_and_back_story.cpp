// Whoever turns back while a game still opens finds home as they left it. A new game is covered by being there.
#include "engine/system.h"
#include "localportal/accounts/accounts.h"
#include "net/session_service.h"
#include "portal/lobby/game_link.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"

using namespace stage::literals;

namespace {

struct ThereAndBack : portal::LobbyStory, testing::WithParamInterface<std::string> {
  static bool IsOnTheWay() {
    const auto* lobby = portal::TheLobbyController::Instance();
    return lobby && lobby->CurrentGame();
  }
};

}  // namespace

TEST_P(ThereAndBack, LeavesHomeAsItWas) {
  Enter();
  const auto me = std::stoll(stage.Get<net::SessionService>().UserId());
  stage.Portal().Get<localportal::Accounts>().SetGender(me, "h");  // else the avatars' shop asks for it first
  stage.Get<profile::UserSessionData>().Gender = profile::UserGender::Female;
  const auto home = stage.Touchable();
  stage.Portal().Switches().Delay({}, 0.5);
  for (const double seconds : {1.5, 2.5}) {
    stage.Get<engine::System>().TellLink(portal::LinkToGame(GetParam()));
    stage.RunUntil(IsOnTheWay);
    stage.Run({seconds});
    TheLobby().CloseCurrentGame();
    stage.Run(4_s);
    EXPECT_EQ(stage.Touchable(), home) << "after " << seconds << " s";
  }
}

INSTANTIATE_TEST_SUITE_P(, ThereAndBack, testing::ValuesIn(portal::NamesOfGames()), [](const auto& game) {
  std::string name = game.param;
  std::ranges::replace(name, '-', '_');
  return name;
});
