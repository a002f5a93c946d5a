// Poker at tables of one's own, with people who do only what the story says.
#include "friends/chat_service.h"
#include "poker/poker_controller.h"
#include "quillongames/api/game/settings.rpc.h"
#include "shell/popup/question.h"
#include "social/people/among_people.h"
#include "tables/frame/game_on_stage.h"

using namespace stage::literals;

namespace {

struct AmongFriendsAtPoker : social::AmongPeople {
  void SitDown() {
    EnterLobbyOf("poker");
    auto& tables = stage.Portal().Get<localportal::Tables>();
    tables.Seeds = rules::Chance(11);
    tables.Whims = rules::Chance(11);
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    stage.Get<profile::UserSessionData>().Chips = *accounts.Pay(Me(), 50'000);
    stage.RunUntil([&] { return stage.Find("BTN_PrivateTable") != nullptr; });
    stage.Run(1_s);
    Choose("BTN_PrivateTable", 0);
    ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("PokerTable"); }, 10_s));
    stage.Run(2_s);
  }
  // They play, but do nothing by themselves.
  void Invite(const std::vector<const char*>& names) {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    for (uint32_t seat = 1; const char* name : names) {
      const auto who = accounts.Create(name, true);
      accounts.Pay(who.Id, 50'000);
      Table().Admit(who.Id);
      Table().Join(*accounts.Find(who.Id), seat++, true);
      Table().Ready(who.IdText());
    }
  }
  void SitWith(const std::vector<const char*>& names) {
    SitDown();
    Invite(names);
    ASSERT_TRUE(stage.RunUntil([&] { return Now().IsRunning; }, 20_s));
  }
  localportal::Table& Table() { return *stage.Portal().Get<localportal::Tables>().Of(std::to_string(Me())); }
  poker::PokerController& Game() { return *stage.Scenes().FindComponent<poker::PokerController>(); }
  const poker::State& Now() { return Game().Now(); }

  // By whoever is in turn.
  template <class Method>
  void Move(const typename Method::Request& move = {}) {
    tables::Any packed;
    packed.PackFrom(move);
    EXPECT_FALSE(Table().Do(Now().InTurn, packed, "move " + std::to_string(++m_moves)).Refused());
    stage.Run(0.1_s);
  }
  void RaiseBy(int64_t chips) {
    poker::RaiseRequest raise;
    raise.set_increment(uint64_t(chips));
    Move<rpc::PokerMatch::Raise>(raise);
  }
  void GoAllIn() {
    const auto& seat = *Now().SeatOf(Now().InTurn);
    RaiseBy(seat.Cash + seat.Bet - Now().Highest());
  }
  // Of three I am the last to be asked.
  void AwaitBigBlind() {
    const auto isMine = [&] {
      const auto isIn = [](const auto& one) { return one.second.IsIn; };
      return Now().IsPlaying() && !Now().MayPlay() && Now().Mine()->Bet == Now().BigBlind &&
             std::ranges::count_if(Now().Places, isIn) == 3;
    };
    for (int steps = 0; steps < 600 && (!isMine() || Now().Actions.empty()); ++steps) {
      if (!Now().Actions.empty() && !isMine()) Move<rpc::PokerMatch::Fold>();
      stage.Run(0.1_s);
    }
    ASSERT_TRUE(isMine());
  }
  size_t Calls() { return stage.Portal().ArrivalsOf<rpc::PokerMatch::Call>().size(); }

 private:
  int m_moves = 0;
};

// The portal takes whoever goes for one who rests.
TEST_F(AmongFriendsAtPoker, WhoStaysForAHandThatBeganAsTheyWentPlaysOn) {
  SitDown();
  stage.Portal().Switches().Delay(rpc::Grouping::NotReady::Path, 1);
  stage.Click("BTN_Home");
  Invite({"Nora"});
  stage.Run(2.5_s);
  stage.Shot("a hand has begun");
  const auto isReady = [&] { return Table().Record().members(0).ready(); };
  EXPECT_FALSE(isReady());
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("POKER_EXIT_PAY")));
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  EXPECT_TRUE(Now().IsPlaying() && isReady());
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

