// The machines in the whole app: from a tile to the reels and home again.
#include "content/game_utils.h"
#include "localportal/accounts/accounts.h"
#include "localportal/klavion/levels.h"
#include "localportal/klavion/machines.h"
#include "localportal/klavion/slots.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "portal/lobby/lobby_on_stage.h"
#include "profile/user_session_data.h"
#include "slots/machine/slots_machine_controller.h"

using namespace stage::literals;

namespace {

constexpr const char* SpinPath = "/SlotServer/SpinSlot/";
constexpr int LuckyFair = 464, NightMarket = 2, SeaLantern = 3;
using Outcome = rules::slots::Outcome;

// How often a symbol lies on the first reels.
int CountIn(const Outcome& spin, int symbol, size_t reels) {
  int count = 0;
  for (size_t reel = 0; reel < std::min(reels, spin.Shown.size()); ++reel)
    count += int(std::ranges::count(spin.Shown[reel], symbol));
  return count;
}
int CountOf(const Outcome& spin, int symbol) { return CountIn(spin, symbol, 100); }

struct Machine : portal::LobbyStory {
  void Open(const std::string& link = portal::LinkToGame("slots")) {
    Enter(link);
    SitDown();
    stage.Shot("first spin");
    while (game->property("guidedTo").toInt() > 0) {
      stage.Click("BTN_Spin");
      Rest();
      stage.Run(0.5_s);
    }
    EXPECT_EQ(Shown(), AtThePortal()) << "the guided spins count together";
  }
  // Another one than the first, for a player who has chips and levels enough.
  void OpenMachine(int gameId) {
    Enter();
    stage.Portal().Get<localportal::Accounts>().Pay(Me(), 1'000'000);
    stage.Portal().Get<localportal::SlotsLevels>().Add(Me(), 5000);
    Enter(portal::LinkToGame("slots"));
    SitDown();
    stage.Get<content::GameUtils>().AutoLoadMachineID = gameId;
    stage.Scenes().Unload("SlotsMobile");
    stage.Run(0.5_s);
    stage.Scenes().Load("SlotsMobile");
    SitDown();
  }
  void SitDown() {
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMobile") && stage.Find("BTN_Spin"); }, 20_s));
    auto* scene = stage.Scenes().Named("SlotsMobile");
    game = engine::Scenes::FindIn<slots::SlotsMachineController>(scene);
    machine = engine::Scenes::FindIn<slots::MachineController>(scene);
    stage.RunUntil([&] { return game->property("isOpen").toBool(); }, 20_s);
    stage.Run(1_s);
  }
  int64_t Me() { return std::atoll(stage.Get<net::SessionService>().UserId().c_str()); }
  int64_t Shown() { return stage.Get<profile::UserSessionData>().Chips; }
  int64_t AtThePortal() {
    return stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId())->Chips;
  }
  bool IsPlaying() { return machine->IsPlaying(); }
  void Rest() {
    stage.RunUntil([&] { return !IsPlaying(); }, 90_s);
  }
  // The next spin is one of these.
  void Fate(int id, const std::function<bool(const Outcome&)>& isSo) {
    const auto& rules = localportal::SlotMachine::All().at(id).Rules;
    for (uint64_t seed = 0; seed < 2'000'000; ++seed) {
      rules::Chance chance(seed);
      if (!isSo(rules.Spin(chance))) continue;
      stage.Portal().Get<localportal::Slots>().Seeds = rules::Chance(seed);
      return;
    }
    FAIL() << "no spin is like that";
  }
  // One of the next free spins shows a block.
  void GrowsSoon() {
    auto& slots = stage.Portal().Get<localportal::Slots>();
    const auto& rules = localportal::SlotMachine::All().at(NightMarket).Rules;
    for (uint64_t seed = 0;; ++seed) {
      rules::Chance chance(seed);
      auto series = slots.SeriesOf(Me(), NightMarket);
      if (rules.Spin(chance, series).Blocks.empty()) continue;
      slots.Seeds = rules::Chance(seed);
      return;
    }
  }
  std::vector<slots::ReelView*> Reels() {
    std::vector<slots::ReelView*> reels;
    for (const auto& view : machine->property("reels").toList()) reels.push_back(view.value<slots::ReelView*>());
    return reels;
  }
  // Until nothing is owed any more, whatever comes.
  void PlayOut() {
    const auto isOver = [&] { return !IsPlaying(); };
    while (!isOver() && !HasFailure()) {
      stage.RunUntil(
          [&] {
            return isOver() || stage.Find("BTN_Start") || stage.Find("BTN_Continue") || stage.Find("BTN_Cell1") ||
                   stage.Find("BTN_Bottle1");
          },
          90_s);
      stage.Run(1_s);
      for (const char* button : {"BTN_Start", "BTN_Continue", "BTN_Cell1", "BTN_Bottle1"})
        if (stage.Find(button)) {
          stage.Click(button);
          break;
        }
      stage.Run(1_s);
    }
  }
  void PickAll() {
    stage.RunUntil([&] { return stage.Find("BTN_Chest1"); });
    for (int chest = 1; !stage.Find("BTN_Start") && !HasFailure(); chest = chest % 10 + 1) {
      stage.Run(0.5_s);
      const auto touchable = stage.Touchable();
      const std::string name = "BTN_Chest" + std::to_string(chest);
      if (std::ranges::find(touchable, name) == touchable.end()) continue;
      stage.Click(name);
      stage.Run(0.5_s);
      if (chest == 3) stage.Shot("picking");
    }
    stage.Run(1_s);
    stage.Shot("the treasure");
    stage.Click("BTN_Start");
    PlayOut();
  }
  slots::SlotsMachineController* game = nullptr;
  slots::MachineController* machine = nullptr;
};

}  // namespace

