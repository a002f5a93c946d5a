// Whoever still has a seat somewhere keeps it until there is another.
#include "core/table_lobby.h"
#include "portal/events.h"
#include "portal/lobby/lobby_events.h"
#include "quillongames/api/game/group/group.rpc.h"
#include "rules/refusals.h"
#include "tables/lobby/entrance.h"
#include "tables/lobby/manage_scenes.h"
#include "tables/lobby/rooms_flow.h"
#include "tables/lobby/shared_data.h"
#include "tables/lobby/table_lobby_on_stage.h"

using namespace stage::literals;
using namespace tables;
using core::SceneUtils;
using engine::Status;

TEST_F(TableLobby, OffersTheSeatBackAfterARestart) {
  const auto table = SitDown();
  for (const bool wants : {true, false}) {
    ComeBack();
    if (wants) stage.Shot("return");
    EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("RECONNECT")));
    stage.Click(wants ? "BTN_Success" : "BTN_Decline");
    if (wants) {
      stage.RunUntil([&] { return IsAtTable(); }, 5_s);
      EXPECT_EQ(Table().id(), table);
    }
  }
  stage.Run(2_s);
  const auto seat = [&] {
    const auto* old = stage.Portal().Get<localportal::Tables>().Find(table);
    return old ? old->SeatOf(Me) : -1;
  };
  EXPECT_GE(seat(), 0) << "not now is not never";

  // Whoever only looks on elsewhere meanwhile finds it still theirs.
  stage.Get<Entrance>().Watch(stage.Portal().Get<localportal::Tables>().Search("rummy", {}).front()->Id(), {});
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s);
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), table);
  stage.Run(0.5_s);
  stage.Click("BTN_Decline");
  stage.Run(1_s);

  // Whoever sits down elsewhere gives it up, and knows that.
  for (const bool goes : {false, true}) {
    stage.Click("BTN_Play");
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 5_s);
    stage.Run(0.5_s);
    if (goes) stage.Shot("the old seat");
    stage.Click(goes ? "BTN_Success" : "BTN_Decline");
    stage.Run(1_s);
    if (!goes) EXPECT_GE(seat(), 0);
  }
  stage.RunUntil([&] { return IsAtTable(); }, 20_s);
  EXPECT_NE(Table().id(), table);
  const auto* old = stage.Portal().Get<localportal::Tables>().Find(table);
  EXPECT_TRUE(!old || old->SeatOf(Me) < 0 || std::ranges::any_of(old->Record().members(), &group::Member::ghost));
}

// The lobby takes a moment to open, in which somebody may take the last seat.
TEST_F(TableLobby, WhoLeavesATableThatStillWaitsPaysForNoMatch) {
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  struct : engine::Owner {
  } others;
  stage.Scenes().OnLoaded(&others, [&, id = Table().id()](const engine::Scene& scene) {
    auto* table = stage.Portal().Get<localportal::Tables>().Find(id);
    if (scene.Name() != SceneUtils::LobbiesScene || !table) return;
    table->Ready(Me);  // as a table's own screen says at once
    table->Invite(0);
  });
  const auto chips = [&] { return stage.Portal().Get<localportal::Accounts>().WithId(Me)->Chips; };
  const auto before = chips();
  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.Run(2_s);
  EXPECT_EQ(chips(), before);
}

// This device has slept since, and still remembers a running match.
TEST_F(TableLobby, NobodyHearsOfTheEndOfAMatchThatTheyHavePlayedElsewhere) {
  auto& table = *stage.Portal().Get<localportal::Tables>().Find(SitDown());
  stage.Get<Entrance>().NoteMatch(true);
  stage.Run(2_s);
  const auto file = stage.Device().DataFolder / "preferences.txt", asleep = stage.Device().DataFolder / "asleep.txt";
  std::filesystem::copy_file(file, asleep);
  stage.Get<Entrance>().Forget();  // as the other device does
  stage.Run(2_s);
  table.Close("over");
  stage.Restart();  // the last app has written its file
  std::filesystem::rename(asleep, file);
  ComeHome();
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY")));
}

TEST_F(TableLobby, ASeatThatGoesWhileItIsOfferedIsNotTriedAgain) {
  const auto table = ComeBackToASeat();
  stage.Portal().Get<localportal::Tables>().Find(table)->Leave(Me);  // on another device
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Shot("over");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("MATCH_ENDED")));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

// Nobody gives up a seat for one that they don't get.
TEST_F(TableLobby, TheOldSeatIsKeptUntilThereIsANewOne) {
  const auto table = ComeBackToASeat();
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  auto& portal = stage.Portal().Switches();
  const auto play = [&] {
    stage.Click("BTN_Play");
    stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 5_s);
    stage.Run(0.5_s);
  };
  portal.Fail(rpc::Grouping::Join::Path, Status::ResourceExhausted, 9, rules::refusals::TableIsFull);
  portal.Fail(rpc::Grouping::Create::Path, Status::Internal, 9);
  play();
  stage.Click("BTN_Success");
  stage.Run(10_s);
  stage.Shot("no new seat");
  if (stage.IsOpen("QuestionScene")) stage.Click("BTN_Close");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Leave>().empty());
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), table);

  // The question goes with the wish to sit down, whether it is seen by then or not.
  play();
  stage.Get<core::UiBus>().Send(portal::OnGameClosed{});
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  Open();
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 5_s);
  stage.Run(0.5_s);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  portal.Delay(rpc::Grouping::Locate::Path, 2);
  stage.Click("BTN_Play");
  stage.Run(1_s);
  stage.Get<core::UiBus>().Send(portal::OnGameClosed{});
  stage.Run(5_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), table);
}

