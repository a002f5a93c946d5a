#include <gmock/gmock.h>

#include "core/scene_utils.h"
#include "core/table_lobby.h"
#include "localportal/accounts/accounts.h"
#include "net/session_service.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "stage/stage.h"

using namespace stage::literals;
using testing::ElementsAre;

namespace {

struct Lobby : core::ITableLobby {
  bool IsGameLoaded(const std::string& gameId) const override { return gameId == Open; }
  void UnloadGameJoinLobbies(const std::string& gameId, engine::Reply<engine::Nothing> onLobby) override {
    Left = gameId;
    OnLobby = std::move(onLobby);
  }
  std::string Open, Left;
  engine::Reply<engine::Nothing> OnLobby;
};

}  // namespace

STORY(Ban, TakesThePlayerOutOfTheGame) {
  stage.Scenes().Load(core::SceneUtils::VeltraAppMainScene);
  stage.Run(0.1_s);
  auto& lobby = static_cast<Lobby&>(stage.App().Put<core::ITableLobby>(std::make_unique<Lobby>()));
  std::vector<std::string> heard;
  auto& bus = stage.Get<core::UiBus>();
  bus.On<core::OnPlayerKickedEvent>(&lobby, [&](const auto&) { heard.push_back("kicked"); });
  bus.On<core::OnRoomClosed>(&lobby, [&](const auto&) { heard.push_back("room closed"); });
  const auto ban = [&](const char* from) {
    profile::ModerationBan ban;
    ban.set_id(from);
    ban.set_resource_id(from);
    ban.mutable_duration()->set_seconds(60);
    ban.mutable_create_time()->set_seconds(std::chrono::system_clock::to_time_t(stage.Loop().Utc()));
    stage.Get<profile::UserSessionData>().AddMbaaSBan(ban);
    stage.Get<core::F7nBus>().Send(core::OnBanCreatedEvent());
  };
  stage.Get<net::SessionService>().SetParentGameId("poker");
  ban("chat:poker");
  ban("game:rummy");
  EXPECT_THAT(heard, ElementsAre());

  lobby.Open = "poker";
  ban("game:poker");
  EXPECT_EQ(lobby.Left, "poker");
  EXPECT_THAT(heard, ElementsAre());
  lobby.OnLobby.Succeed({});
  EXPECT_THAT(heard, ElementsAre("kicked"));

  lobby.Open = "";
  stage.Get<core::F7nBus>().Send(core::OnBanCreatedEvent());
  EXPECT_THAT(heard, ElementsAre("kicked", "kicked", "room closed"));
}

struct SignedOutElsewhere : portal::LobbyStory {};

TEST_F(SignedOutElsewhere, ThePlayerIsSignedInAnew) {
  Enter();
  auto& session = stage.Get<net::SessionService>();
  const std::string before = session.Token(), player = session.UserId();
  stage.Portal().Get<localportal::Accounts>().SignOutEverywhere(std::stoll(player));
  session.WasRefused("an older one");
  EXPECT_EQ(session.Token(), before);
  stage.RunUntil([&] { return session.Token() != before && portal::TheLobbyDirector::Instance(); });
  EXPECT_EQ(session.UserId(), player);
}
