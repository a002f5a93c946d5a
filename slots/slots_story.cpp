// The machines in the whole app: from a tile to the reels and home again.
#include "slots/slots_on_stage.h"

#include "core/scene_utils.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "localportal/content/bundle_store.h"
#include "localportal/klavion/picks.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "quillongames/api/economy/economy.rpc.h"
#include "quillongames/api/game/tutorial/tutorial.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "shell/texts/numbers.h"
#include "slots/platform/gifts.h"
#include "slots/platform/slots_floor.h"

using namespace slots;

namespace {
struct Machine : OnStage {
  void LeaveWhileItSpins() {
    stage.Click("SpinButton");
    stage.Run(1_s);
    Send(portal::OnHomeClicked{});
    stage.Run(1_s);
    stage.Click("BTN_Success");
    stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s);
  }
};
}  // namespace

TEST_F(Machine, TurnsPaysAndLetsGo) {
  Open();
  stage.Shot("machine");
  for (int i = 0; i < 4; ++i) stage.Click("BetButtonUp");
  for (int round = 0; round < 8; ++round) {
    stage.Run(0.5_s);
    stage.Click("SpinButton");
    stage.Run(0.7_s);
    if (round == 0) stage.Shot("turning");
    if (round % 2) {  // a small game beside it pays meanwhile
      stage.Portal().Get<localportal::Accounts>().Pay(Me(), 700);
      Send(portal::OnBalanceUpdated{.Balance = -700, .IsDelta = true});
    }
    Rest();
    EXPECT_EQ(Shown(), AtThePortal());
    stage.Run(0.3_s);
    stage.Shot("result");
  }
  stage.Portal().Get<localportal::Accounts>().Pay(Me(), 700);  // won on another device
  stage.Click("BTN_Home");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s));
  stage.Run(3_s);
  EXPECT_EQ(Shown(), AtThePortal());
}

// Nothing that was staked is lost or taken twice, whatever the line does.
TEST_F(Machine, ASpinWhoseAnswerIsLostIsSeenAfterAll) {
  Open();
  const int64_t before = AtThePortal();
  Web.Cut(SpinPath, 0, 1);
  stage.Click("SpinButton");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_EQ(Web.RequestsOf(SpinPath).size(), 2u) << "asked for again by itself";

  Web.Cut(SpinPath, 0, 5);  // until it gives up
  stage.Click("SpinButton");
  Rest([this] { return !machine->property("notice").toString().isEmpty(); });
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.5_s);
  stage.Shot("the line is lost");
  stage.Get<shell::MobileLocalization>().SetLanguage("es");
  Rest();
  EXPECT_TRUE(machine->property("isInDoubt").toBool());
  stage.Run(0.5_s);
  stage.Shot("in doubt");
  const int64_t after = AtThePortal();
  stage.Run(3_s);
  stage.Click("SpinButton");
  Rest();
  EXPECT_EQ(AtThePortal(), after) << "the same spin";
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_NE(before, 0);
}

TEST_F(Machine, AsksBeforeASpinIsLeft) {
  Open();
  Web.Delay(SpinPath, 5);
  stage.Click("SpinButton");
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
  LeaveWhileItSpins();
  stage.Run(30_s);  // the spin arrives late, and its answer not at once
  EXPECT_EQ(Shown(), AtThePortal()) << "what was left behind counts";
}

TEST_F(Machine, WhoComesBackWhenTheLineDoesSeesWhatTheyHaveWon) {
  Open();
  Fate(LuckyFair, [](const Outcome& spin) { return spin.Pays > 0; });
  for (const char* path : {SpinPath, GetBrandUserInfo::Path}) Web.Cut(path, 0, 5);
  stage.Portal().Switches().Silence(rpc::Economy::GetWallet::Path);
  LeaveWhileItSpins();
  stage.Run(10_s);
  ASSERT_NE(Shown(), AtThePortal());
  TheLobby().OpenGameType(portal::liveops_api::GAME_TYPE_SLOTS, "-1");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("TILE_0") != nullptr; }, 30_s));
  stage.Run(2_s);
  EXPECT_EQ(Shown(), AtThePortal());
}

