// The machine in the whole app: from its tile to the reels and home again.
#include "core/storage/player_pref_service.h"
#include "localportal/accounts/accounts.h"
#include "localportal/klavion/slots.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "slots/machine/slots_machine_controller.h"

using namespace stage::literals;

namespace {

struct Machine : portal::LobbyStory {
  void Open(const std::string& link = portal::LinkToGame("slots")) {
    Enter(link);
    SitDown();
  }
  void SitDown() {
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMobile") && stage.Find("BTN_Spin"); }, 20_s));
    machine = engine::Scenes::FindIn<slots::SlotsMachineController>(stage.Scenes().Named("SlotsMobile"));
    stage.RunUntil([&] { return machine->property("isOpen").toBool(); }, 20_s);
    stage.Run(1_s);
  }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t AtThePortal() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  }
  bool IsPlaying() { return machine->property("isPlaying").toBool(); }
  slots::SlotsMachineController* machine = nullptr;
};

}  // namespace

TEST_F(Machine, TurnsPaysAndLetsGo) {
  Open();
  stage.Shot("machine");
  for (int i = 0; i < 4; ++i) stage.Click("BTN_More");
  for (int round = 0; round < 10; ++round) {
    stage.Run(0.5_s);
    stage.Click("BTN_Spin");
    stage.Run(0.7_s);
    if (round == 0) stage.Shot("turning");
    stage.RunUntil([&] { return !IsPlaying(); });
    EXPECT_EQ(Shown(), AtThePortal());
    if (round < 4) stage.Shot("result");
  }
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s));
}

// Nothing that was staked is lost or taken twice, whatever the line does.
TEST_F(Machine, ASpinWhoseAnswerIsLostIsSeenAfterAll) {
  constexpr const char* Spin = "/SlotServer/SpinSlot/";
  Open();
  const int64_t before = AtThePortal();
  Web.Cut(Spin, 0, 1);
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !IsPlaying(); });
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_EQ(Web.RequestsOf(Spin).size(), 2u) << "asked for again by itself";

  Web.Cut(Spin, 0, 5);  // until it gives up
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !IsPlaying(); });
  EXPECT_TRUE(machine->property("isInDoubt").toBool());
  stage.Shot("in doubt");
  const int64_t after = AtThePortal();
  stage.Run(3_s);
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !IsPlaying(); });
  EXPECT_EQ(AtThePortal(), after) << "the same spin";
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_NE(before, 0);
}

TEST_F(Machine, AsksBeforeASpinIsLeft) {
  Open();
  Web.Delay("/SlotServer/SpinSlot/", 5);
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  std::optional<bool> goes;
  struct : engine::Owner {
  } friends;
  Send(portal::OnGamePendingActionsExit{{&friends, [&](bool leaves) { goes = leaves; }}});
  stage.Run(1_s);
  stage.Shot("question");
  EXPECT_FALSE(goes);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_EQ(goes, false);
  EXPECT_TRUE(stage.IsOpen("SlotsMobile"));
  stage.RunUntil([&] { return !IsPlaying(); });
  Send(portal::OnGamePendingActionsExit{{&friends, [&](bool leaves) { goes = leaves; }}});
  EXPECT_EQ(goes, true) << "between spins nobody is asked";

  Web.Cut("/SlotServer/SpinSlot/", 0, 2);
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  Send(portal::OnHomeClicked{});
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s);
  stage.Run(30_s);  // the spin arrives late, and its answer not at once
  EXPECT_EQ(Shown(), AtThePortal()) << "what was left behind counts";
}

TEST_F(Machine, FreeSpinsWaitForTheirPlayer) {
  Open();
  auto& slots = stage.Portal().Get<localportal::Slots>();
  const auto me = std::atoll(stage.Get<net::SessionService>().UserId().c_str());
  slots.Keep(me, 464, {.Left = 6, .LineBet = 5});
  Enter(portal::LinkToGame("slots"));  // the app ends and begins again
  SitDown();
  stage.Shot("free spins go on");
  EXPECT_TRUE(IsPlaying());
  stage.RunUntil([&] { return slots.SeriesOf(me, 464).Left <= 4; });
  Enter(portal::LinkToGame("slots"));
  SitDown();
  EXPECT_LE(machine->property("freeSpins").toInt(), 4 + 8);
  stage.RunUntil([&] { return !IsPlaying(); }, 600_s);
  EXPECT_EQ(slots.SeriesOf(me, 464).Left, 0);
  EXPECT_EQ(Shown(), AtThePortal());
}

// All that the app knows of this machine it has been told.
TEST_F(Machine, AnotherOneIsNothingButData) {
  Open();
  stage.Click("BTN_Home");
  stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s);
  stage.Run(2_s);
  stage.Get<core::PlayerPrefService>().SetInt("SlotsOpened", 1);  // else the first machine opens by itself
  auto lobby = std::make_shared<portal::liveops_api::Operation>();
  lobby->mutable_show_lobby()->mutable_custom_lobby()->set_game_type(portal::liveops_api::GAME_TYPE_SLOTS);
  TheLobby().OnOperationCallback(lobby);
  stage.Run(2_s);
  stage.Shot("machines");
  for (auto* tile : Tiles())
    if (tile->Data().Name.toStdString().ends_with("21")) stage.Click(tile->Data().Name.toStdString());
  SitDown();
  stage.Shot("another machine");
  EXPECT_EQ(machine->property("look").toMap()[QStringLiteral("columns")].toInt(), 5);
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !IsPlaying(); });
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, TheWheelTurnsBeforeTheRoundGoesOn) {
  Open();
  const auto& rules = localportal::SlotMachine::All().at(464).Rules;
  uint64_t seed = 0;
  for (rules::Chance chance(seed); rules.Spin(chance).Slice < 0; chance = rules::Chance(seed)) ++seed;
  stage.Portal().Get<localportal::Slots>().Seeds = rules::Chance(seed);
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.IsOpen("RouletteScene"); });
  stage.Run(1_s);
  stage.Shot("wheel");
  stage.Click("BTN_Spin");
  stage.Run(6_s);
  EXPECT_TRUE(IsPlaying());
  stage.Click("BTN_Collect");
  stage.RunUntil([&] { return !IsPlaying(); });
  EXPECT_FALSE(stage.IsOpen("RouletteScene"));
  EXPECT_EQ(Shown(), AtThePortal());
}
