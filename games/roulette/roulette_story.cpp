// Rounds of roulette on the real screen, among the portal's residents.
#include <gmock/gmock.h>

#include <QtGui/QMouseEvent>
#include <cmath>

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "engine/key_fence.h"
#include "localportal/tracking/tracking.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "quillongames/events/veltrajuegos/game/events.pb.h"
#include "roulette/board.h"
#include "roulette/roulette_table_controller.h"
#include "stage/peer.h"
#include "tables/frame/game_on_stage.h"
#include "telemetry/start.h"

using namespace stage::literals;

namespace {

using rules::roulette::SpotOn;

class AtRoulette : public tables::GameOnStage<roulette::RouletteTableController> {
 protected:
  void SitDown(bool isWatching = false, int64_t chips = 0) {
    SignIn("es", 7, chips);
    Enter(AnyTable(), "RouletteTableScene", isWatching);
  }
  std::string AnyTable() { return Tables().Search("roulette", {}).front()->Id(); }
  void Bet(std::vector<int> numbers) {
    stage.Click("SPOT_" + std::to_string(SpotOn(std::move(numbers))));
    stage.Run(0.3_s);
  }
  bool Is(roulette::State::Stage state) {
    return stage.RunUntil([&] { return Now().Is == state; });
  }
  void HasResult() {
    stage.RunUntil([&] { return m_table->property("hasResult").toBool(); });
  }
  static std::string TooLate() { return shell::MobileLocalization::Get("VAV_NOT_ALL_BETS_PROCESSED"); }
  int64_t Staked() { return roulette::SumOf(Now().StakesOf(m_table->Me())); }
};

TEST_F(AtRoulette, ChipsAreLaidAndTakenBack) {
  SitDown();
  ASSERT_TRUE(Now().MayPlay()) << "a newcomer among residents need not wait";
  stage.Shot("place your bets");
  Bet({17});
  Bet({17, 20});
  stage.Click("CHIP_100");
  Bet({13, 14, 15});
  Bet({25, 26, 28, 29});
  EXPECT_EQ(Staked(), 210);
  stage.Click("BTN_Undo");
  stage.Run(0.3_s);
  EXPECT_EQ(Staked(), 110);
  stage.Click("BTN_Erase");
  Bet({17});
  EXPECT_EQ(Staked(), 105);
  stage.Click("CHIP_25");
  stage.Click("BTN_Track");
  stage.Run(1_s);
  stage.Shot("racetrack");
  Is(roulette::State::Stage::Wheeling);
  EXPECT_EQ(Staked(), 105);
  stage.Run(0.8_s);
  stage.Shot("no more bets");
  stage.Run(3_s);
  stage.Shot("wheel");
  HasResult();
  stage.Run(2.5_s);
  stage.Shot("winners");
  const auto* wheel = stage.Find("WHEEL");
  const double lies = std::fmod(wheel->property("ball").toDouble() - wheel->property("turn").toDouble() + 3600, 360);
  EXPECT_NEAR(lies, rules::roulette::PocketOf(Now().Number) * 360.0 / 37, 0.1) << "the ball lies in another pocket";
  Is(roulette::State::Stage::Betting);
  stage.Run(2.5_s);
  const auto told = [this](const char* figure) { return m_table->property(figure).toLongLong(); };
  EXPECT_EQ(told("lastBet"), 105);
  EXPECT_EQ(told("sessionWin"), told("lastWin") - 105) << "a loss counts, too";
  stage.Click("BTN_Repeat");
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 105);
  stage.Shot("repeated");
  stage.Run(1_s);
  EXPECT_TRUE(m_table->property("canRepeat").toBool());
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = 104});
  EXPECT_FALSE(m_table->property("canRepeat").toBool()) << "the button would do nothing";
}

