// Matches of jogo do bicho on the real screen, among the portal's residents.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/navigation.h"
#include "core/scene_utils.h"
#include "diagnostics/tools/game_console.h"
#include "engine/sound.h"
#include "jogodobicho/bicho_controller.h"
#include "localportal/accounts/accounts.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "portal/lobby/neighbours.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "stage/sign_in.h"
#include "tables/frame/game_on_stage.h"
#include "tables/lobby/entrance.h"
#include "tables/service/group_service.h"
#include "telemetry/start.h"

using namespace stage::literals;

namespace {

class AtBicho : public stage::Story {
 protected:
  void SitDown() {
    stage::SignIn(stage);
    auto& portal = stage.Portal();
    portal.Get<localportal::Residents>().Wake();
    portal.Get<localportal::Tables>().Seeds = rules::Chance(9);
    portal.Get<localportal::Tables>().Whims = rules::Chance(9);
    stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO);
    stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
    stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene); });
    stage.Run(1_s);
    stage.Shot("lobby");
    stage.Click("BTN_Play");
    stage.RunUntil([&] { return stage.IsOpen("BichoScene"); }, 10_s);
    m_table = stage.Scenes().FindComponent<jogodobicho::BichoController>();
    stage.Run(3_s);
  }
  // Between two matches, with a bet that the next one repeats.
  void RepeatAfterAMatch() {
    SitDown();
    Touch("TGL_Auto");
    Touch("ANIMAL_7");
    for (const bool isAtDrum : {true, false})
      stage.RunUntil([&] { return m_table->property("isAtDrum").toBool() == isAtDrum; });
    stage.Run(2_s);
  }
  const jogodobicho::State& Now() const { return m_table->Now(); }
  void CutLine() {
    const auto& table = stage.Get<tables::GroupService>().currentGroupId;
    stage.Portal().Get<localportal::Tables>().Find(table)->CutLineOf(m_table->Me());
  }
  void Touch(const std::string& control) {
    stage.Click(control);
    stage.Run(0.3_s);
  }

  jogodobicho::BichoController* m_table = nullptr;
};

TEST_F(AtBicho, AMatchIsBetOnAndDrawn) {
  SitDown();
  ASSERT_TRUE(Now().MayPlay());
  for (const auto& [player, chips] : Now().Cash)
    if (player != m_table->Me())
      EXPECT_EQ(chips, stage.Portal().Get<localportal::Accounts>().WithId(player)->Chips) << "of player " << player;
  stage.Shot("animals");
  Touch("ANIMAL_3");
  EXPECT_EQ(Now().Bets.size(), 1u);
  Touch("BTN_More");
  Touch("BTN_Mode");
  stage.Shot("menu");
  Touch("MODE_2");
  Touch("ANIMAL_11");
  Touch("ANIMAL_16");
  stage.Shot("one more");
  EXPECT_EQ(Now().Bets.size(), 1u);
  Touch("ANIMAL_25");
  EXPECT_EQ(Now().Bets.size(), 2u);
  Touch("BTN_Mode");
  Touch("BTN_Numbers");
  stage.Run(0.3_s);
  Touch("MODE_5");
  Touch("DIGIT_4");
  stage.Shot("digits");
  Touch("DIGIT_2");
  EXPECT_EQ(Now().Bets.size(), 3u);
  for (int animal : {1, 5, 9, 13, 17, 21, 24}) {
    Touch("BTN_Mode");
    if (stage.Find("BTN_Numbers") && !stage.Find("MODE_0")) {
      Touch("BTN_Numbers");
      stage.Run(0.3_s);
    }
    if (animal == 1) Touch("MODE_0");
    if (animal != 1) Touch("BTN_CloseMenu");
    Touch("ANIMAL_" + std::to_string(animal));
  }
  stage.Run(0.5_s);
  stage.Shot("bets");
  stage.RunUntil([&] { return !Now().IsBetting; });
  stage.Run(6_s);
  stage.Shot("first draw");
  stage.RunUntil([&] { return rules::jogodobicho::MissingIn(Now().Draws) == 0; });
  stage.Run(0.9_s);
  stage.Shot("last draw");
  stage.Run(2_s);
  stage.Shot("prize");
  EXPECT_THAT(stage.Get<engine::Sound>().Playing(), testing::Contains("qrc:/sounds/bicho-music.wav"));
  EXPECT_THAT(stage.Get<engine::Sound>().Played(), testing::Contains("qrc:/sounds/bicho-coconut.wav").Times(5));
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(4_s);
  stage.Shot("next");
}