// A tick by a slip took a whole account with the next all-in.
TEST_F(AmongFriendsAtPoker, WhoHasPromisedToCallIsHeldToWhatTheyHaveReadAndSee) {
  SitWith({"Nora", "Otto"});
  const struct {
    const char* Name;
    bool IsAllIn, IsCovered;
  } cases[] = {{"a usual bet", false, false}, {"all in", true, false}, {"below another screen", false, true}};
  for (const auto& [name, isAllIn, isCovered] : cases) {
    SCOPED_TRACE(name);
    AwaitBigBlind();
    EXPECT_FALSE(stage.Find("BTN_AheadAny") || stage.Find("BTN_AheadCall")) << "there is nothing to call";
    RaiseBy(200);
    stage.Run(0.5_s);
    stage.Click("BTN_AheadAny");
    EXPECT_EQ(Game().property("ahead").toInt(), 0) << "nobody has read that price";
    stage.Run(0.8_s);
    stage.Click("BTN_AheadAny");
    EXPECT_EQ(Game().property("ahead").toInt(), poker::PokerController::CallAny);
    stage.Shot(name);
    if (isCovered) shell::Ask({.title = "INFO", .description = "INFO", .success = "ACCEPT"});
    stage.Run(0.5_s);
    const auto before = Calls();
    isAllIn ? GoAllIn() : Move<rpc::PokerMatch::Call>();
    stage.Run(1.5_s);
    const bool calls = !isAllIn && !isCovered;
    EXPECT_EQ(Calls() - before, calls ? 1u : 0u);
    EXPECT_EQ(Now().MayPlay(), !calls);
    stage.Shot(std::string("my turn after ") + name);
    if (isCovered) stage.Press(Qt::Key_Escape);
    stage.Run(0.5_s);
  }
}

// "Call 200" became "Call 20,000" beneath the finger.
TEST_F(AmongFriendsAtPoker, ACallTakesNoPressThatWasMeantForAnotherPrice) {
  SitWith({"Nora", "Otto"});
  AwaitBigBlind();
  RaiseBy(200);
  stage.Run(1.5_s);
  GoAllIn();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Call") != nullptr; }, 1_s));
  stage.Run(0.45_s);
  stage.Click("BTN_Call", 0.05_s);
  EXPECT_EQ(Calls(), 0u);
  stage.Run(0.9_s);
  stage.Click("BTN_Call");
  EXPECT_EQ(Calls(), 1u);
}

// The notice would lie over a turn that runs.
TEST_F(AmongFriendsAtPoker, WhoIsSentToRestPlaysTheirHandToItsEnd) {
  SitWith({"Nora", "Otto"});
  AwaitBigBlind();
  Table().Ready(std::to_string(Me()), false);
  Move<rpc::PokerMatch::Call>();
  ASSERT_TRUE(stage.RunUntil([&] { return Now().MayPlay(); }, 20_s));
  stage.Run(1_s);
  stage.Shot("my turn");
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Click("BTN_Fold");  // which checks
  ASSERT_TRUE(stage.RunUntil([&] { return !Now().InTurn.empty() && !Now().MayPlay(); }, 20_s));
  Move<rpc::PokerMatch::Fold>();
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "what was won is seen";
  EXPECT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 20_s));
}

// The line is dead as the last chips go; the bar still shows them.
TEST_F(AmongFriendsAtPoker, WhoHasLostAllMeanwhileIsToldSo) {
  SitWith({"Nora", "Otto"});
  AwaitBigBlind();
  auto& line = stage.Portal().Switches();
  line.Fail(rpc::Grouping::Watch::Path, engine::Status::Unavailable, 999);
  Table().CutLineOf(std::to_string(Me()));
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  accounts.Pay(Me(), -accounts.Find(Me())->Chips);
  Table().Leave(std::to_string(Me()));
  stage.Run(3_s);
  line.Clear();
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 20_s));
  stage.Run(1_s);
  stage.Shot("lost all");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_TOO_DEAR")));
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("TABLE_CLOSED_TITLE"))) << "the others play on";
}

TEST_F(AmongFriendsAtPoker, WhoGivesUpTheirSeatKnowsWhichChipsComeAlong) {
  SitWith({"Nora", "Otto"});
  EnterLobbyOf("poker", "de");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s));
  stage.Run(1_s);
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  Choose("BTN_PrivateTable", 0);
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); }, 10_s));
  stage.Run(1_s);
  stage.Shot("the old seat");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("POKER_OLD_SEAT")));
}