TEST_F(AtRoulette, ANewcomerSitsDownFromTheLobbyAndGoesBack) {
  telemetry::Start();
  SignIn();
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_ROULETTE, "roulette");
  stage.Shot("lobby");
  stage.Click("BTN_Autoplay");
  Arrive("RouletteTableScene");
  stage.Run(1_s);
  EXPECT_GE(Now().Players.size(), 3u);
  ASSERT_TRUE(Now().MayPlay());
  Bet({17});
  stage.Click("BTN_Home");  // chips lie on the table: it asks
  stage.Run(0.5_s);
  ASSERT_TRUE(stage.IsOpen("QuestionScene"));
  stage.Shot("question");
  stage.Click("BTN_Decline");
  stage.Run(0.5_s);
  stage.Click("BTN_Clear");
  stage.Run(0.5_s);
  stage.Click("BTN_Home");
  stage.RunUntil([&] { return stage.IsOpen(core::SceneUtils::LobbiesScene) && !stage.IsOpen("RouletteTableScene"); });

  using namespace quillongames::events::veltrajuegos::game;
  EXPECT_THAT(tables::MatchesTold(stage), testing::IsEmpty()) << "a chip is no match";
  EXPECT_EQ(localportal::Tracked<ClientConnectedEvent>(stage.Portal()).size(), 2u) << "the lobby and the table";
  EXPECT_EQ(localportal::Tracked<ClientDisconnectedEvent>(stage.Portal()).size(), 1u);
}

TEST_F(AtRoulette, TheWheelTurnsUnderTheQuestionWhetherToLeave) {
  SitDown();
  Bet({17});
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  const auto says = [&](const char* text) { return stage.Shows(shell::MobileLocalization::Get(text)); };
  EXPECT_TRUE(says("ROUL_EXIT_FREE"));
  Is(roulette::State::Stage::Wheeling);
  stage.Run(1_s);
  stage.Shot("and now it costs");
  EXPECT_FALSE(says("ROUL_EXIT_FREE"));
  EXPECT_TRUE(says("EXIT_PAY"));
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen("RouletteTableScene"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Portal().Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 9);
  Table().CutLineOf(m_table->Me());
  stage.Run(2_s);
  stage.Click("BTN_Home");
  stage.Run(0.6_s);
  EXPECT_TRUE(says("EXIT_LOST_BETS"));
}

TEST_F(AtRoulette, ARefusedBetComesBack) {
  SitDown();
  stage.Portal().Switches().Fail(rpc::Roulette::Bet::Path, engine::Status::FailedPrecondition, 1);
  Bet({17});
  stage.Run(0.5_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 0);
  stage.Portal().Switches().Clear();
  stage.Portal().Switches().LoseAnswer(rpc::Roulette::Bet::Path);
  Bet({17});
  stage.Run(3_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 5) << "its answer got lost, and it counts once";
}

TEST_F(AtRoulette, AChipThatArrivesInTheNextRoundComesBack) {
  SitDown();
  const int64_t before = stage.Get<profile::UserSessionData>().Chips;
  stage.Portal().Switches().Delay(rpc::Roulette::Bet::Path, m_table->property("secondsLeft").toDouble() + 20);
  Bet({17});
  Is(roulette::State::Stage::Wheeling);
  Is(roulette::State::Stage::Betting);
  EXPECT_TRUE(stage.RunUntil([&] { return m_table->Mine().empty(); }, 10_s));
  EXPECT_TRUE(Now().MayPlay());
  stage.Run(0.5_s);
  stage.Shot("too late");
  EXPECT_TRUE(stage.Shows(TooLate()));
  EXPECT_EQ(Staked(), 0);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, before);
}

TEST_F(AtRoulette, AChipThatIsTakenBackTooLateStays) {
  SitDown();
  Bet({17});
  stage.Portal().Switches().Delay(rpc::Roulette::Delete::Path, m_table->property("secondsLeft").toDouble());
  stage.Click("BTN_Erase");
  Bet({17});
  EXPECT_TRUE(m_table->Mine().empty());
  Is(roulette::State::Stage::Wheeling);
  stage.Run(2_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 5);
  EXPECT_FALSE(stage.Shows(TooLate()));
}

TEST_F(AtRoulette, ChipsThatTheAccountLacksGoFromTheBar) {
  SitDown();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto me = *accounts.WithId(m_table->Me());
  accounts.Pay(me.Id, 3 - me.Chips);  // spent on another device
  Bet({17});
  stage.Run(2_s);
  EXPECT_TRUE(m_table->Mine().empty());
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 3);
  EXPECT_FALSE(stage.Shows(TooLate()));
}

TEST_F(AtRoulette, ABalanceThatIsReadBetweenTwoBetsIsMended) {
  SitDown();
  stage.Portal().Switches().Delay(rpc::Roulette::Bet::Path, 2);
  Bet({17});
  Bet({20});
  stage.Get<portal::Purse>().Read();
  stage.Run(6_s);
  EXPECT_EQ(Staked(), 10);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips,
            stage.Portal().Get<localportal::Accounts>().WithId(m_table->Me())->Chips);
}