// Whoever touches both in one frame goes home.
TEST_F(Machine, NoLobbyOfTheirsComesOnceThePlayerGoesHome) {
  Enter();
  stage.Click(OthersTile());
  stage.Run(2_s);
  TheLobby().OpenGameType(portal::liveops_api::GAME_TYPE_SLOTS, "-1");
  stage.RunUntil([&] { return stage.Find("TILE_0") != nullptr; }, 30_s);
  stage.Get<SlotsFloor>().GoTo(SlotsFloor::Lobby);
  TheLobby().CloseCurrentGame();
  stage.Run(5_s);
  stage.Shot("home");
  EXPECT_FALSE(stage.IsOpen("SlotsMobile"));
  EXPECT_TRUE(stage.Find("BTN_HOME")) << "the way back from the other games";
}

TEST_F(Machine, TheSpaceBarTouchesOnlyWhatAFingerCould) {
  Enter(portal::LinkToGame("slots"));
  SitDown();
  stage.Click("SpinButton", 0.8_s);  // a newcomer's spins come one by one, also after a long press
  EXPECT_TRUE(IsPlaying());
  EXPECT_FALSE(machine->property("isAuto").toBool());
  Rest();
  stage.Run(0.5_s);
  stage.Click("BTN_Settings");
  stage.Run(1_s);
  stage.Press(Qt::Key_Space);
  stage.Run(0.5_s);
  EXPECT_FALSE(IsPlaying()) << "the settings lie over the machine";
  stage.Shot("settings");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Press(Qt::Key_Space);
  stage.Run(0.3_s);
  EXPECT_TRUE(IsPlaying());
}