TEST_F(Machine, TurnsPaysAndLetsGo) {
  Open();
  stage.Shot("machine");
  for (int i = 0; i < 4; ++i) stage.Click("BTN_More");
  for (int round = 0; round < 8; ++round) {
    stage.Run(0.5_s);
    stage.Click("BTN_Spin");
    stage.Run(0.7_s);
    if (round == 0) stage.Shot("turning");
    Rest();
    EXPECT_EQ(Shown(), AtThePortal());
    stage.Run(0.3_s);
    stage.Shot("result");
  }
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s));
}

// Nothing that was staked is lost or taken twice, whatever the line does.
TEST_F(Machine, ASpinWhoseAnswerIsLostIsSeenAfterAll) {
  Open();
  const int64_t before = AtThePortal();
  Web.Cut(SpinPath, 0, 1);
  stage.Click("BTN_Spin");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_EQ(Web.RequestsOf(SpinPath).size(), 2u) << "asked for again by itself";

  Web.Cut(SpinPath, 0, 5);  // until it gives up
  stage.Click("BTN_Spin");
  Rest();
  EXPECT_TRUE(machine->property("isInDoubt").toBool());
  stage.Run(0.5_s);
  stage.Shot("in doubt");
  const int64_t after = AtThePortal();
  stage.Run(3_s);
  stage.Click("BTN_Spin");
  Rest();
  EXPECT_EQ(AtThePortal(), after) << "the same spin";
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_NE(before, 0);
}