TEST_F(AtRoulette, ARefusedBetThatWasClearedComesBackOnce) {
  SitDown();
  const auto& chips = stage.Get<profile::UserSessionData>().Chips;
  const int64_t before = chips;
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Roulette::Bet::Path, engine::Status::FailedPrecondition, 1);
  switches.Delay(rpc::Roulette::Bet::Path, 1);
  Bet({17});
  stage.Click("BTN_Clear");
  stage.Run(2_s);
  switches.Clear();
  EXPECT_EQ(chips, before);
  Bet({20});
  EXPECT_EQ(Staked(), 5);
  Is(roulette::State::Stage::Wheeling);
  HasResult();
  Is(roulette::State::Stage::Betting);
  stage.Run(0.2_s);
  stage.Shot("the number goes with the wheel");
  stage.Run(1_s);
  EXPECT_EQ(roulette::SumOf(m_table->Mine()), 0) << "the last round's chips still lie there";

  // Once there is nothing to repeat, the switch says so.
  stage.Click("BTN_Auto");
  Is(roulette::State::Stage::Wheeling);
  Is(roulette::State::Stage::Betting);
  stage.Run(0.5_s);
  stage.Shot("nothing to repeat");
  EXPECT_FALSE(m_table->property("isAuto").toBool());
}

TEST_F(AtRoulette, TheBoardGrowsUnderAHeldFinger) {
  SitDown();
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  QPointF at = stage.Find("SPOT_29")->mapToScene({-3, 0});
  const auto touch = [&](QEvent::Type type, Qt::MouseButtons buttons) {
    QMouseEvent event(type, at, at, Qt::LeftButton, buttons, Qt::NoModifier);
    QCoreApplication::sendEvent(&stage.Scenes().Window(), &event);
  };
  stage.Shot("german");
  touch(QEvent::MouseMove, Qt::NoButton);
  at.rx() += 3;
  touch(QEvent::MouseMove, Qt::NoButton);
  stage.Run(0.1_s);
  EXPECT_FALSE(m_table->property("lit").toList().isEmpty());
  stage.Shot("hover");
  touch(QEvent::MouseButtonPress, Qt::LeftButton);
  stage.Run(1.2_s);
  stage.Shot("held");
  touch(QEvent::MouseButtonRelease, Qt::NoButton);
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 5);
  stage.Click("BTN_Limits");
  stage.Run(0.5_s);
  stage.Shot("limits");
  stage.Click("BTN_CloseLimits");
  stage.Run(0.5_s);
  stage.Click("BTN_Track");
  stage.Click("BTN_Auto");
  Is(roulette::State::Stage::Wheeling);
  Table().CutLineOf(m_table->Me());
  stage.Run(0.5_s);
  stage.Shot("lost line");
  stage.Run(4_s);
  stage.Shot("back");
  Is(roulette::State::Stage::Betting);
  stage.Run(1_s);
  EXPECT_EQ(Staked(), 5) << "by itself";
  stage.Shot("again");
}

TEST_F(AtRoulette, TwoQuickTouchesOfTheRacetrackAreOneAlsoOnASlowLine) {
  SitDown();
  stage.Click("BTN_Track");
  stage.Run(0.3_s);
  stage.Portal().Switches().Delay(rpc::Roulette::Bet::Path, 1.5);
  const auto touch = [this] { m_table->drop(roulette::OnTrack(17).Middle().X, roulette::OnTrack(17).Middle().Y); };
  touch();
  stage.Run(1.2_s);
  touch();
  stage.Run(4_s);
  EXPECT_EQ(Staked(), 25);
}

