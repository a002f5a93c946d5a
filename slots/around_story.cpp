// What lies around the machines: great wins, levels, missions, gifts, and company.
#include "content/assets_content_manager.h"
#include "content/remote_service.h"
#include "engine/doors/requests.h"
#include "localportal/content/bundle_store.h"
#include "localportal/klavion/gifts.h"
#include "localportal/klavion/global_jackpots.h"
#include "localportal/klavion/missions.h"
#include "localportal/klavion/notices.h"
#include "localportal/people/residents.h"
#include "login/remembered_account.h"
#include "slots/platform/account.h"
#include "slots/platform/gifts.h"
#include "slots/slots_on_stage.h"
#include "slots/wins/slots_wheel_controller.h"

using namespace slots;

namespace {

struct AroundSlots : OnStage {
  void EnterLobby(const std::string& language = "es") {
    Enter(portal::LinkToGame("slots-the_lobby"), language);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMobile") && stage.Find("TILE_0"); }, 30_s));
    stage.Run(2_s);
    if (stage.Find("BTN_Later")) stage.Click("BTN_Later");
    stage.Run(1_s);
  }
  // Until a screen has come and gone by itself.
  void Watch(const std::string& scene, const char* picture) {
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen(scene); }));
    stage.Run(1.2_s);
    stage.Shot(picture);
    stage.RunUntil([&] { return !stage.IsOpen(scene); });
  }
  void SpinToTheSecondLevel(stage::Duration held = 0.8_s);
  void ReachTheSecondLevel();
  localportal::Account MyAccount() { return *stage.Portal().Get<localportal::Accounts>().Find(Me()); }
};

}  // namespace

TEST_F(AroundSlots, RareWinsAreFeasts) {
  Open();
  const auto isBig = [](const Outcome& spin) { return spin.Pays >= 200 && spin.Pays < 500; };
  Fate(LuckyFair, [&](const Outcome& spin) { return isBig(spin) && !spin.FreeSpins && spin.Slice < 0; });
  stage.Click("SpinButton");
  Watch("SlotsWinScene", "big win");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());

  Fate(LuckyFair, [](const Outcome& spin) { return spin.Pays >= 500 && !spin.FreeSpins && spin.Slice < 0; });
  stage.Click("SpinButton");
  Watch("SlotsWinScene", "mega win");
  Rest();

  auto& jackpots = stage.Portal().Get<localportal::GlobalJackpots>();
  auto& residents = stage.Portal().Get<localportal::Residents>();
  jackpots.LetWin(2, *stage.Portal().Get<localportal::Accounts>().Find(residents.Named("marco").Id));
  jackpots.LetWin(3, *stage.Portal().Get<localportal::Accounts>().Find(residents.Named("carmen").Id));
  Watch("SlotsWinnerScene", "somebody wins a jackpot");
  Watch("SlotsWinnerScene", "and somebody else another one");
  stage.Run(12_s);
  EXPECT_FALSE(stage.IsOpen("SlotsWinnerScene")) << "once is enough";

  jackpots.WinsNext = 3;
  stage.Click("SpinButton");
  Watch("SlotsWinScene", "my own jackpot");
  Rest();
  stage.Run(15_s);
  EXPECT_FALSE(stage.IsOpen("SlotsWinScene"));
  EXPECT_EQ(Shown(), AtThePortal());

  stage.Click("BTN_SLOTS_LEVEL");
  stage.Run(1_s);
  stage.Shot("what the level brings");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Click("BTN_SHOW_HUD");
  stage.Run(1_s);
  stage.Click("BTN_SLOTS_JACKPOT");
  stage.Run(1_s);
  stage.Shot("who won last");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Click("BTN_SLOTS_VIP");
  stage.Run(1_s);
  stage.Shot("stars");
}