TEST_F(AtBicho, ADoubleTouchBetsOnce) {
  SitDown();
  const auto chips = [&] { return stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips; };
  stage.DoubleClick("ANIMAL_3");
  stage.Run(0.5_s);
  EXPECT_EQ(Now().Bets.size(), 1u);
  EXPECT_EQ(chips(), 9'990);
  Touch("ANIMAL_3");
  EXPECT_EQ(Now().Bets.size(), 2u) << "later it is meant";
  Touch("BTN_Mode");
  Touch("BTN_Numbers");
  stage.Run(0.3_s);
  Touch("MODE_5");
  stage.DoubleClick("DIGIT_7");
  stage.Run(0.5_s);
  ASSERT_EQ(Now().Bets.size(), 3u);
  EXPECT_TRUE(std::ranges::any_of(Now().Bets, [](const auto& bet) { return bet.second.Is.Number == 77; }));
  EXPECT_EQ(chips(), 9'970);
}

TEST_F(AtBicho, TestersBetAtRandom) {
  SitDown();
  auto& console = stage.Get<diagnostics::GameConsole>();
  stage.Click("BTN_Mode");
  stage.Run(0.3_s);
  Touch("MODE_2");
  Touch("ANIMAL_11");
  for (const char* command : {"bicho one", "bicho four", "bicho dozen"}) {
    console.CheckCommand(command);
    stage.Run(0.5_s);
  }
  std::multiset<size_t> animals;
  int64_t staked = 0;
  for (const auto& [_, bet] : Now().Bets) {
    animals.insert(bet.Is.Animals.size());
    staked += bet.Stake;
    EXPECT_THAT(Now().Stakes(), testing::Contains(bet.Stake));
  }
  EXPECT_THAT(animals, testing::ElementsAre(0, 1, 4));
  EXPECT_EQ(m_table->property("missing"), 2) << "the bet being filled waits";
  EXPECT_EQ(stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips, 10'000 - staked);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 10'000 - staked);
  console.CheckCommand("bicho");
  stage.RunUntil([&] { return !Now().IsBetting; });
  stage.Run(0.5_s);
  console.CheckCommand("bicho one");
  stage.Run(0.5_s);
  EXPECT_EQ(Now().Bets.size(), 3u) << "too late";
}

TEST_F(AtBicho, BetsAreRepeatedUntilTheLineComesBack) {
  SitDown();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Click("ANIMAL_7", 2.2_s);
  stage.Run(0.3_s);
  stage.Shot("held");
  EXPECT_TRUE(stage.Shows("25 – 26 – 27 – 28"));
  EXPECT_TRUE(Now().Bets.empty());
  stage.Press(Qt::Key_Escape);
  stage.Run(0.3_s);
  EXPECT_FALSE(stage.Shows("25 – 26 – 27 – 28")) << "the back key closes it";
  Touch("BTN_Paytable");
  stage.Shot("paytable");
  Touch("BTN_ClosePaytable");
  Touch("TGL_Auto");
  Touch("ANIMAL_7");
  stage.Shot("german");
  stage.RunUntil([&] { return !Now().IsBetting; });
  stage.Run(5_s);
  CutLine();
  stage.Run(0.3_s);
  stage.Shot("lost line");
  stage.Run(5_s);
  EXPECT_EQ(Now().Bets.size(), 1u) << "it still counts";
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(4_s);
  EXPECT_EQ(Now().Bets.size(), 1u) << "the same once more";
  stage.Shot("repeated");
}

TEST_F(AtBicho, WhoStopsRepeatingBetsNoMore) {
  RepeatAfterAMatch();
  Touch("TGL_Auto");
  Touch("ANIMAL_5");
  stage.Shot("between two matches");
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(4_s);
  ASSERT_EQ(Now().Bets.size(), 1u);
  EXPECT_THAT(Now().Bets.begin()->second.Is.Animals, testing::ElementsAre(5)) << "chosen by hand";
}

TEST_F(AtBicho, NothingIsBetUntilThePlayerSeesTheAnimals) {
  RepeatAfterAMatch();
  Touch("ANIMAL_5");
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::OutOfChipsPopupScene);
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(8_s);
  EXPECT_TRUE(Now().Bets.empty());
  stage.Press(Qt::Key_Escape);
  stage.Run(2_s);
  EXPECT_EQ(Now().Bets.size(), 2u) << "what was chosen, and what is repeated";
}

TEST_F(AtBicho, WhatCannotAllBePaidAgainIsToldOnce) {
  SitDown();
  Touch("TGL_Auto");
  for (const char* animal : {"ANIMAL_3", "ANIMAL_4", "ANIMAL_5"}) Touch(animal);
  ASSERT_EQ(Now().Bets.size(), 3u);
  stage.RunUntil([&] { return Now().IsCounted.Is; });
  stage.Run(2_s);
  stage.Get<profile::UserSessionData>().Chips = 15;  // enough for one of them
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(4_s);
  EXPECT_TRUE(Now().Bets.empty());
  ASSERT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene)) << "there is another one below";
}