TEST_F(AtRoulette, LimitsAndAnEmptyPurseAreTold) {
  SitDown(false, 7'000'000);
  stage.Click("CHIP_100000");
  for (int i = 0; i < 3; ++i) Bet({17});
  EXPECT_TRUE(stage.Shows("No caben más fichas en esa casilla"));
  stage.Shot("limit of a place");
  EXPECT_EQ(Staked(), 200'000);
  stage.Run(4_s);
  // The neighbours of 17 but not itself
  stage.Click("BTN_Track");
  stage.Run(0.3_s);
  m_table->drop(roulette::OnTrack(17).Middle().X, roulette::OnTrack(17).Middle().Y);
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 600'000);
  stage.Run(4_s);
  for (int number : {1, 3, 5, 7, 9, 11, 13, 15, 19, 21, 23, 27, 29, 31, 33, 35, 36, 30, 28, 26, 24, 22, 12})
    for (int i = 0; i < 2; ++i) m_table->drop(roulette::PlaceOf(number).X, roulette::PlaceOf(number).Y);
  stage.Run(1_s);
  EXPECT_EQ(Staked(), 5'000'000);
  EXPECT_TRUE(stage.Shows("Has llegado al límite de esta ronda"));
  stage.Shot("limit of a round");
}

TEST_F(AtRoulette, WhoHasTooFewChipsIsShownTheShop) {
  SitDown();
  stage.Click("CHIP_25000");
  stage.Shot("dear chips are dim");
  Bet({17});
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  EXPECT_EQ(Staked(), 0);
  stage.Shot("too few chips");
}

TEST_F(AtRoulette, ATouchedFaceOffersWhatCanBeDone) {
  SitDown();
  const auto seats = Now().Seats();
  ASSERT_GT(seats.size(), 1u);
  stage.Click("SEAT_" + std::to_string(seats[1].Position));
  stage.Run(0.5_s);
  stage.Shot("menu");
  EXPECT_TRUE(stage.Find("BTN_AddFriend"));
  EXPECT_FALSE(stage.Find("BTN_AddBlackList"));
  stage.Click("BTN_Like");
  stage.Run(1_s);
  EXPECT_FALSE(stage.Find("BTN_Like"));
  for (const auto& [name, width] : {std::pair{"narrow", 1440}, {"wide", 2340}}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.5_s);
    stage.Shot(name);
  }
}

// Rows change places, and people come: one of them may be below a mouse that lies still.
TEST_F(AtRoulette, OnlyAMouseThatMovesOnARowShowsItsChipsAlone) {
  SitDown();
  const auto seats = Now().Seats();
  const std::string row = "SEAT_" + std::to_string(seats[1].Position);
  const auto shown = [&] { return m_table->property("restedOn").toString().toStdString(); };
  stage.RestOn(row);
  EXPECT_EQ(shown(), "");
  const QPointF at = stage.Find(row)->mapToScene({60, 40});
  QMouseEvent moves(QEvent::MouseMove, at, at, Qt::NoButton, Qt::NoButton, Qt::NoModifier);
  QCoreApplication::sendEvent(&stage.Scenes().Window(), &moves);
  stage.Run(0.1_s);
  EXPECT_EQ(shown(), seats[1].Player);
  stage.RestOn("BTN_Clear");
  EXPECT_EQ(shown(), "");
}

TEST_F(AtRoulette, WhoJoinsOthersWaitsForTheNextRound) {
  SignIn();
  const std::string table = AnyTable();
  stage::Peer somebody(stage.Portal().Address(), "friend-0123456789abcdef0123456789abcdef", [] {});
  stage.RunUntil([&] { return !somebody.Id().empty(); });
  tables::group::WatchRequest watch;
  watch.set_group_id(table);
  watch.set_player_id(somebody.Id());
  somebody.Watch<rpc::Grouping::Watch>(
      watch, [](const auto&) {}, [](auto) {});
  tables::group::JoinRequest join;
  join.set_group_id(table);
  join.set_player_id(somebody.Id());
  somebody.Call<rpc::Grouping::Join>(join);
  stage.Run(8_s);
  Enter(table, "RouletteTableScene");
  EXPECT_TRUE(Now().LooksOn());
  stage.Shot("wait");
  Bet({17});
  EXPECT_EQ(Staked(), 0);
  HasResult();
  Is(roulette::State::Stage::Betting);
  stage.Run(2.5_s);
  Bet({17});
  EXPECT_EQ(Staked(), 5);
}