// All others have left there meanwhile: that seat costs nobody their stake.
TEST_F(TableLobby, WhoHasWonAtTheOldSeatHearsOfItAndIsPaidBeforeTheySitDownElsewhere) {
  const std::string id = ComeBackToASeat();
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  auto& table = *stage.Portal().Get<localportal::Tables>().Find(id);
  const auto record = table.Record();
  for (const auto& member : record.members())
    if (member.player().id() != Me) table.Leave(member.player().id());
  ASSERT_TRUE(table.Record().concludable());
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  constexpr int64_t before = 10;  // only the prize can pay for another seat
  accounts.Pay(std::stoll(Me), before - accounts.WithId(Me)->Chips);
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = before});
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 5_s);
  stage.Run(0.5_s);
  stage.Shot("won there");
  EXPECT_TRUE(stage.Shows("You have won there"));
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("OLD_SEAT_QUESTION")));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 20_s));
  stage.Run(1_s);
  EXPECT_NE(Table().id(), id);
  EXPECT_GT(accounts.WithId(Me)->Chips, before);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, accounts.WithId(Me)->Chips);
}

// What the title asks about is not the same: a match, or a chair.
TEST_F(TableLobby, WhoSatAtATableIsAskedAtHomeWhetherTheyWantToReturn) {
  for (const bool hasBegun : {false, true}) {
    if (hasBegun) {
      SitDown();
    } else {
      Open();
      stage.Click("BTN_Play");
      stage.RunUntil([&] { return IsAtTable(); }, 5_s);
    }
    ComeHome();
    stage.Shot(hasBegun ? "the match goes on" : "no match yet");
    EXPECT_TRUE(stage.IsOpen("QuestionScene"));
    EXPECT_EQ(bool(stage.Shows(shell::MobileLocalization::Get("RECONNECT"))), hasBegun);
    stage.Click("BTN_Decline");
    stage.Run(1_s);
    stage.Get<Entrance>().Forget();
  }
}

// However long they were away. Whoever has seen it hears no more of it.
TEST_F(TableLobby, WhoWasAwayAtTheEndOfTheirMatchHearsOfItOnceAtHome) {
  for (const bool sawTheEnd : {false, true}) {
    auto& table = *stage.Portal().Get<localportal::Tables>().Find(SitDown());
    stage.Get<Entrance>().NoteMatch(true);  // as the table's screen does
    if (sawTheEnd) stage.Get<Entrance>().NoteMatch(false);
    stage.Run(2_s);
    table.Close("over");
    stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(2));
    for (const bool isFirst : {true, false}) {
      ComeHome();
      if (isFirst && !sawTheEnd) stage.Shot("over meanwhile");
      EXPECT_EQ(bool(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY"))), isFirst && !sawTheEnd);
      EXPECT_FALSE(stage.IsOpen("QuestionScene"));
    }
  }
}

// Nothing is lost where no match has begun.
TEST_F(TableLobby, NobodyIsAskedAboutASeatThatCostsNothing) {
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  ComeBack();
  stage.Shot("no match yet");
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("RECONNECT"))) << "no match goes on";
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  stage.Click("BTN_Play");
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EXPECT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 20_s));
}

// Leaving would cost the stake after all.
TEST_F(TableLobby, WhoHasNotWonAtTheOldSeatOnceSomebodyComesBackIsAskedAboutIt) {
  group::LocateResponse old;
  old.mutable_group()->set_id(ComeBackToASeat());
  old.mutable_group()->add_members()->mutable_player()->set_id(Me);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  auto& portal = stage.Portal();
  portal.On<rpc::Grouping::Locate>([&old](const auto&, const auto&) { return old; });
  for (const bool isWon : {true, false}) {
    old.mutable_group()->set_concludable(isWon);
    stage.Click(isWon ? "BTN_Play" : "BTN_Success");
    stage.Run(2_s);
    EXPECT_EQ(stage.Shows("You have won there"), isWon);
  }
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("OLD_SEAT_QUESTION")));
  EXPECT_TRUE(portal.ArrivalsOf<rpc::Grouping::Leave>().empty());
}