TEST_F(AroundSlots, ALanternsJackpotIsOne) {
  OpenMachine(34);
  auto& slots = stage.Portal().Get<localportal::Slots>();
  const auto& rules = localportal::SlotMachine::All().at(SeaLantern).Rules;
  auto jackpots = slots.JackpotsOf(Me(), SeaLantern);
  jackpots.Pots.front().Collected = rules.Jackpots.front().Collectables - 1;
  slots.Keep(Me(), SeaLantern, jackpots);
  const double shown = double(machine->Now().Jackpots.front().JackpotCurrentReward);
  EXPECT_NEAR(double(jackpots.Play(rules, machine->Stake(), 1).front()), shown, 0.03 * shown) << "what it would pay";
  Fate(SeaLantern, [](const Outcome& spin) {
    return spin.Collected > 0 && !spin.FreeSpins && !spin.IsBonusWon && spin.Pays < 100;
  });
  stage.Click("SpinButton");
  Watch("SlotsWinScene", "the machine's jackpot");
  Rest();
  EXPECT_EQ(Shown(), AtThePortal());
}

void AroundSlots::SpinToTheSecondLevel(stage::Duration held) {
  Enter({}, "de");
  stage.Portal().Get<localportal::SlotsLevels>().Add(Me(), 4'950);
  Enter(portal::LinkToGame("slots"), "de");
  SitDown();
  while (game->property("guidedTo").toInt() > 0) {
    stage.Click("SpinButton");
    stage.RunUntil([&] { return !IsPlaying(); }, 60_s);
    stage.Run(0.5_s);
  }
  Fate(LuckyFair, [](const Outcome& spin) { return spin.Pays > 0 && !spin.FreeSpins && spin.Slice < 0; });
  stage.Click("SpinButton", held);
}

void AroundSlots::ReachTheSecondLevel() {
  SpinToTheSecondLevel();
  Watch("SlotsLevelUpScene", "new level");
  EXPECT_TRUE(machine->property("isAuto").toBool()) << "who lets it spin by itself need not collect";
  stage.Click("SpinButton");
  stage.Run(1.5_s);
  stage.Shot("new machine");
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(AroundSlots, ANewLevelPaysAndOpensAMachine) {
  ReachTheSecondLevel();
  stage.Click("BTN_PlayNew");
  stage.RunUntil([&] { return !stage.Find("BTN_PlayNew"); }, 30_s);
  SitDown();
  EXPECT_EQ(machine->Now().Id, SeaLantern);
  EXPECT_TRUE(stage.Find("BTN_SLOTS_LEVEL")) << "the bar tells the level at each machine";
}

TEST_F(AroundSlots, ASpinThatWasWishedForBeforeANewLevelIsForgotten) {
  SpinToTheSecondLevel({});
  stage.RunUntil([&] { return !machine->IsTurning(); });
  stage.Click("SpinButton");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsLevelUpScene"); }));
  stage.Run(1.5_s);
  const int64_t before = AtThePortal();
  stage.Click("BTN_Collect");
  Rest();
  EXPECT_EQ(AtThePortal(), before);
}

TEST_F(AroundSlots, AMachineThatIsClosedIsNoNews) {
  SpinToTheSecondLevel();
  stage.Get<content::RemoteService>().SaveConfig(
      R"({"disabled_games": [{"game_type": "Slots", "internal_id": "34"}]})");
  Watch("SlotsLevelUpScene", "a level without a machine");
  stage.Click("SpinButton");
  stage.Run(3_s);
  EXPECT_FALSE(stage.Find("BTN_PlayNew"));
}

TEST_F(AroundSlots, ANewLevelIsKnownToWhoLeavesBeforeItIsSeen) {
  SpinToTheSecondLevel();
  stage.RunUntil([&] { return !machine->IsTurning(); });
  stage.Scenes().Unload("SlotsMobile");
  stage.Run(2_s);
  EXPECT_EQ(stage.Get<Account>().Level(), 2);
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(AroundSlots, AMapOfMissionsIsPlayedToItsChest) {
  EnterLobby();
  ShotInAnyWindow("lobby");
  const int64_t before = AtThePortal();
  stage.Click("TILE_0");
  stage.Run(2_s);
  ShotInAnyWindow("map");
  const auto isOpen = [&](const char* scene) { return stage.IsOpen(scene); };
  for (int played = 0; played < 2; ++played) {
    stage.Click("BTN_Play");
    ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("SpinButton") != nullptr; }, 60_s));
    SitDown();
    stage.Shot("mission");
    if (played == 0) {
      stage.Click("BTN_MiniOpen");
      stage.Run(1.5_s);
      stage.Shot("beside small machines");
      stage.Click("BTN_MiniClose");
      stage.Run(1_s);
    }
    for (int spin = 0; spin < 60 && !isOpen("SlotsMissionDoneScene") && !HasFailure(); ++spin) {
      stage.Click("SpinButton");
      Rest([&] { return isOpen("SlotsMissionDoneScene"); });
      if (spin == 3) stage.Shot("goals come nearer");
      stage.Run(0.3_s);
    }
    ASSERT_TRUE(isOpen("SlotsMissionDoneScene"));
    stage.Run(1.5_s);
    stage.Shot("all goals reached");
    stage.Click("BTN_Close");
    ASSERT_TRUE(stage.RunUntil([&] { return isOpen("SlotsMissionsScene"); }, 60_s));
    stage.Run(2_s);
    stage.Shot("back on the map");
    if (played == 1) break;
    const int64_t now = AtThePortal();
    stage.Click("BTN_Play");
    ASSERT_TRUE(stage.RunUntil([&] { return isOpen("SlotsWheelScene"); }));
    stage.Run(1_s);
    stage.Shot("the wheel");
    stage.Run(7_s);
    stage.Shot("its prize");
    stage.RunUntil([&] { return !isOpen("SlotsWheelScene"); });
    stage.Run(3_s);
    EXPECT_GT(AtThePortal(), now);
    EXPECT_EQ(Shown(), AtThePortal());
  }
  const int64_t now = AtThePortal();
  stage.Click("BTN_Play");
  Watch("SlotsWinScene", "the chest");
  stage.Run(3_s);
  stage.Shot("all done");
  EXPECT_EQ(AtThePortal(), now + 10'000);
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_NE(before, now);
}

// Another platform may pay what no slice shows.
TEST_F(AroundSlots, TheMissionsWheelNamesWhatWasPaid) {
  EnterLobby();
  auto& missions = stage.Portal().Get<localportal::SlotsMissions>();
  const auto steps = missions.Tell(MyAccount())["EventItems"];
  const auto* first = localportal::SlotsMissions::Machines().front();
  for (int spin = 0; spin < 12; ++spin) missions.Count(MyAccount(), *first, steps[0]["EventItemId"], 500);
  using Json = localportal::Klavion::Json;
  const Json prize = {{"WinAmount", 777}, {"WheelOfFortuneResponse", {{"AvailableValues", {500, 1'000, 2'000}}}}};
  const Json played = {{"EventItemId", steps[1]["EventItemId"]}, {"Response", prize}};
  Web.Fail("/SlotServer/PlayEventItem/", 200, 1, Json{{"ResultCode", 0}, {"EventItems", Json::array({played})}}.dump());
  stage.Click("TILE_0");
  stage.Run(2_s);
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsWheelScene"); }));
  const auto* wheel = engine::Scenes::FindIn<SlotsWheelController>(stage.Scenes().Named("SlotsWheelScene"));
  stage.RunUntil([&] { return wheel->property("won").toInt() >= 0; });
  EXPECT_EQ(wheel->property("prize").toString(), "777");
  stage.Shot("no slice of its own");
}

TEST_F(AroundSlots, WhoClosesANewMachinesCardStays) {
  ReachTheSecondLevel();
  Web.Delay(stage.Portal().Get<localportal::BundleStore>().AddressOf("sea_lantern"), 4);
  stage.Click("BTN_PlayNew");
  stage.Run(1_s);
  stage.Click("BTN_CloseNew");
  stage.Run(10_s);
  EXPECT_TRUE(stage.Get<content::AssetsContentManager>().IsFileAvailable("sea_lantern")) << "it is there for later";
  EXPECT_EQ(machine->Now().Id, LuckyFair);
}

TEST_F(AroundSlots, WhoIsInTheShopFindsANewMachinesCardAgain) {
  ReachTheSecondLevel();
  Web.Delay(stage.Portal().Get<localportal::BundleStore>().AddressOf("sea_lantern"), 4);
  stage.Click("BTN_PlayNew");
  stage.Run(1_s);
  stage.Scenes().Load(core::SceneUtils::PaymentsScene);
  stage.Run(15_s);
  EXPECT_TRUE(stage.Get<content::AssetsContentManager>().IsFileAvailable("sea_lantern"));
  EXPECT_TRUE(stage.IsOpen("SlotsMobile"));
  stage.Scenes().Unload(core::SceneUtils::PaymentsScene);
  stage.Run(1.5_s);
  stage.Shot("the card waits");
  stage.Click("BTN_PlayNew");
  stage.RunUntil([&] { return !stage.Find("BTN_PlayNew"); }, 30_s);
  SitDown();
  EXPECT_EQ(machine->Now().Id, SeaLantern);
}

// The spin that reaches the goals brings free ones: they are played first.
TEST_F(AroundSlots, AMissionEndsAfterItsFreeSpinsOrWithItsDay) {
  EnterLobby();
  auto& missions = stage.Portal().Get<localportal::SlotsMissions>();
  const auto* first = localportal::SlotsMissions::Machines().front();
  const int64_t item = missions.Tell(MyAccount())["EventItems"][0]["EventItemId"];
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("SpinButton") != nullptr; }, 60_s));
  SitDown();
  for (int spin = 0; spin < 11; ++spin) missions.Count(MyAccount(), *first, item, 500);
  Fate(first->Id, [](const Outcome& spin) { return spin.FreeSpins > 0; });
  stage.Click("SpinButton");
  Rest([&] { return stage.IsOpen("SlotsMissionDoneScene"); });
  ASSERT_TRUE(stage.IsOpen("SlotsMissionDoneScene"));
  EXPECT_GT(machine->Now().FreeSpinsDone, 0);
  EXPECT_EQ(machine->Now().FreeSpins, 0);
  stage.Run(1_s);
  stage.Click("BTN_Close");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsMissionsScene"); }, 60_s));
  stage.Run(1_s);

  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(1));
  stage.Click("BTN_Play");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Esta misión ha terminado. Te esperan otras nuevas."); }));
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("SlotsMissionsScene"));
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("SpinButton") != nullptr; }, 60_s));
  SitDown();
  EXPECT_FALSE(machine->property("missions").toList().isEmpty());
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(1));
  stage.Click("SpinButton");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Esta misión ha terminado. Te esperan otras nuevas."); }));
  Rest();
  EXPECT_TRUE(machine->property("missions").toList().isEmpty());
}