TEST_F(Machine, AsksBeforeASpinIsLeft) {
  Open();
  Web.Delay(SpinPath, 5);
  stage.Click("BTN_Spin");
  stage.Run(1_s);
  std::optional<bool> goes;
  struct : engine::Owner {
  } friends;
  Send(portal::OnGamePendingActionsExit{{&friends, [&](bool leaves) { goes = leaves; }}});
  stage.Run(1_s);
  EXPECT_FALSE(goes);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_EQ(goes, false);
  EXPECT_TRUE(stage.IsOpen("SlotsMobile"));
  Rest();
  Send(portal::OnGamePendingActionsExit{{&friends, [&](bool leaves) { goes = leaves; }}});
  EXPECT_EQ(goes, true) << "between spins nobody is asked";

  Web.Cut(SpinPath, 0, 2);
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
  const auto me = Me();
  slots.Keep(me, LuckyFair, localportal::Slots::Series{.Left = 6, .LineBet = 5});
  Enter(portal::LinkToGame("slots"));  // the app ends and begins again
  SitDown();
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(0.8_s);
  stage.Shot("free spins go on");
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return slots.SeriesOf(me, LuckyFair).Left <= 4; });
  Enter(portal::LinkToGame("slots"));
  SitDown();
  EXPECT_LE(machine->property("freeSpins").toInt(), 4 + 8);
  PlayOut();
  EXPECT_EQ(slots.SeriesOf(me, LuckyFair).Left, 0);
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, LuckyFairShowsAllThatItHas) {
  Open();
  // More and less, turbo, a line alone, the paytable
  stage.Click("BTN_More");
  stage.Click("BTN_More");
  EXPECT_EQ(machine->Stake(), 400);
  stage.Click("BTN_Paytable");
  stage.Run(0.6_s);
  stage.Shot("paytable");
  stage.Click("BTN_Next");
  stage.Run(0.3_s);
  stage.Shot("lines");
  stage.Click("BTN_ClosePaytable");
  stage.Run(0.6_s);

  Fate(LuckyFair, [](const Outcome& spin) { return spin.Slice >= 0; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.IsOpen("RouletteScene"); });
  stage.Run(1_s);
  stage.Shot("wheel");
  stage.Click("BTN_Spin");
  stage.Run(6_s);
  EXPECT_TRUE(IsPlaying());
  stage.Click("BTN_Collect");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());

  Fate(LuckyFair, [](const Outcome& spin) { return CountOf(spin, 6) >= 5 && spin.Pays > 0 && !spin.FreeSpins; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool() && IsPlaying(); });
  stage.Run(1.2_s);
  stage.Shot("crowns");
  Rest();
  stage.Run(0.3_s);
  stage.Shot("line by line");

  Fate(LuckyFair, [](const Outcome& spin) { return spin.FreeSpins > 0 && CountIn(spin, 7, 3) == 2; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return std::ranges::any_of(Reels(), &slots::ReelView::IsAwaited); });
  stage.Run(0.5_s);
  stage.Shot("awaited");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(1_s);
  stage.Shot("free spins");
  stage.Click("BTN_Start");
  stage.Run(1.5_s);
  stage.Shot("in the series");
  stage.RunUntil([&] { return stage.Find("BTN_Continue"); }, 200_s);
  stage.Run(1.5_s);
  stage.Shot("the sum");
  stage.Click("BTN_Continue");
  Rest();
  stage.Run(1_s);
  stage.Shot("back");
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, NightMarketShowsAllThatItHas) {
  OpenMachine(21);
  stage.Shot("night market");
  Fate(NightMarket, [](const Outcome& spin) { return spin.Copies.size() >= 2 && spin.Pays > 0 && !spin.FreeSpins; });
  stage.Click("BTN_Spin");
  stage.Run(0.3_s);
  stage.Shot("falling out");
  stage.Run(0.9_s);
  stage.Shot("falling in");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
  stage.Run(0.25_s);
  stage.Shot("the cat spreads");
  stage.Run(0.9_s);
  stage.Shot("and waves");
  Rest();
  Fate(NightMarket, [](const Outcome& spin) { return CountOf(spin, 12) > 0 && !spin.FreeSpins; });
  stage.Click("BTN_Spin");
  Rest();
  stage.Run(0.3_s);
  stage.Shot("tower");

  Fate(NightMarket, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.Find("BTN_Cell5"); });
  stage.Run(0.6_s);
  stage.Shot("nine cells");
  stage.Click("BTN_Cell5");
  stage.Run(1_s);
  stage.Shot("what was found");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(1_s);
  stage.Shot("free spins of the market");
  GrowsSoon();
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return stage.Find("Block"); }, 60_s);
  stage.Run(0.5_s);
  stage.Shot("nine alike are one");
  PlayOut();
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, SeaLanternShowsAllThatItHas) {
  OpenMachine(34);
  stage.Shot("sea lantern");
  Fate(SeaLantern, [](const Outcome& spin) { return spin.Collected >= 2 && !spin.FreeSpins && !spin.IsBonusWon; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
  stage.Run(0.75_s);
  stage.Shot("lanterns are collected");
  Rest();
  for (int i = 0; i < 4; ++i) stage.Click("BTN_More");
  stage.Run(0.6_s);
  stage.Shot("jackpots unlocked");

  Fate(SeaLantern, [](const Outcome& spin) { return spin.IsBonusWon; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Run(0.8_s);
  stage.Shot("treasure found");
  stage.Click("BTN_Start");
  PickAll();

  Fate(SeaLantern, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("BTN_Spin");
  stage.RunUntil([&] { return stage.Find("BTN_Bottle3"); });
  stage.Run(1.2_s);
  stage.Shot("five bottles");
  stage.Click("BTN_Bottle3");
  stage.Run(1_s);
  stage.Shot("and what one tells");
  stage.RunUntil([&] { return stage.Find("BTN_Start"); });
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return machine->property("held").toList().size() >= 2; }, 60_s);
  stage.Run(2_s);
  stage.Shot("pearls hold their cells");
  PlayOut();
  EXPECT_EQ(Shown(), AtThePortal());
}
