#include "slots/platform/platform.h"

#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "engine/system.h"
#include "engine/web_form.h"
#include "liveops/tutorial_service.h"
#include "localportal/http.h"
#include "localportal/klavion/gifts.h"
#include "localportal/klavion/levels.h"
#include "net/session_service.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "quillongames/api/game/slots/slots.pb.h"
#include "shell/texts/mobile_localization.h"
#include "slots/platform/account.h"
#include "slots/platform/gifts.h"
#include "slots/platform/locale_texts.h"
#include "stage/sign_in.h"

using namespace stage::literals;
using testing::Contains, testing::ElementsAre, testing::HasSubstr, testing::IsEmpty, testing::Not;

namespace {

struct SlotsPlatform : stage::Story, engine::Owner {
  SlotsPlatform() { stage::SignIn(stage); }

  localportal::Http& Web() { return stage.Portal().Get<localportal::Http>(); }
  localportal::Account Me() {
    return *stage.Portal().Get<localportal::Accounts>().WithId(stage.Get<net::SessionService>().UserId());
  }
  void Enter() {
    const auto entering = stage.Get<slots::Platform>().Ready();
    stage.RunUntil([&] { return entering.IsDone(); });
  }
  template <class Call>
  engine::Result<typename Call::Answer> Ask(const Call& call) {
    std::optional<engine::Result<typename Call::Answer>> told;
    stage.Get<slots::Platform>().Ask(call, {this, [&](const auto& answer) { told = answer; }});
    stage.RunUntil([&] { return told.has_value(); });
    return *told;
  }
};

template <class Call>
std::string Asks(const Call& call) {
  const slots::Session who{.Id = "S",
                           .Version = "V",
                           .UserId = "U",
                           .PublicId = "P",
                           .Token = "T",
                           .LevelName = "7",
                           .DeviceId = "D",
                           .Brand = "B",
                           .Platform = "6"};
  return Call::Path + (" " + engine::Encoded(call.Fields(who)));
}

}  // namespace

TEST(SlotsCalls, NameWhatThePlatformKnowsThemBy) {
  using namespace slots;
  for (const auto& [asked, expected] : std::initializer_list<std::pair<std::string, std::string>>{
           {Asks(SpinSlot{.lines = 20, .id = 2, .amount = 5, .activeGiftId = 9}),
            "/SlotServer/SpinSlot/ sessionid=S&ver=V&spinType=1&lines=20&jackpotIds=58573&jackpotIds=58720&"
            "jackpotIds=58728&id=2&amount=5&lines=20&EventItemId=null&activeGiftId=9"},
           {Asks(GetSlotMachineInfo{.id = 2}),
            "/SlotServer/GetSlotMachineInfo/ sessionid=S&ver=V&id=2&EventItemId=null"},
           {Asks(ProcessBonusLevelSelection{1, 2, 3}),
            "/BonusGame/ProcessBonusLevelSelection/? "
            "ver=V&sessionid=S&activeBonusGameId=1&levelOrdinal=2&selectionOrdinal=3"},
           {Asks(GetBrandUserInfo{}), "/Account/GetBrandUserInfo/ sessionid=S&triggeredFrom=1"},
           {Asks(CloseGame{}), "/Account/CloseGame/ sessionid=S"},
           {Asks(CollectGifts{{7, 8}}), "/Gift/CollectGifts/ sessionid=S&ver=V&collectedGiftIds=7&collectedGiftIds=8"},
           {Asks(SendGifts{"R", {"1001", "1002"}, 1, 2}),
            "/Gift/SendGifts/ sessionid=S&ver=V&socialNetworkGiftRequestId=R&receivingUserSocialIds=1001%2C1002&"
            "giftOrigin=1&giftType=2"},
           {Asks(GetUserNotificationInfo{}),
            "/UserNotifications/GetUserNotificationInfo/ "
            "sessionid=S&notificationsTriggerIds=1&platform=3&couponCode="},
           {Asks(GetUserLevelInformation{}), "/kalamba/GetUserLevelInformation/ buid=P&CurrentLevel=7"},
           {Asks(GetKalambaUserToken{5}),
            "/Kalamba/GetKalambaUserToken/ BUID=P&BrandGameID=5&kalambaPlatform=6&userToken=T"},
           {Asks(ReportPurchase{"t", "x"}),
            "/Mobile/MobilePayments/UpdateBalance/ token=t&ExternalTransactionId=x&sessionid=S"}})
    EXPECT_EQ(asked, expected);
}