TEST_F(AroundSlots, ALostAnswerCostsNoBonus) {
  EnterLobby();
  const int64_t before = AtThePortal();
  Web.Fail("/Incentives/CollectTimerBonus/", 503, 9);
  stage.Click("BTN_Timer");
  stage.Run(12_s);
  stage.Shot("the line is down");
  EXPECT_EQ(AtThePortal(), before);
  Web.ClearSwitches();
  Web.Cut("/Incentives/CollectTimerBonus/", 0, 9);
  stage.Click("BTN_Timer");
  stage.Run(12_s);
  EXPECT_EQ(AtThePortal(), before + 600) << "it has arrived, and nobody has heard of it";
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_FALSE(stage.Find("BTN_Timer"));
  stage.Shot("collected");
}

TEST_F(AroundSlots, ThePortalsGiftPoursWhenItIsPaid) {
  Open();
  const int64_t before = AtThePortal();
  Web.Fail("/Incentives/CollectTimerBonus/", 503, 9);
  stage.Click("BTN_SLOTS_HOURLY_BONUS");
  stage.Run(1_s);
  stage.Click("BTN_Collect");
  stage.Run(2_s);
  stage.Shot("not paid yet");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("RewardScene"); }, 30_s));
  EXPECT_EQ(Shown(), before);
  stage.Run(1_s);
  stage.Shot("it stays ready");
  Web.ClearSwitches();
  stage.Click("BTN_SLOTS_HOURLY_BONUS");
  stage.Run(1_s);
  stage.Click("BTN_Collect");
  stage.Run(2_s);
  stage.Shot("pouring");
  ASSERT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("RewardScene"); }, 30_s));
  EXPECT_EQ(AtThePortal(), before + 600);
  EXPECT_EQ(Shown(), AtThePortal());
  EXPECT_GT(stage.Get<slots::Account>().SecondsRemainingToCollectTimerBonus(), 0);
}