// Somebody plays at another device, too.
TEST_F(Machine, FollowsASeriesThatBeginsAndEndsElsewhere) {
  Open();
  auto& slots = stage.Portal().Get<localportal::Slots>();
  slots.Keep(Me(), LuckyFair, localportal::Slots::Series{.Left = 4, .LineBet = 5});
  stage.Click("SpinButton");
  stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
  stage.Run(0.3_s);
  EXPECT_TRUE(stage.Shows("Esta tirada no ha contado"));
  EXPECT_EQ(Shown(), AtThePortal());
  stage.Shot("a spin is refused");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }));
  stage.Run(1_s);
  slots.Keep(Me(), LuckyFair, localportal::Slots::Series{});
  stage.Click("BTN_Start");
  Rest();
  EXPECT_FALSE(machine->property("isFree").toBool());
  EXPECT_EQ(Shown(), AtThePortal());
  const int64_t before = AtThePortal();
  stage.Run(1_s);
  stage.Click("SpinButton");
  Rest();
  EXPECT_NE(AtThePortal(), before);
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, ATreasureThatWasOpenedElsewhereBlocksNothing) {
  OpenMachine(34);
  Fate(SeaLantern, [](const Outcome& spin) { return spin.IsBonusWon && !spin.FreeSpins; });
  stage.Click("SpinButton");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }, 60_s));
  auto& picks = stage.Portal().Get<localportal::Picks>();
  const auto me = *stage.Portal().Get<localportal::Accounts>().Find(Me());
  auto game = picks.Oldest(me, localportal::SlotMachine::All().at(SeaLantern));
  ASSERT_TRUE(game);
  game->Boxes.Opened.resize(game->Boxes.Boxes.size() * size_t(game->Boxes.Each), {1, 1});
  picks.Keep(*game);
  stage.Run(0.5_s);
  stage.Click("BTN_Start");
  Rest();
  EXPECT_FALSE(IsPlaying());
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, ATreasureWaitsForItsPlayer) {
  OpenMachine(34);
  Fate(SeaLantern, [](const Outcome& spin) { return spin.IsBonusWon && !spin.FreeSpins; });
  stage.Click("SpinButton");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }, 60_s));
  stage.Scenes().Unload("SlotsMobile");
  stage.Run(0.5_s);
  stage.Get<content::GameUtils>().AutoLoadMachineID = 34;
  stage.Scenes().Load("SlotsMobile");
  SitDown();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }, 10_s));
  stage.Run(1_s);
  stage.Shot("a treasure waits");
  const int64_t before = AtThePortal();
  stage.Click("BTN_Start");
  Rest();
  EXPECT_GT(AtThePortal(), before);
  EXPECT_EQ(Shown(), AtThePortal());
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
  bool goes = false;
  struct : engine::Owner {
  } friends;
  Send(portal::OnGamePendingActionsExit{{&friends, [&](bool leaves) { goes = leaves; }}});
  EXPECT_TRUE(goes) << "they wait, and no reel turns";
  stage.Click("BTN_Start");
  stage.RunUntil([&] { return slots.SeriesOf(me, LuckyFair).Left <= 4; });
  Enter(portal::LinkToGame("slots"));
  SitDown();
  EXPECT_LE(machine->property("freeSpins").toInt(), 4 + 8);
  Rest();
  EXPECT_EQ(slots.SeriesOf(me, LuckyFair).Left, 0);
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, AfterFreeSpinsComesAGiftButNoStake) {
  Open();
  auto& slots = stage.Portal().Get<localportal::Slots>();
  const auto comeBackToOneFreeSpin = [&] {
    slots.Keep(Me(), LuckyFair, localportal::Slots::Series{.Left = 1, .LineBet = 5});
    stage.Scenes().Unload("SlotsMobile");
    stage.Run(0.5_s);
    stage.Get<content::GameUtils>().AutoLoadMachineID = 13;
    stage.Scenes().Load("SlotsMobile");
    SitDown();
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }));
    stage.Run(1_s);
    const auto& rules = localportal::SlotMachine::All().at(LuckyFair).Rules;
    for (uint64_t seed = 0;; ++seed) {  // a small win
      rules::Chance chance(seed);
      auto series = slots.SeriesOf(Me(), LuckyFair);
      const auto spin = rules.Spin(chance, series);
      if (spin.Pays <= 0 || spin.Pays > 100 || spin.FreeSpins || spin.Slice >= 0) continue;
      slots.Seeds = rules::Chance(seed);
      break;
    }
    stage.Shot("one free spin");
    stage.Click("BTN_Start");
    stage.RunUntil([&] { return slots.SeriesOf(Me(), LuckyFair).Left == 0; });
    stage.RunUntil([&] { return !machine->property("isTurning").toBool(); });
    stage.Click("SpinButton");  // on with it
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Continue"); }));
    stage.Run(1_s);
    stage.Click("BTN_Continue");
  };
  comeBackToOneFreeSpin();
  const int64_t before = AtThePortal();
  stage.Run(5_s);
  EXPECT_FALSE(IsPlaying());
  EXPECT_EQ(AtThePortal(), before) << "nobody has asked for a paid spin";

  auto& gifts = stage.Get<Gifts>();
  std::optional<bool> isTaken;
  gifts.CollectFreeSpins(gifts.Active().FreeSpinsGifts.at(0).ActiveGiftId, LuckyFair,
                         {&gifts, [&](const auto& told) { isTaken = bool(told); }});
  stage.RunUntil([&] { return isTaken.has_value(); });
  EXPECT_EQ(isTaken, true);
  comeBackToOneFreeSpin();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Start"); }, 20_s)) << "the gift has waited";
  EXPECT_EQ(machine->property("freeSpins").toInt(), 5);
  stage.Run(1_s);
  stage.Shot("a gift after free spins");
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, WhoSpinsBeforeTheGuidedOnesComeKeepsWhatTheyPlay) {
  Enter();
  stage.Portal().Switches().Delay(rpc::GameTutorialService::Start::Path, 8);
  Enter(portal::LinkToGame("slots"));
  SitDown();
  Fate(LuckyFair, [](const Outcome& spin) { return !spin.FreeSpins && spin.Slice < 0; });
  stage.Click("SpinButton");
  EXPECT_TRUE(IsPlaying());
  Rest();
  stage.Run(10_s);
  EXPECT_EQ(game->property("guidedTo").toInt(), 0);
  std::optional<bool> goes;
  Send(portal::OnGamePendingActionsExit{{&stage.Get<Gifts>(), [&](bool leaves) { goes = leaves; }}});
  EXPECT_EQ(goes, true) << "nothing is lost by leaving";
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, WhatTheGuidedSpinsHaveWonArrivesWhenTheLineDoes) {
  Enter(portal::LinkToGame("slots"));
  SitDown();
  const int64_t before = AtThePortal();
  stage.Portal().Switches().Fail(rpc::GameTutorialService::Finish::Path, engine::Status::Unavailable, 6);
  while (game->property("guidedTo").toInt() > 0) {
    stage.Click("SpinButton");
    Rest();
    stage.Run(0.5_s);
  }
  const int64_t seen = Shown();
  EXPECT_GT(seen, before);
  stage.Run(2_s);
  EXPECT_EQ(Shown(), seen) << "it is on its way";
  stage.Click("BTN_Home");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("SlotsMobile"); }, 10_s));
  stage.Run(30_s);
  EXPECT_EQ(AtThePortal(), seen);
  EXPECT_EQ(Shown(), seen);
}

