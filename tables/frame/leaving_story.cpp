// Who leaves a table that still waits: a match may begin while their word is on its way.
#include "portal/lobby/lobby_events.h"
#include "tables/frame/table_on_stage.h"

namespace standin {
namespace {

struct WaitingTable : TableOnStage {
  void SetUp() override {
    TableOnStage::SetUp();
    Game.set_started(false);
    Answer([] { return group::NotReadyResponse(); });
  }
  void Answer(std::function<localportal::Answer<group::NotReadyResponse>()> answer) {
    stage.Portal().On<rpc::Grouping::NotReady>([answer](const auto&, const auto&) { return answer(); });
  }
  void PressLeave() {
    stage.Click("BTN_Home");
    stage.Run(1_s);
    EXPECT_TRUE(stage.Shows("salir no cuesta nada"));
    stage.Click("BTN_Success");
  }
  template <class Method>
  size_t Calls() {
    return stage.Portal().ArrivalsOf<Method>().size();
  }

  LobbyBehind& Lobby = PutLobby();
};

}  // namespace

// The news may come behind the answer.
TEST_F(WaitingTable, AsksAnewIfAMatchHasBegunBeforeThePortalHeardOfIt) {
  SitDown();
  PressLeave();
  stage.RunUntil([&] { return Calls<rpc::Grouping::NotReady>() > 0; });
  stage.Run(0.3_s);
  Push(MatchStartedEvent());
  stage.Run(1.5_s);
  stage.Shot("it has begun");
  EXPECT_TRUE(stage.Shows("perderías tu apuesta"));
  EXPECT_EQ(Lobby.Left, "");
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_EQ(Calls<rpc::Grouping::Ready>(), 2u) << "who stays is there for the next one, too";
}

TEST_F(WaitingTable, KeepsNobodyWhomThePortalDoesNotAnswer) {
  const struct {
    const char* Case;
    std::function<void()> Happens;
    double Seconds;
  } cases[] = {
      {"refused",
       [this] { Answer([] {
                  return localportal::Refusal{engine::Status::Unimplemented, "only at poker"};
                }); }, 0.5},
      {"silent", [this] { stage.Portal().Switches().Silence(rpc::Grouping::NotReady::Path); }, 2.5},
  };
  for (const auto& [name, happens, seconds] : cases) {
    happens();
    SitDown();
    PressLeave();
    stage.Run({seconds});
    EXPECT_EQ(std::exchange(Lobby.Left, {}), "rummy") << name;
    stage.Scenes().Unload("ProbeScene");
    stage.Run(1_s);
  }
}

// They may be refused there, and would then sit here for nothing.
TEST_F(WaitingTable, LetsWhoGoesToAFriendStayReady) {
  SitDown();
  bool leaves = false;
  struct : engine::Owner {
  } friends;
  stage.Get<core::UiBus>().Send(portal::OnGamePendingActionsExit{{&friends, [&](bool is) { leaves = is; }}});
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  EXPECT_TRUE(leaves);
  EXPECT_EQ(Calls<rpc::Grouping::NotReady>(), 0u);
}

}  // namespace standin