TEST_F(AtBicho, NobodyLosesAPrizeByLeavingBeforeTheCount) {
  SitDown();
  stage.Portal().Switches().Delay(rpc::JogodobichoMatch::Bet::Path, 2);
  stage.Click("ANIMAL_3");
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  EXPECT_TRUE(Now().Bets.empty());
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("EXIT_PAY"))) << "the bet is on its way";
  stage.Click("BTN_Decline");
  stage.RunUntil([&] { return rules::jogodobicho::MissingIn(Now().Draws) == 0; });
  ASSERT_FALSE(Now().IsCounted.Is);
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  ASSERT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Click("BTN_Decline");
  stage.Portal().Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 9);
  CutLine();
  stage.Run(2_s);
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("EXIT_LOST_BETS")));
  stage.Shot("leaving without a line");
  stage.Click("BTN_Decline");
  stage.Portal().Switches().Clear();
  stage.RunUntil([&] { return Now().IsCounted.Is; });
  stage.Run(1_s);
  stage.Click("BTN_Home");
  stage.RunUntil([&] { return !stage.IsOpen("BichoScene"); }, 5_s);
}

TEST_F(AtBicho, WhoLosesTheirSeatBetweenTwoMatchesIsTold) {
  SitDown();
  Touch("ANIMAL_3");
  stage.RunUntil([&] { return Now().IsCounted.Is; });
  const auto& table = stage.Get<tables::GroupService>().currentGroupId;
  stage.Portal().Get<localportal::Tables>().Find(table)->Leave(m_table->Me());
  stage.Run(1_s);
  ASSERT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_SEAT_LOST")));
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("BichoScene"); }, 5_s));
}

TEST_F(AtBicho, StatisticsHearOfEachMatchOnce) {
  telemetry::Start();
  SitDown();
  const auto before = tables::MatchesTold(stage);
  for (const bool isBet : {false, true}) {
    stage.RunUntil([&] { return !Now().IsBetting; });
    stage.RunUntil([&] { return Now().IsBetting; });
    stage.Run(3_s);
    if (isBet) Touch("ANIMAL_3");
  }
  auto told = tables::MatchesTold(stage);
  told.erase(told.begin(), told.begin() + std::ptrdiff_t(before.size()));
  EXPECT_THAT(told, testing::ElementsAre("close", "open", "close", "open"));
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  stage.Click("BTN_Success");
  EXPECT_EQ(tables::MatchesTold(stage).back(), "close BTN_Home");
}

TEST_F(AtBicho, FriendsAreAskedToTheTable) {
  SitDown();
  stage.Click("BTN_InviteFriends");
  stage.Run(1_s);
  stage.Shot("friends");
  EXPECT_TRUE(stage.Find("FLD_Friend"));
}