// The player closes the map before the wheel's answer has come.
TEST_F(AroundSlots, AStepIsShownHoweverLateItsAnswerComes) {
  EnterLobby();
  auto& missions = stage.Portal().Get<localportal::SlotsMissions>();
  const auto* first = localportal::SlotsMissions::Machines().front();
  const int64_t item = missions.Tell(MyAccount())["EventItems"][0]["EventItemId"];
  for (int spin = 0; spin < 12; ++spin) missions.Count(MyAccount(), *first, item, 500);
  stage.Get<slots::Account>().Refresh();
  stage.Run(1_s);
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  const int64_t before = AtThePortal();
  Web.Delay("/SlotServer/PlayEventItem/", 3);
  stage.Click("BTN_Play");
  stage.Run(0.5_s);
  stage.Click("BTN_Close");
  stage.Run(5_s);
  EXPECT_GT(AtThePortal(), before);
  EXPECT_EQ(Shown(), AtThePortal());
  stage.Click("TILE_0");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsWheelScene"); }));
  const int64_t now = AtThePortal();
  stage.RunUntil([&] { return !stage.IsOpen("SlotsWheelScene"); });
  stage.Run(2_s);
  EXPECT_EQ(AtThePortal(), now) << "it is paid once";
  EXPECT_EQ(Shown(), AtThePortal());
}