// The line fails for a second as they leave, and they sit down there again at once: a late call would take the new
// seat.
TEST_F(TableLobby, WhoSitsDownAgainWaitsUntilTheyHaveLeft) {
  Open();
  stage.Click("BTN_Play");
  stage.RunUntil([&] { return IsAtTable(); }, 5_s);
  const auto table = Table().id();
  auto& portal = stage.Portal();
  portal.Switches().Fail(rpc::Grouping::Leave::Path, Status::Unavailable, 2);
  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.Run(0.3_s);
  stage.Get<Entrance>().Join(table, Entrance::AnySeat, {});
  stage.Run(0.4_s);
  EXPECT_TRUE(portal.Get<localportal::Tables>().Find(table)) << "they are still there";
  EXPECT_EQ(portal.ArrivalsOf<rpc::Grouping::Watch>().size(), 1u);
  stage.Run(2_s);
  EXPECT_EQ(portal.ArrivalsOf<rpc::Grouping::Leave>().size(), 3u);
  EXPECT_GT(portal.ArrivalsOf<rpc::Grouping::Watch>().size(), 1u);
}

// Over the lobby "Back" and the way home only turn a page.
TEST_F(TableLobby, NobodyIsAskedAboutTheOldSeatOnceTheyTurnBack) {
  ComeBackToASeat();
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  stage.Portal().Switches().Delay(rpc::Grouping::Locate::Path, 2);
  auto* flow = engine::Scenes::FindIn<RoomsFlow>(stage.Scenes().Named(SceneUtils::LobbiesScene));
  for (const bool isHome : {false, true}) {
    flow->GoToRoom(PublicRoom("rummy:casuals", "casuals"));
    stage.RunUntil([&] { return stage.Find("BTN_Join"); }, 20_s);
    stage.Run(1_s);
    stage.Click("BTN_Join");
    stage.Run(1_s);
    if (isHome)
      stage.Get<core::UiBus>().Send(portal::OnHomeClicked{});
    else
      stage.Click("BTN_Back");
    stage.Run(3_s);
    ASSERT_TRUE(stage.IsOpen(SceneUtils::LobbiesScene));
    EXPECT_TRUE(flow->IsOpen());
    EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  }
}

// Every answer to sitting down gets lost. The others would wait for somebody who doesn't come.
TEST_F(TableLobby, GoesInIfTheSeatIsTakenThoughNobodySaysSo) {
  Open();
  stage.Portal().Switches().LoseAnswer(rpc::Grouping::Join::Path, 99);
  stage.Portal().Switches().Fail(rpc::Grouping::Locate::Path, Status::Unavailable, 5);
  stage.Click("BTN_Play");
  EXPECT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 60_s));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

TEST_F(TableLobby, OffersTheSeatThatWasPerhapsTakenAndLooksForNoOther) {
  Open();
  auto& line = stage.Portal().Switches();
  line.LoseAnswer(rpc::Grouping::Join::Path, 99);
  line.Fail(rpc::Grouping::Locate::Path, Status::Unavailable, 99);
  stage.Click("BTN_Play");
  stage.Run(30_s);
  EXPECT_FALSE(IsAtTable());
  std::set<std::string> tables;
  for (const auto& call : stage.Portal().ArrivalsOf<rpc::Grouping::Join>())
    tables.insert(call.As<group::JoinRequest>().group_id());
  ASSERT_EQ(tables.size(), 1u);
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), *tables.begin());
  line.Clear();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s)) << "the open lobby finds it, too";
  stage.Run(0.5_s);
  stage.Shot("perhaps a seat");
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  ComeBack();
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 5_s));
}

// The way home leads past a table that does not stand yet.
TEST_F(TableLobby, KeepsTheSeatOfWhoTurnsBackOnTheWayToIt) {
  const auto table = ComeBackToASeat();
  stage.Portal().Switches().Delay(rpc::Grouping::Join::Path, 3);
  stage.Get<ManageScenes>();
  stage.Click("BTN_Success");
  stage.Run(1_s);
  stage.Get<core::UiBus>().Send(portal::OnGameClosed{});
  stage.Run(5_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Leave>().empty());
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), table);
}

TEST_F(TableLobby, WhoTurnsBackWhileTheirTableIsMadeKeepsTheOldSeat) {
  const auto table = ComeBackToASeat();
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return IsAtTable(); }, 5_s));
  stage.Get<SharedData>().KeepsSeat = true;
  stage.Get<ManageScenes>().UnloadGameJoinLobbies();
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s);
  stage.Run(0.5_s);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  const auto joined = stage.Portal().ArrivalsOf<rpc::Grouping::Join>().size();
  stage.Portal().Switches().Delay(rpc::Grouping::Create::Path, 3);
  stage.Get<Entrance>().JoinNew({.PresetId = stage.Get<SharedData>().gamePresets.front().id(), .Bet = 100}, false, {});
  stage.Run(1_s);
  stage.Get<core::UiBus>().Send(portal::OnGameClosed{});
  stage.Run(5_s);
  EXPECT_FALSE(stage.Portal().ArrivalsOf<rpc::Grouping::Create>().empty());
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Join>().size(), joined) << "sat down all the same";
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Leave>().empty());
  EXPECT_EQ(stage.Get<Entrance>().TableToReturnTo("rummy"), table);
}