TEST_F(AtBicho, OpenedWithoutATableItFindsOne) {
  stage::SignIn(stage);
  stage.Portal().Get<localportal::Residents>().Wake();
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO);
  stage.Get<core::INavigationService>().LoadScene("BichoScene");
  stage.RunUntil([&] { return stage.IsOpen("BichoScene"); });
  m_table = stage.Scenes().FindComponent<jogodobicho::BichoController>();
  stage.RunUntil([&] { return Now().MayPlay(); });
  stage.Run(1_s);
  Touch("ANIMAL_3");
  EXPECT_EQ(Now().Bets.size(), 1u);
  stage.Shot("found");
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  stage.Click("BTN_Success");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen("BichoScene"); });
}

// The lid was closed: what has happened since comes at once.
TEST_F(AtBicho, AMissedMatchTellsWhatItHasWon) {
  SitDown();
  for (const int animals : {1, 12}) {
    for (int animal = 1; animal <= animals; ++animal) Touch("ANIMAL_" + std::to_string(animal));
    auto& service = stage.Get<tables::GroupService>();
    const auto hear = service.Heard;
    std::vector<tables::Any> missed;
    service.Heard = [&](const tables::Any& event) { missed.push_back(event); };
    ASSERT_TRUE(stage.RunUntil([&] { return !missed.empty() && missed.back().Is<jogodobicho::MatchStartedEvent>(); }));
    service.Heard = hear;
    uint64_t won = 0;
    for (const auto& event : missed) {
      if (const auto results = net::ConvertFromAny<jogodobicho::BetsResultsEvent>(event))
        for (const auto& bet : results->results()) won += bet.amount();
      hear(event);
    }
    stage.Run(1.5_s);
    stage.Shot("missed-" + std::to_string(animals));
    EXPECT_TRUE(stage.Shows(won ? shell::MobileLocalization::Get("BICHO_MISSED_WIN", won)
                                : shell::MobileLocalization::Get("BICHO_MISSED_LOSS")));
    stage.Run(4_s);
  }
}

// A small game over the table, a gift, a purchase.
TEST_F(AtBicho, ChipsFromElsewhereStay) {
  SitDown();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(std::stoll(m_table->Me()), 500);
  stage.Get<portal::Purse>().Read();
  stage.Run(0.3_s);
  Touch("ANIMAL_3");
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, accounts.WithId(m_table->Me())->Chips);
}

TEST_F(AtBicho, WithoutAPortalItGoesBackToItsLobby) {
  stage::SignIn(stage);
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO);
  stage.Portal().Switches().Fail(rpc::Grouping::Presets::Path, engine::Status::PermissionDenied, 1);
  stage.Get<core::INavigationService>().LoadScene("BichoScene");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen("BichoScene"); });
}

TEST_F(AtBicho, WhoWatchesSeesTheDraws) {
  stage::SignIn(stage);
  auto& portal = stage.Portal();
  portal.Get<localportal::Residents>().Wake();
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO);
  const auto table = portal.Get<localportal::Tables>().Search("jogodobicho", {}).front()->Id();
  stage.Get<tables::Entrance>().Watch(table, {});
  stage.RunUntil([&] { return stage.IsOpen("BichoScene"); });
  m_table = stage.Scenes().FindComponent<jogodobicho::BichoController>();
  stage.Run(1_s);
  stage.Shot("animals");
  stage.RunUntil([&] { return rules::jogodobicho::MissingIn(Now().Draws) == 3; });
  stage.Run(1_s);
  EXPECT_TRUE(m_table->property("isAtDrum").toBool());
  stage.Shot("draws");
}

TEST_F(AtBicho, BetsOutlastTheApp) {
  SitDown();
  Touch("BTN_More");
  Touch("ANIMAL_3");
  const std::string table = stage.Get<tables::GroupService>().currentGroupId;
  stage.Restart();
  stage::SignIn(stage);
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_JOGO_DO_BICHO);
  stage.Get<tables::Entrance>().Join(table, tables::Entrance::AnySeat, {});
  stage.RunUntil([&] { return stage.IsOpen("BichoScene"); });
  m_table = stage.Scenes().FindComponent<jogodobicho::BichoController>();
  stage.RunUntil([&] { return !Now().Bets.empty(); });
  stage.Run(1_s);
  EXPECT_EQ(Now().Bets.begin()->second.Stake, 25);
  EXPECT_TRUE(stage.Shows("25"));
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 9'975) << "they were charged before";
  stage.Shot("back");
}