// The lid was closed: what has happened since comes at once.
TEST_F(AtRoulette, AMissedRoundTellsItsNumberAndWhatItHasWon) {
  SitDown();
  const auto& spots = rules::roulette::Spots();
  for (int spot = 0; spot < int(spots.size()); ++spot)
    if (spots[size_t(spot)].Numbers.size() == 18) stage.Click("SPOT_" + std::to_string(spot));  // half of all
  stage.Run(0.5_s);
  auto& service = stage.Get<tables::GroupService>();
  const auto hear = service.Heard;
  std::vector<tables::Any> missed;
  service.Heard = [&](const tables::Any& event) { missed.push_back(event); };
  ASSERT_TRUE(stage.RunUntil([&] { return !missed.empty() && missed.back().Is<roulette::MatchCreatedEvent>(); }));
  service.Heard = hear;
  for (const auto& event : missed) hear(event);
  stage.Run(0.8_s);
  stage.Shot("what was missed");
  const auto last = m_table->property("last").toList();
  ASSERT_EQ(last.size(), 1);
  EXPECT_GE(last[0].toInt(), 0);
  const int64_t won = m_table->property("lastWin").toLongLong();
  EXPECT_TRUE(stage.Shows(won > 0 ? shell::MobileLocalization::Get("ROUL_MISSED_WIN", last[0].toInt(), won)
                                  : shell::MobileLocalization::Get("ROUL_MISSED_LOSS", last[0].toInt())));
}

// What the lost line would have told nobody knows, and the bets that are repeated wait for the next round.
TEST_F(AtRoulette, AnOutageCostsNoRepetition) {
  SitDown();
  Bet({17});
  stage.Click("BTN_Auto");
  const std::string match = Table().Played().Dealt().MatchId;
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 1000);
  Table().CutLineOf(m_table->Me());
  stage.RunUntil([&] { return Table().Played().Dealt().MatchId != match; });
  stage.Run(1_s);
  switches.Clear();
  EXPECT_TRUE(
      stage.RunUntil([&] { return bool(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY"))); }, 15_s));
  Is(roulette::State::Stage::Wheeling);
  Is(roulette::State::Stage::Betting);
  stage.Run(1_s);
  EXPECT_EQ(Staked(), 5);
}

TEST_F(AtRoulette, ARoundThatWasSeenToItsEndCountsThoughTheLineBreaksAfterIt) {
  SitDown();
  Bet({17});
  stage.RunUntil([&] { return Now().IsPaid.Is; });
  const std::string match = Table().Played().Dealt().MatchId;
  auto& switches = stage.Portal().Switches();
  switches.Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 1000);
  Table().CutLineOf(m_table->Me());
  stage.RunUntil([&] { return Table().Played().Dealt().MatchId != match; });
  switches.Clear();
  EXPECT_TRUE(stage.RunUntil([&] { return m_table->IsInStep(); }, 15_s));
  EXPECT_EQ(m_table->property("lastBet"), 5);
}

// Beside the small games the board can be touched, while automatic play waits for them.
TEST_F(AtRoulette, WhatIsRepeatedByHandIsNotRepeatedByItself) {
  SitDown();
  Bet({17});
  stage.Click("BTN_Auto");
  Is(roulette::State::Stage::Wheeling);
  const auto opening = stage.Scenes().Load("ProbeScene");
  stage.RunUntil([&] { return opening.IsDone(); });
  engine::KeyFence small(opening.Loaded());
  small.Close(true);
  Is(roulette::State::Stage::Betting);
  stage.Run(2_s);
  stage.Click("BTN_Repeat");
  stage.Run(0.5_s);
  small.Close(false);
  stage.Run(0.5_s);
  EXPECT_EQ(Staked(), 5);
}

// Some portals name a match only in the table's record.
TEST_F(AtRoulette, AMatchThatIsNamedLaterHasNotEndedAway) {
  SitDown();
  roulette::MatchCreatedEvent unnamed;
  unnamed.set_betting_window_time(20);
  tables::Any event;
  event.PackFrom(unnamed);
  stage.Get<tables::GroupService>().Heard(event);
  Bet({17});
  ASSERT_EQ(Staked(), 5);
  stage.Get<core::UiBus>().Send(core::OnWebAutoRefresh());
  stage.Run(1_s);
  EXPECT_EQ(Staked(), 5);
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY")));
}

TEST_F(AtRoulette, RoundsGoOnForWhoWatches) {
  SitDown(true);
  stage.Run(6_s);
  stage.Shot("watching");
  EXPECT_FALSE(stage.Find("BTN_Undo"));
  HasResult();
}

}  // namespace

STORY(RouletteTutorial, TellsTheRules) { tables::ReadTutorial(stage, "RouletteTutorialScene"); }