TEST_F(AroundSlots, TheMapGoesOnAfterALineThatWasLostAtTheWheel) {
  EnterLobby();
  auto& missions = stage.Portal().Get<localportal::SlotsMissions>();
  const int64_t item = missions.Tell(MyAccount())["EventItems"][0]["EventItemId"];
  for (int spin = 0; spin < 12; ++spin)
    missions.Count(MyAccount(), *localportal::SlotsMissions::Machines().front(), item, 500);
  stage.Get<slots::Account>().Refresh();
  stage.Run(1_s);
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  stage.Click("BTN_Play");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsWheelScene"); }));
  Web.Fail("/SlotServer/GetLobby/", 503, 5);
  stage.RunUntil([&] { return !stage.IsOpen("SlotsWheelScene"); });
  stage.Run(12_s);
  EXPECT_FALSE(stage.Find("BTN_Play"));
  stage.Click("BTN_Close");
  stage.Run(1_s);
  stage.Click("TILE_0");
  stage.Run(1.5_s);
  EXPECT_TRUE(stage.Find("BTN_Play"));
}

TEST_F(AroundSlots, FriendsGiveAndGet) {
  EnterLobby("de");
  auto& gifts = stage.Portal().Get<localportal::SlotsGifts>();
  gifts.Give(MyAccount(), gifts.Chips, 1'000, stage.Portal().Get<localportal::Residents>().Named("marco").Id);
  stage.Get<login::RememberedAccount>().Store({.Type = profile::UserSessionData::LOGINTYPE_FB});
  stage.Get<slots::Account>().Refresh();
  stage.Run(2_s);
  stage.Shot("lobby with gifts");
  stage.Click("BTN_Gifts");
  stage.Run(1.5_s);
  stage.Shot("gifts");
  stage.Click("BTN_Close");
  stage.Run(1_s);
  for (const auto& gift : gifts.Waiting(MyAccount()))
    if (gift.Is == gifts.FreeSpins) gifts.Take(MyAccount(), gift.Id, gift.Is, NightMarket);
  stage.Get<slots::Gifts>().Refresh();
  stage.Run(2_s);
  stage.Click("BTN_Gifts");
  stage.Run(1.5_s);
  stage.Click("BTN_ReturnAll");
  stage.Run(2_s);
  stage.Shot("returned");
  const int64_t before = AtThePortal();
  stage.Click("BTN_CollectGift");
  stage.Run(2_s);
  EXPECT_EQ(AtThePortal(), before + 1'000);
  EXPECT_EQ(Shown(), AtThePortal());
  stage.Click("BTN_SendGifts");
  stage.Run(2_s);
  stage.DoubleClick("BTN_Friend");
  stage.Shot("to whom");
  EXPECT_EQ(stage.Scenes().Named("SlotsSendGiftsScene")->findChild<shell::ModuleController*>()->property("chosen"), 1)
      << "with nobody chosen, all get one";
  const auto sent = gifts.SentToday(MyAccount()).size();
  stage.Click("BTN_Send");
  stage.Run(2_s);
  EXPECT_GT(gifts.SentToday(MyAccount()).size(), sent);
  stage.Click("BTN_Best");
  stage.Run(2_s);
  stage.Shot("the best players");
  stage.Click("BTN_Friends");
  stage.Run(1_s);
  stage.Click("BTN_Invite");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Eingeladen!"));
  stage.Shot("friends to invite");
}

TEST_F(AroundSlots, NewsComeAsPictures) {
  stage.Portal().Get<localportal::SlotsNotices>().Listed = {{"summer", "slots/Pictures/missions-land.png"},
                                                            {"summer", "slots/Pictures/fair-night.png"},
                                                            {"pop_up_migration", "slots/Pictures/fair-night.png"},
                                                            {"lost", "slots/Pictures/no.png"}};
  Open();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("SlotsPictureScene"); }, 60_s));
  stage.Run(2_s);
  stage.Shot("news");
  stage.Click("BTN_Close");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Download") != nullptr; }, 30_s));
  stage.Run(1_s);
  stage.Shot("an invitation to the app");
  stage.Click("BTN_Close");
  stage.Run(25_s);
  EXPECT_FALSE(stage.IsOpen("SlotsPictureScene"));
}