TEST_F(AtBicho, WhoMissesTheEndOfAMatchBetsInTheNext) {
  SitDown();
  Touch("ANIMAL_3");
  stage.RunUntil([&] { return !Now().IsBetting; });
  stage.Run(3_s);
  const std::string match = Now().Match;
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 1000);
  CutLine();
  stage.Run(35_s);
  switches.Clear();
  stage.RunUntil([&] { return Now().Match != match && Now().IsBetting; });
  stage.Run(1_s);
  stage.Shot("missed the end");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY")));
  stage.Run(3_s);
  EXPECT_TRUE(Now().Bets.empty()) << "nobody has asked for another one";
  Touch("ANIMAL_5");
  EXPECT_EQ(Now().Bets.size(), 1u);
  stage.Shot("the next match");
}

TEST_F(AtBicho, AJackpotIsToldWhenTheAnimalsComeBack) {
  SitDown();
  Touch("ANIMAL_3");
  stage.RunUntil([&] { return Now().PrizeInAll() > 0 || rules::jogodobicho::MissingIn(Now().Draws) == 0; });
  jogodobicho::JackpotWonEvent event;
  event.mutable_player()->set_id(m_table->Me());
  event.set_amount(1'250'000);
  tables::Any pushed;
  pushed.PackFrom(event);
  stage.Get<tables::GroupService>().Heard(pushed);
  struct : engine::Owner {
  } listener;
  int64_t credited = 0;
  stage.Get<core::UiBus>().On<portal::OnBalanceUpdated>(
      &listener, [&](const auto& told) { credited = std::max(credited, -told.Balance); });
  stage.RunUntil([&] { return m_table->property("wonJackpot").toLongLong() > 0; });
  stage.Run(1_s);
  stage.Shot("jackpot");
  EXPECT_EQ(credited, 1'250'000);
  stage.Press(Qt::Key_Escape);
  EXPECT_EQ(m_table->property("wonJackpot").toLongLong(), 0);

  // A balance that was read meanwhile holds it already.
  stage.RunUntil([&] { return Now().IsBetting; });
  stage.Run(3_s);
  Touch("ANIMAL_3");
  stage.RunUntil([&] { return Now().PrizeInAll() > 0 || rules::jogodobicho::MissingIn(Now().Draws) == 0; });
  credited = 0;
  stage.Get<tables::GroupService>().Heard(pushed);
  CutLine();
  stage.RunUntil([&] { return m_table->property("wonJackpot").toLongLong() > 0; });
  EXPECT_LT(credited, 1'250'000);
}

TEST_F(AtBicho, APrizeCountsOnceThoughTheBalanceIsReadBeforeItIsTold) {
  SitDown();
  for (int animal = 1; animal <= 12; ++animal) Touch("ANIMAL_" + std::to_string(animal));
  auto& service = stage.Get<tables::GroupService>();
  std::optional<tables::Any> board;
  const auto hear = service.Heard;
  service.Heard = [&](const tables::Any& event) {
    event.Is<jogodobicho::MatchLeaderBoardEvent>() ? void(board = event) : hear(event);
  };
  ASSERT_TRUE(stage.RunUntil([&] { return board.has_value(); }));
  ASSERT_GT(Now().PrizeInAll(), 0);
  stage.Get<portal::Purse>().Read();
  stage.Run(0.3_s);
  hear(*board);
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips,
            stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips);
}