TEST_F(SlotsPlatform, TellsAllAtTheEntrance) {
  Enter();
  const auto& account = stage.Get<slots::Account>();
  EXPECT_THAT(account.Configuration().AllowedLineBets, Contains(100));
  EXPECT_EQ(account.Lobby().Games.size(), 3u + 2) << "two are listed once more, for missions";
  EXPECT_TRUE(account.Lobby().Games[0].Featured);
  EXPECT_EQ(account.Level(), 1);
  EXPECT_EQ(stage.Get<slots::Gifts>().Active().FreeSpinsGifts.size(), 1u);
  Enter();
  EXPECT_EQ(Web().RequestsOf("/SlotServer/GetBrandUserLoginInformation/").size(), 1u);

  stage.Get<engine::System>().TellPause(true);
  stage.Run(1_s);
  EXPECT_EQ(Web().RequestsOf("/Account/CloseGame/").size(), 1u);
  EXPECT_TRUE(Ask(slots::GetSlotMachineInfo{.id = 464})) << "the session goes on";
  EXPECT_EQ(Web().RequestsOf("/Account/LoginWithUserPassword/").size(), 1u);

  stage.Get<engine::System>().Quit();
  stage.Run(0.5_s);
  EXPECT_EQ(Web().RequestsOf("/Account/CloseGame/").size(), 2u) << "before the process ends";
}

TEST_F(SlotsPlatform, AnotherMachineIsFeaturedEachWeek) {
  const auto featured = [this] { return Ask(slots::GetLobby{}).Data.FeaturedGames.at(0).BrandGameId; };
  const auto before = featured();
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::days(7));
  EXPECT_NE(featured(), before);
}

TEST_F(SlotsPlatform, ARefusedSignInBringsNoSession) {
  Web().Fail("/Account/LoginWithUserPassword/", 200, 1, R"({"ResultCode":0,"ResultSubCode":2,"SessionId":"no"})");
  Enter();
  EXPECT_TRUE(Ask(slots::GetSlotMachineInfo{.id = 464}));
  EXPECT_EQ(Web().RequestsOf("/Account/LoginWithUserPassword/").size(), 2u);
  for (const char* path : {"/SlotServer/GetBrandUserLoginInformation/", "/SlotServer/GetSlotMachineInfo/"})
    for (const auto& request : Web().RequestsOf(path)) EXPECT_THAT(request.Body, Not(HasSubstr("sessionid=no")));
}