// Each picture is there until it has been seen, and no longer.
TEST_F(AroundSlots, NewsWaitForWhoLeavesBeforeTheyCome) {
  stage.Portal().Get<localportal::SlotsNotices>().Listed = {{"fair", "slots/Pictures/fair-night.png"},
                                                            {"summer", "slots/Pictures/missions-land.png"}};
  Enter(portal::LinkToGame("slots"));
  SitDown();
  const auto isSeen = [&] { return stage.IsOpen("SlotsPictureScene"); };
  const auto comeBack = [&] {
    stage.Scenes().Unload("SlotsMobile");
    stage.Run(1_s);
    stage.Get<content::GameUtils>().AutoLoadMachineID = 13;
    stage.Scenes().Load("SlotsMobile");
    SitDown();
  };
  while (game->property("guidedTo").toInt() > 0) {
    stage.Click("SpinButton");
    Rest();
    stage.Run(0.5_s);
  }
  Web.Delay("/slots/Pictures/missions-land.png", 5);
  ASSERT_TRUE(stage.RunUntil(isSeen));
  stage.Run(1_s);
  stage.Click("BTN_Close");
  stage.Run(1_s);
  comeBack();
  ASSERT_TRUE(stage.RunUntil(isSeen));
  stage.Run(1_s);
  stage.Shot("the one that was not seen");
  stage.Click("BTN_Close");
  stage.Run(15_s);
  EXPECT_FALSE(isSeen());
  comeBack();
  stage.Run(10_s);
  EXPECT_FALSE(isSeen());
}