TEST_F(AtBicho, ABetIsSentOnceThoughNothingTellsThatItWasTaken) {
  SitDown();
  auto& service = stage.Get<tables::GroupService>();
  service.Heard = [heard = service.Heard](const tables::Any& event) {
    if (!event.Is<jogodobicho::PlacedBetEvent>()) heard(event);
  };
  Touch("ANIMAL_3");
  CutLine();
  stage.Run(6_s);
  ASSERT_TRUE(Now().IsBetting);
  EXPECT_EQ(stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips, 9'990);
  stage.Shot("sent once");
}

TEST_F(AtBicho, ABetWhoseFateIsUnknownIsPlacedOnceAndInNoOtherMatch) {
  SitDown();
  auto& switches = stage.Portal().Switches();
  const auto chips = [&] { return stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips; };
  auto& service = stage.Get<tables::GroupService>();
  const auto hear = service.Heard;
  service.Heard = [hear](const tables::Any& event) {
    if (!event.Is<jogodobicho::PlacedBetEvent>()) hear(event);
  };
  switches.LoseAnswer(rpc::JogodobichoMatch::Bet::Path, 5);  // all that the call tries
  Touch("ANIMAL_3");
  stage.Run(4_s);
  EXPECT_EQ(chips(), 9'990) << "it was taken";
  EXPECT_EQ(m_table->property("bets").toList().size(), 1);
  service.Heard = hear;
  switches.Fail(rpc::JogodobichoMatch::Bet::Path, engine::Status::Unavailable, 5);
  Touch("ANIMAL_4");
  stage.Run(4_s);
  EXPECT_EQ(chips(), 9'980) << "it had not arrived";
  EXPECT_EQ(m_table->property("bets").toList().size(), 2);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 9'980);

  ASSERT_TRUE(Now().IsBetting);
  switches.Fail(rpc::JogodobichoMatch::Bet::Path, engine::Status::Unavailable, 1000);
  Touch("ANIMAL_5");
  const std::string match = Now().Match;
  stage.RunUntil([&] { return Now().Match != match; });
  switches.Clear();
  stage.Run(6_s);
  EXPECT_TRUE(Now().Bets.empty());
  EXPECT_TRUE(m_table->property("bets").toList().empty());
}

TEST_F(AtBicho, WhatIsRefusedIsToldAndCostsNothing) {
  SitDown();
  auto& switches = stage.Portal().Switches();
  switches.LoseAnswer(rpc::JogodobichoMatch::Bet::Path);
  Touch("ANIMAL_3");
  stage.Run(2_s);
  EXPECT_EQ(Now().Bets.size(), 1u) << "its answer got lost, and it counts once";
  switches.Fail(rpc::JogodobichoMatch::Bet::Path, engine::Status::PermissionDenied, 1);
  Touch("ANIMAL_4");
  stage.Run(0.5_s);
  ASSERT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Shot("refused");
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  stage.Get<profile::UserSessionData>().Chips = 30;
  for (const int stake : {25, 10, 25, 10}) {
    Touch("BTN_Less");
    EXPECT_EQ(m_table->property("stake").toInt(), stake) << "of those that can be paid";
  }
  const auto has = [&](int64_t chips) {
    stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = chips});
    stage.Run(0.1_s);
  };
  Touch("BTN_Less");
  has(10);
  Touch("BTN_Less");
  EXPECT_EQ(m_table->property("stake").toInt(), 10) << "a dearer one can come down";
  EXPECT_FALSE(stage.Find("BTN_Less")->isEnabled());
  EXPECT_FALSE(stage.Find("BTN_More")->isEnabled());
  stage.Shot("one stake");
  has(9);
  Touch("ANIMAL_5");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  stage.Shot("too few chips");
  EXPECT_EQ(Now().Bets.size(), 1u);
}

TEST_F(AtBicho, AMatchTakesFiftyBets) {
  SitDown();
  for (int i = 0; i < 51; ++i) stage.Click("ANIMAL_" + std::to_string(1 + i % 25), 0.05_s);
  stage.Run(0.5_s);
  EXPECT_EQ(Now().Bets.size(), 50u);
  EXPECT_TRUE(stage.Shows("No caben más apuestas en esta partida"));
  stage.Shot("no more");
}

TEST_F(AtBicho, FitsIntoEachWindow) {
  SitDown();
  Touch("ANIMAL_3");
  Touch("BTN_Mode");
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
}

}  // namespace

STORY(BichoTutorial, TellsTheRules) { tables::ReadTutorial(stage, "BichoTutorialScene"); }