// A friend comes, strangers only when its owner opens it.
TEST_F(AmongFriendsAtPoker, APrivateTableIsOpenedToAFriendAndThenToAll) {
  Arrive();
  Befriend("carmen");
  People().Go(Id("carmen"), {});
  auto& tables = stage.Portal().Get<localportal::Tables>();
  tables.Seeds = rules::Chance(11);
  tables.Whims = rules::Chance(11);
  stage.Get<profile::UserSessionData>().Chips = *stage.Portal().Get<localportal::Accounts>().Pay(Me(), 400'000'000);
  stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM);
  stage.Get<core::INavigationService>().LoadScene(core::SceneUtils::LobbiesScene);
  stage.RunUntil([&] { return stage.Find("BTN_PrivateTable") != nullptr; });
  stage.Run(1_s);
  stage.Shot("rooms");
  stage.Click("BTN_PrivateTable");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("PokerTable"); }, 10_s));
  stage.Run(2_s);
  stage.Shot("alone");
  const auto& now = stage.Scenes().FindComponent<poker::PokerController>()->Now();
  auto& table = *tables.Of(std::to_string(Me()));
  EXPECT_TRUE(table.Record().options().private_());

  People().Wake();
  GoTo("BTN_Invite_2");
  stage.Shot("whom?");
  GoTo("BTN_InviteFriend");
  EXPECT_TRUE(stage.RunUntil([&] { return now.IsRunning; }, 20_s));
  EXPECT_EQ(table.SeatOf(std::to_string(Id("carmen"))), 2);
  stage.Run(10_s);
  stage.Shot("with a friend");
  EXPECT_EQ(table.FreeSeats(), 3) << "strangers have come";

  // Another portal may tell what is said in the table's channel alone.
  friends::OnMessage said;
  said.Data.set_id("said");
  said.Data.set_channel_id("poker:" + table.Id());
  said.Data.mutable_text()->set_sender(std::to_string(Id("carmen")));
  said.Data.mutable_text()->set_body("¡Suerte!");
  stage.Get<core::F7nBus>().Send(said);
  stage.Run(0.3_s);
  stage.Shot("she speaks");
  EXPECT_TRUE(stage.Shows("¡Suerte!"));
  GoTo("SEAT_2");
  stage.Shot("who is that?");
  GoTo("BTN_ViewProfile");
  EXPECT_TRUE(stage.IsOpen("UserSheetScene"));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);

  table.Leave(std::to_string(Id("carmen")));
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto sleeper = accounts.Create("Nora", true);
  accounts.Pay(sleeper.Id, 400'000'000);
  table.Admit(sleeper.Id);
  table.Join(*accounts.Find(sleeper.Id), 1, true);
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Shows("Nora está descansando"); }, 20_s)) << "though nobody tells";
  stage.Shot("she rests");
  table.Leave(sleeper.IdText());

  stage.RunUntil([&] { return stage.Find("TGL_Public") != nullptr; });
  GoTo("TGL_Public");
  stage.Shot("for all?");
  GoTo("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return now.IsRunning; }, 20_s));
  stage.Run(1_s);
  stage.Shot("with strangers");
}

// For whoever can't pay the cheapest room.
TEST_F(AmongFriendsAtPoker, AVideoPaysASeat) {
  Offer({"1-lobby", "4-open-game"});
  EnterLobbyOf("poker", "de");
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto chips = [&] { return accounts.Find(Me())->Chips; };
  accounts.Pay(Me(), 600 - chips());
  stage.Get<core::UiBus>().Send(portal::OnBalanceUpdated{.Balance = 600});
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_PlayFree") != nullptr; }, 10_s));
  stage.Run(1_s);
  stage.Shot("free");
  stage.Click("BTN_PlayFree");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.IsOpen("PokerTable"); }, 40_s));
  const auto& now = stage.Scenes().FindComponent<poker::PokerController>()->Now();
  ASSERT_TRUE(stage.RunUntil([&] { return now.Mine() != nullptr; }, 10_s));
  EXPECT_EQ(now.Mine()->Cash, 1'600) << "those of the video, and what there was";
}

// Whoever has gone would pay blinds until their seat is taken away.
TEST_F(AmongFriendsAtPoker, WhoeverHasGoneSitsOutAfterAWhile) {
  SitWith({"Nora"});
  const auto& now = Now();
  const std::string gone = Table().Record().members(1).player().id();
  const auto rests = [&] { return now.Rests.Is.contains(gone) && now.Rests.Is.at(gone); };
  for (int steps = 0; steps < 300 && !rests(); ++steps) {
    if (now.MayPlay() && stage.Find("BTN_Fold"))
      stage.Click(now.May(poker::PLAYER_ACTION_CHECK) ? "BTN_Fold" : "BTN_Call");
    stage.Run(0.5_s);
  }
  EXPECT_TRUE(rests());
}

}  // namespace