TEST_F(SlotsPlatform, WhatOthersPayIsShown) {
  Enter();
  int64_t shown = 0;
  stage.Get<core::UiBus>().On<portal::OnBalanceUpdated>(this, [&](const auto& event) { shown = event.Balance; });
  stage.Portal().Get<localportal::Accounts>().Pay(Me().Id, 15'000);
  stage.Get<slots::Account>().Refresh();
  EXPECT_TRUE(stage.RunUntil([&] { return shown == Me().Chips; }));
}

TEST_F(SlotsPlatform, WhatIsSwitchedOffIsNotOffered) {
  Enter();
  auto& account = stage.Get<slots::Account>();
  EXPECT_EQ(account.SecondsRemainingToCollectTimerBonus(), 0);
  Web().Serve("/SlotServer/GetLobby/", R"({"ResultCode":0,"IsTimerBonusEnabled":false})");
  account.RefreshLobby();
  stage.RunUntil([&] { return account.Lobby().Games.empty(); });
  EXPECT_EQ(account.SecondsRemainingToCollectTimerBonus(), -1);
  EXPECT_TRUE(account.Lobby().IsGiftsEnabled) << "nobody has said otherwise";
}

TEST_F(SlotsPlatform, ANewLevelOpensItsMachines) {
  Enter();
  std::vector<std::string> opened;
  std::vector<std::pair<int, float>> levels;
  auto& bus = stage.Get<core::UiBus>();
  bus.On<portal::OnMachineUnlocked>(this, [&](const auto& event) { opened.push_back(event.id); });
  bus.On<portal::OnExperienceUpdated>(
      this, [&](const auto& event) { levels.emplace_back(event.Level, event.NormalizedProgress); });
  EXPECT_FALSE(Ask(slots::GetSlotMachineInfo{.id = 3})) << "it opens on level 2";

  stage.Portal().Get<localportal::SlotsLevels>().Add(Me().Id, 4'900);
  const auto spin = Ask(slots::SpinSlot{.lines = 20, .id = 464, .amount = 10});
  ASSERT_TRUE(spin);
  stage.Get<slots::Account>().Take(spin.Data);
  EXPECT_THAT(opened, ElementsAre("34"));
  EXPECT_THAT(levels, ElementsAre(std::pair(2, 0.01f)));
  EXPECT_TRUE(Ask(slots::GetSlotMachineInfo{.id = 3}));
}

TEST_F(SlotsPlatform, ANewStarIsKnownAtOnce) {
  Enter();
  auto& account = stage.Get<slots::Account>();
  stage.Portal().Get<localportal::SlotsLevels>().Add(Me().Id, 99'900);
  account.Take(Ask(slots::GetBrandUserInfo{}).Data);
  const int64_t before = account.TimerBonusAmount();
  account.Take(Ask(slots::SpinSlot{.lines = 20, .id = 464, .amount = 10}).Data);
  EXPECT_EQ(account.Vip().CurrentLevelOrdinal, 2);
  EXPECT_EQ(account.TimerBonusAmount(), before * 3 / 2);
}

TEST_F(SlotsPlatform, OthersAtThePortalAreAmongTheBest) {
  Enter();
  auto& portal = stage.Portal();
  const auto rival = portal.Get<localportal::Accounts>().Create("Rival", false);
  portal.Get<localportal::SlotsLevels>().Add(rival.Id, 1'000'000);
  const auto told = Ask(slots::GetLeaderBoardInfo{}).Data.GlobalsData;
  const auto found = std::ranges::find(told, "Rival", &slots::Friend::Name);
  ASSERT_NE(found, told.end());
  EXPECT_EQ(found->CurrentLevel, 20);
}

// A timer that ran out long ago may be told as less than nothing.
TEST_F(SlotsPlatform, ATimerThatHasRunOutCanBeCollected) {
  Enter();
  auto& account = stage.Get<slots::Account>();
  auto told = Ask(slots::GetBrandUserInfo{}).Data;
  told.SecondsRemainingToCollectTimerBonus = 60;
  account.Take(told);
  told.SecondsRemainingToCollectTimerBonus = -5;
  account.Take(told);
  EXPECT_EQ(account.SecondsRemainingToCollectTimerBonus(), 0);
}

// Whose id is part of another's has got nothing.
TEST_F(SlotsPlatform, GiftsComeToWhoeverIsNamed) {
  Enter();
  Web().Serve("/Gift/SendGifts/", R"({"ResultCode":0,"GiftedUsers":["111,12"]})");
  auto& gifts = stage.Get<slots::Gifts>();
  std::vector<std::string> rejected;
  gifts.Send({.receivingUserSocialIds = {"11", "12"}},
             {this, [&](const auto& told) { rejected = told.Data.RejectedUsers; }});
  stage.RunUntil([&] { return !rejected.empty(); });
  EXPECT_THAT(rejected, ElementsAre("11"));
  EXPECT_TRUE(gifts.CanSendGiftToUser("11"));
  EXPECT_FALSE(gifts.CanSendGiftToUser("12"));

  Web().Serve("/Gift/SendGifts/", R"({"ResultCode":0})");
  std::optional<bool> isSent;
  gifts.Send({.receivingUserSocialIds = {"11"}}, {this, [&](const auto& told) { isSent = told.Ok; }});
  stage.RunUntil([&] { return isSent.has_value(); });
  EXPECT_FALSE(*isSent) << "who has got one isn't known, nor that somebody had one today";
}

TEST_F(SlotsPlatform, AGiftOfFreeSpinsCostsNothingAndCountsOnce) {
  Enter();
  const int64_t gift = stage.Get<slots::Gifts>().Active().FreeSpinsGifts.at(0).ActiveGiftId;
  const slots::SpinSlot given{
      .spinType = slots::SpinSlot::Given, .lines = 20, .id = 2, .amount = 5, .activeGiftId = gift};
  EXPECT_FALSE(Ask(given)) << "it was not taken to this machine";
  ASSERT_TRUE(Ask(slots::CollectFreeSpinsGift{gift, 2}));
  EXPECT_FALSE(Ask(slots::CollectFreeSpinsGift{gift, 464}));
  EXPECT_TRUE(Ask(slots::GetSlotMachineInfo{.id = 2}).Data.PlayDummySpin);
  const int64_t before = Me().Chips;
  EXPECT_EQ(Ask(given).Data.FreeSpinsWon, 5);
  EXPECT_EQ(Me().Chips, before);
  EXPECT_FALSE(Ask(given));
  const auto machine = Ask(slots::GetSlotMachineInfo{.id = 2}).Data;
  EXPECT_FALSE(machine.PlayDummySpin);
  EXPECT_EQ(machine.FreeSpinsRemaining, 5);
}

TEST_F(SlotsPlatform, FreeSpinsLieWhereALostCallHasTakenThem) {
  Enter();
  auto& gifts = stage.Get<slots::Gifts>();
  const int64_t gift = gifts.Active().FreeSpinsGifts.at(0).ActiveGiftId;
  const auto take = [&](int32_t machine) {
    std::optional<engine::Result<int32_t>> taken;
    gifts.CollectFreeSpins(gift, machine, {this, [&](const auto& told) { taken = told; }});
    stage.RunUntil([&] { return taken.has_value(); }, 60_s);
    return *taken;
  };
  Web().Cut("/Gift/CollectFreeSpinsGift/", 0, 9);
  EXPECT_FALSE(take(2)) << "the answers are lost";
  Web().ClearSwitches();
  EXPECT_EQ(take(464).Data, 2) << "the player wants another machine now";
  EXPECT_TRUE(Ask(slots::GetSlotMachineInfo{.id = 2}).Data.PlayDummySpin);
}

TEST_F(SlotsPlatform, ANewcomersSpinsAreBookedTogetherAndOnce) {
  auto& tutorials = stage.Get<liveops::TutorialService>();
  const auto begin = [&] {
    liveops::tutorial::StartRequest request;
    request.set_player_id(Me().IdText());
    request.set_game_id("slots");
    std::optional<liveops::tutorial::Tutorial> told;
    tutorials.Start(request, {this, [&](const auto& answer) { told = answer.Data.tutorial(); }});
    stage.RunUntil([&] { return told.has_value(); });
    return *told;
  };
  const int64_t before = Me().Chips;
  double won = 0;
  const auto spins = begin();
  ASSERT_EQ(spins.steps_size(), 3);
  for (const auto& step : spins.steps()) {
    quillongames::api::game::slots::SpinnedEvent spin;
    ASSERT_TRUE(step.UnpackTo(&spin));
    std::string text = spin.meta();
    for (const std::string open : {"%CURRENT_BALANCE%", "%CURRENT_XP%"}) {
      ASSERT_THAT(text, HasSubstr(open));
      text.replace(text.find(open), open.size(), "7");
    }
    slots::SpinSlot::Answer answer;
    ASSERT_TRUE(core::FromJson(text, answer));
    EXPECT_EQ(answer.CurrentBalance, 7);
    EXPECT_EQ(answer.ResultMatrix.size(), 15u);
    EXPECT_FALSE(answer.LineWins.empty());
    EXPECT_GT(answer.TotalWinAmount, 0);
    won += double(answer.TotalWinAmount);
  }
  EXPECT_EQ(Me().Chips, before) << "who leaves now has staked nothing";

  for (int time = 0; time < 2; ++time) {
    liveops::tutorial::FinishRequest request;
    request.set_player_id(Me().IdText());
    request.set_game_id("slots");
    tutorials.Finish(request);
    stage.Run(1_s);
    EXPECT_EQ(double(Me().Chips - before), won - 3 * 100);
  }
  EXPECT_EQ(begin().steps_size(), 0);
}

TEST_F(SlotsPlatform, AMachinesOwnTextGoesFirst) {
  auto& texts = stage.Get<slots::LocaleTexts>();
  texts.Take({{{{"A", -1, "common"}, {"A", 34, "own {0}"}, {"A", 34, "late"}, {"SLOTS_SPIN", -1, "¡Dale!"}}}});
  EXPECT_EQ(texts.Find(34, "A", {3}), "own 3");
  EXPECT_EQ(texts.Find(13, "A", {}), "common");
  EXPECT_EQ(texts.Find(13, "SLOTS_SPIN", {}), "¡Dale!");
  EXPECT_EQ(texts.Find(13, "CLOSE", {}), shell::MobileLocalization::Get("CLOSE"));
  texts.Take({});
  EXPECT_EQ(texts.Find(13, "A", {}), "common") << "an answer without texts changes none";

  Enter();
  const std::string key = "MachineName_FreeSpins_Left_Title";
  EXPECT_EQ(texts.Find(13, key, {}), "¡Tiradas gratis!");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Get<shell::MobileLocalization>().SetLanguage("fr");
  stage.Run(3_s);
  EXPECT_EQ(texts.Find(13, "MachineName_FreeSpins_Final_FreeSpinsCount", {}), "tours gratuits");
  EXPECT_EQ(Ask(slots::GetLocaleTexts{}).Data.Strings->front().Text, "Tours gratuits !") << "the platform knows, too";
}