TEST_F(Machine, WhatTheGuidedSpinsHaveWonGoesIfItCannotBeBooked) {
  Enter(portal::LinkToGame("slots"));
  SitDown();
  for (const char* call : {rpc::GameTutorialService::Finish::Path, rpc::Profile::Get::Path})
    stage.Portal().Switches().Fail(call, engine::Status::Unavailable, 999);
  while (game->property("guidedTo").toInt() > 0) {
    stage.Click("SpinButton");
    Rest();
    stage.Run(0.5_s);
  }
  EXPECT_NE(Shown(), AtThePortal());
  stage.Run(60_s);
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(Machine, IsLeftWithItsPaytableOpen) {
  Open();
  stage.Click("BTN_Paytable");
  stage.Run(0.6_s);
  stage.Scenes().Unload("SlotsMobile");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SlotsMobile"));
}

TEST_F(Machine, SpinsByItselfUntilATouch) {
  Open();
  stage.Click("BTN_Turbo");
  stage.Click("SpinButton", 0.8_s);
  EXPECT_TRUE(machine->property("isAuto").toBool());
  stage.RunUntil([&] { return machine->property("autoCount").toInt() >= 4; });
  stage.Run(0.4_s);
  stage.Shot("by itself, and quickly");
  // A friend's question would hang over the reels.
  auto& people = stage.Portal().Get<localportal::Residents>();
  stage.Portal().Get<localportal::Friendships>().Ask(people.Named("carmen").Id, Me());
  const auto isAsked = [&] { return stage.Find("BTN_AcceptInvite") != nullptr; };
  const int enough = machine->property("autoCount").toInt() + 4;
  stage.RunUntil([&] { return isAsked() || machine->property("autoCount").toInt() >= enough || !IsPlaying(); }, 60_s);
  EXPECT_FALSE(isAsked());
  stage.Click("SpinButton");
  EXPECT_FALSE(machine->property("isAuto").toBool());
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
  stage.Run(5_s);
  EXPECT_FALSE(isAsked()) << "the next spin may begin at any moment";
}

TEST_F(Machine, BoughtChipsBeginNoAutomaticPlay) {
  Open();
  const auto have = [this](int64_t chips) {
    const int64_t more = chips - AtThePortal();
    Send(portal::OnBalanceUpdated{.Balance = *stage.Portal().Get<localportal::Accounts>().Pay(Me(), more)});
  };
  have(1);
  stage.Run(0.2_s);
  stage.Shot("too few chips");
  stage.Click("SpinButton", 0.8_s);
  stage.Run(1_s);
  ASSERT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  have(20'000);
  Send(portal::OnIAPRewardCollected{});
  stage.Press(Qt::Key_Escape);
  stage.Run(10_s);
  EXPECT_FALSE(machine->IsAuto());
  EXPECT_EQ(AtThePortal(), 20'000);
}

// The first half stops something, and the second one comes when that rests.
TEST_F(Machine, ADoubleTouchOnStopStakesNothing) {
  Open();
  const auto losing = [](const Outcome& spin) { return !spin.Pays && !spin.FreeSpins && spin.Slice < 0; };
  const auto winning = [](const Outcome& spin) { return spin.Pays > 0 && spin.Pays < 100 && !spin.FreeSpins; };
  const auto spin = [&](double seconds) {  // until the reels rest, or for so long
    Fate(LuckyFair, losing);
    stage.Click("SpinButton");
    const double begin = stage.Loop().PlayTime();
    stage.RunUntil([&] { return !machine->IsTurning() || stage.Loop().PlayTime() >= begin + seconds; });
    return stage.Loop().PlayTime() - begin;
  };
  const double turning = spin(60);
  Rest();
  int64_t before = AtThePortal() - machine->Stake();
  spin(turning - 0.2);
  stage.Click("SpinButton");
  stage.RunUntil([&] { return !machine->IsTurning(); });
  stage.Click("SpinButton");
  Rest();
  EXPECT_EQ(AtThePortal(), before);

  Fate(LuckyFair, winning);
  stage.Click("SpinButton", 0.8_s);
  ASSERT_TRUE(machine->IsAuto());
  stage.RunUntil([&] { return !machine->IsTurning(); });
  before = AtThePortal();
  stage.Click("SpinButton");
  stage.Click("SpinButton");
  EXPECT_FALSE(machine->IsAuto());
  Rest();
  stage.Run(1_s);
  EXPECT_EQ(AtThePortal(), before);
  stage.Click("SpinButton");
  EXPECT_TRUE(machine->IsTurning());
}

TEST_F(Machine, SpinsOnThroughFreeOnesThatNobodyTouches) {
  OpenMachine(21);
  Fate(NightMarket, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("BTN_Turbo");
  stage.Click("SpinButton", 0.8_s);
  ASSERT_TRUE(stage.RunUntil([&] { return machine->property("isFree").toBool(); }, 60_s));
  EXPECT_TRUE(stage.RunUntil([&] { return machine->property("autoCount").toInt() >= 2; }, 200_s));
  stage.Click("SpinButton");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
}

// One touch more on "less" stakes the most.
TEST_F(Machine, ALeapToTheDearestBetIsSeenBeforeItIsStaked) {
  Open();
  while (machine->Stake() > 20) stage.Click("BetButtonDown");
  stage.Click("BetButtonDown");
  EXPECT_GT(machine->Stake(), 1'000);
  stage.Click("SpinButton");
  EXPECT_FALSE(IsPlaying());
  stage.Shot("a leap");
  stage.Run(0.5_s);
  stage.Click("SpinButton");
  EXPECT_TRUE(IsPlaying());
}

TEST_F(Machine, ASilentPlatformKeepsNobodyForLong) {
  Enter();
  Web.Delay("/SlotServer/GetSlotMachineInfo/", 1000);
  Enter(portal::LinkToGame("slots"));
  stage.Expect("Nobody answers");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Success") != nullptr; }, 40_s));
  stage.Run(1_s);
  stage.Shot("nobody answers");
}

TEST_F(Machine, OpensSoonIfOnlyNewerAppsCanShowIt) {
  auto files = localportal::BundleStore::FilesOf("config");
  auto& look = files.at("Lucky Fair.json");
  look.replace(look.find("\"host\""), 6, "\"dragon\"");
  stage.Portal().Get<localportal::BundleStore>().Put("config", files);
  Enter(portal::LinkToGame("slots"));
  EXPECT_TRUE(stage.RunUntil([&] { return bool(stage.Shows("¡Abrimos pronto!")); }, 20_s));
  stage.Run(1_s);
  stage.Shot("opens soon");
}

TEST_F(Machine, MakesRoomForSmallOnes) {
  OpenMachine(21);
  Web.Cut("/SlotServer/GetSlotMachineInfo/", 0, 10);  // both ask in vain
  stage.Click("BTN_MiniOpen");
  stage.RunUntil([&] { return stage.Find("BTN_AgainMini0") && stage.Find("BTN_AgainMini1"); }, 60_s);
  stage.Run(1_s);
  stage.Shot("they don't open");
  stage.Click("BTN_AgainMini0");
  stage.Click("BTN_AgainMini1");
  stage.RunUntil([&] { return stage.Find("SpinButtonMini1") && stage.Find("SpinButtonMini0")->isEnabled(); });
  stage.Run(3_s);
  stage.Shot("small machines");
  std::set<int> ids;
  for (const auto* each : engine::Scenes::AllIn<MachineController>(stage.Scenes().Named("SlotsMobile")))
    ids.insert(each->Now().Id);
  EXPECT_EQ(ids, (std::set{LuckyFair, NightMarket, SeaLantern})) << "none plays twice";
  stage.Click("SpinButtonMini0");
  stage.Click("SpinButtonMini1");
  stage.Click("SpinButton");
  stage.Run(0.6_s);
  stage.Shot("all turn");
  ShotInAnyWindow("small ones beside it");
  stage.Run(8_s);
  stage.Shot("all rest");
  EXPECT_EQ(Shown(), AtThePortal());

  // What was won hides no bet: the next touch would stake it unseen.
  const auto machines = engine::Scenes::AllIn<MachineController>(stage.Scenes().Named("SlotsMobile"));
  const auto* small = *std::ranges::find_if(
      machines, [](const auto* each) { return each->property("tag").toString() == QLatin1String("Mini0"); });
  Fate(small->Now().Id, [](const Outcome& spin) { return spin.Pays > 0 && !spin.FreeSpins && !spin.IsBonusWon; });
  stage.Click("SpinButtonMini0");
  stage.RunUntil([&] { return !small->IsPlaying(); });
  EXPECT_GT(small->property("won").toLongLong(), 0);
  stage.Click("BetButtonUpMini0");
  stage.Run(0.3_s);
  EXPECT_EQ(stage.Find("TXT_BetMini0")->property("text").toString().toStdString(),
            shell::ToQuantityFormatString(small->Stake()));
  stage.Shot("the bet after a win");

  // Free spins that wait there keep no news from whoever has closed the panel.
  Fate(small->Now().Id, [](const Outcome& spin) { return spin.FreeSpins && !spin.IsBonusWon; });
  stage.Click("SpinButtonMini0");
  stage.RunUntil([&] { return small->property("isFree").toBool(); });
  stage.Run(1_s);
  EXPECT_TRUE(stage.Get<shell::News>().ArePaused());
  stage.Press(Qt::Key_Escape);  // which leaves nothing else
  Rest();
  stage.Run(2_s);
  EXPECT_FALSE(stage.Get<shell::News>().ArePaused());
  stage.Shot("small ones are away");
  EXPECT_EQ(Shown(), AtThePortal());
  stage.Click("BTN_Machines");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("TILE_0") != nullptr; }, 30_s)) << "the way to the others";
  stage.Run(2_s);
  stage.Shot("all machines");
}

TEST_F(Machine, SuitsTheLeftHandAndAnyWindow) {
  Open();
  stage.Get<core::PlayerPrefService>().SetFloat("RotateBetPanel", 1);
  stage.Scenes().Unload("SlotsMobile");
  stage.Run(0.5_s);
  stage.Get<content::GameUtils>().AutoLoadMachineID = 13;
  stage.Scenes().Load("SlotsMobile");
  SitDown();
  stage.Shot("for the left hand");
  for (const auto& [width, height, notch] : {std::tuple(2340, 1080, 120), std::tuple(1024, 768, 0)}) {
    stage.Get<engine::Device>().Pretend([notch](auto& facts) { facts.Insets = QMarginsF(notch, 0, notch, 0); });
    stage.Scenes().Window().resize(width, height);
    stage.Run(0.5_s);
    const auto* machines = stage.Find("BTN_Machines");
    EXPECT_NEAR(stage.Find("BTN_Settings")->mapToItem(machines, {0, 0}).x(), machines->width() + 18, 1e-6);
    stage.Click("SpinButton");
    Rest();
    stage.Run(0.3_s);
    stage.Shot("window " + std::to_string(width));
  }
}
