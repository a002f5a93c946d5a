#include <gmock/gmock.h>

#include "friends/presence_session.h"
#include "localportal/social/presence.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_on_stage.h"

using namespace stage::literals;

namespace {

struct LobbyAmongFriends : portal::LobbyStory {
  std::string Shown() {
    const auto me = stage.Portal().Get<localportal::Presence>().Of(std::stoll(m_me));
    const std::string& game = me.activity().application_name();
    const bool isInGame = !game.empty() && game != friends::OwnPresence::NO_GAME_ACTIVITY_KEY;
    return me.availability().legend() + (isInGame ? " in " + game : "");
  }
  std::string m_me;
};

}  // namespace

TEST_F(LobbyAmongFriends, TheySeeThePlayerComePlayAndGo) {
  Enter();
  m_me = stage.Get<net::SessionService>().UserId();
  stage.RunUntil([&] { return stage.Get<friends::PresenceSession>().IsReady(); });
  stage.Run(12_s);
  EXPECT_EQ(Shown(), "ONLINE");
  Build("Ballomar");
  stage.Click(BingoTile());
  stage.RunUntil([&] { return IsGameOpen(); });
  stage.Run(12_s);
  EXPECT_EQ(Shown(), "ONLINE in Bingo");
  TheLobby().CloseCurrentGame([] {});
  Send(portal::OnGameExited{portal::GameIds::Bingo});
  stage.Run(12_s);
  EXPECT_EQ(Shown(), "ONLINE");
  TheLobby().Logout(false);
  stage.Run(2_s);
  EXPECT_EQ(Shown(), "OFFLINE");
}
