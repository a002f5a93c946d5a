// The frame around a match with a stand-in game: its rounds, its end, and the next one.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "localportal/accounts/accounts.h"
#include "portal/chips/purse.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "tables/frame/table_on_stage.h"

using namespace standin;

namespace {

class TableMatch : public TableOnStage {
 protected:
  MatchEndedEvent MatchOver(int winner) const {
    MatchEndedEvent event;
    event.set_winner(Who(winner));
    event.set_total(4000);
    return event;
  }
  void EndMatch(int winner) {
    Push(MatchOver(winner));
    NextMatchVoteStartedEvent vote;
    vote.mutable_duration()->set_seconds(20);
    Push(vote);
  }
  void Vote(int seat, RematchVote answer) {
    PlayerVotedForRematchEvent vote;
    vote.set_player_id(Who(seat));
    vote.set_vote(answer);
    Push(vote);
  }
  void LoseTheLine() {
    const size_t before = stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size();
    stage.Portal().CutStreams();
    stage.RunUntil([&] { return stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size() > before; });
    stage.Run(1_s);
  }
  // The last round and the match have ended meanwhile.
  void ComeBackToTheVote(int secondsLeft) {
    Game.set_ended(true);
    Game.set_in_rematch_vote(true);
    Repeats = [this, secondsLeft] {
      Tell(RoundOver());
      Tell(MatchOver(0));
      NextMatchVoteStartedEvent vote;
      vote.mutable_duration()->set_seconds(secondsLeft);
      Tell(vote);
    };
    LoseTheLine();
  }
};

TEST_F(TableMatch, ScoresARoundAndOffersAWayBack) {
  SitDown();
  EndRound();
  EXPECT_FALSE(stage.Shows("Listo")) << "the last picture is still seen";
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("Listo"));
  PlayerReadiedForNextRoundEvent ready;
  ready.set_player_id(Who(1));
  Push(ready);
  stage.Shot("scores");
  stage.Run(8_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::ReadyForNextRound>().size(), 1u) << "it goes on by itself";
  Push(RoundPreparedEvent());
  stage.Run(1_s);
  EndRound(0);
  stage.Run(2_s);
  stage.Shot("return");
  Speak("de");
  stage.Shot("return-de");
}

TEST_F(TableMatch, EndsWithAWinAndAVote) {
  SitDown();
  EndMatch(0);
  stage.Run(3_s);
  Vote(1, REMATCH_VOTE_ACCEPT);
  Vote(3, REMATCH_VOTE_REFUSE);
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  stage.Shot("win");
  Speak("de");
  stage.Shot("win-de");
  Speak("es");

  stage.Click("BTN_Rematch");
  stage.Run(1_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::SubmitRematchVote>().size(), 1u);
  Seat(3);  // the next match, for which all get ready
  Push(NextMatchVoteFinishedEvent());
  stage.Run(1_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().size(), 2u);
  EXPECT_TRUE(stage.Shows("Esperando jugadores"));
}

TEST_F(TableMatch, AVoteCountsThoughItsAnswerComesAfterTheTime) {
  const auto& lobby = PutLobby();
  SitDown();
  EndMatch(0);
  stage.Portal().Switches().Delay(rpc::Rummy::SubmitRematchVote::Path, 1);
  stage.Run(19.5_s);
  stage.Click("BTN_Rematch");
  stage.Run(3_s);
  EXPECT_EQ(lobby.Left, "");
}

// Why it goes to the lobby is plain.
TEST_F(TableMatch, SaysNothingOfAVoteThatCameTooLate) {
  stage.Portal().On<rpc::Rummy::SubmitRematchVote>(
      [](const auto&, const auto&) -> localportal::Answer<SubmitRematchVoteResponse> {
        return localportal::Refusal{engine::Status::FailedPrecondition, "there is no vote"};
      });
  stage.Portal().Switches().Delay(rpc::Rummy::SubmitRematchVote::Path, 0.3);
  PutLobby();
  SitDown();
  for (const double before : {10., 0.2}) {
    EndMatch(0);
    stage.Run({20 - before});
    stage.Click("BTN_Rematch");
    stage.Run(0.5_s);
    EXPECT_EQ(stage.IsOpen("ToastsScene"), before > 1) << before;
    Push(MatchStartedEvent());
    stage.Run(5_s);
  }
}

TEST_F(TableMatch, TellsTheResultAlsoIfItComesAfterTheScores) {
  SitDown();
  EndRound();
  stage.Run(2_s);
  stage.Click("BTN_Ready");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Esperando…"));
  EndMatch(0);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  EXPECT_FALSE(stage.Shows("Esperando…"));
}

// The scores go by themselves, and whoever was about to touch them sees the result and pays for no other match.
TEST_F(TableMatch, TakesNoTouchThatWasMeantForTheScores) {
  const auto& lobby = PutLobby();
  SitDown();
  EndMatch(2);
  stage.RunUntil([&] { return stage.Find("BTN_Rematch") != nullptr; });
  const auto votes = [&] { return stage.Portal().ArrivalsOf<rpc::Rummy::SubmitRematchVote>().size(); };
  stage.Click("BTN_Rematch");
  stage.Click("BTN_Continue");
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  EXPECT_EQ(votes(), 0u);
  EXPECT_EQ(lobby.Left, "");
  stage.Click("BTN_Rematch");
  stage.Run(0.5_s);
  EXPECT_EQ(votes(), 1u);
}

// The vote has arrived, but neither its answer nor its end have come back.
TEST_F(TableMatch, AnotherMatchGoesOnForWhoLostTheLineWhileVoting) {
  const auto& lobby = PutLobby();
  SitDown();
  EndMatch(2);
  stage.Run(3_s);
  stage.Portal().Switches().LoseAnswer(rpc::Rummy::SubmitRematchVote::Path);
  stage.Click("BTN_Rematch");
  Begin();
  Game.set_ended(false);
  LoseTheLine();
  EXPECT_FALSE(stage.Find("BTN_Rematch"));
  const size_t asked = stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size();
  stage.Run(30_s);
  EXPECT_EQ(lobby.Left, "") << "the old vote's time is up";
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size(), asked);
  EndMatch(2);
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows("− 1.000")) << "what this match has cost, without the one before";
}

TEST_F(TableMatch, AShortOutageCostsNobodyTheirVote) {
  SitDown();
  EndMatch(0);
  stage.Run(3_s);
  auto& line = stage.Portal().Switches();
  line.Fail(rpc::Rummy::SubmitRematchVote::Path, engine::Status::Unavailable, 99);
  stage.Click("BTN_Rematch");
  stage.Run(1_s);
  line.Clear();
  stage.Run(1_s);
  EXPECT_TRUE(stage.Scenes().FindComponent<Controller>()->property("isStaying").toBool());
}

TEST_F(TableMatch, EndsWithADefeat) {
  SitDown();  // the match runs, and its bet was paid before
  BalanceUpdatedEvent wayBack;
  wayBack.set_player_id(Who(0));
  wayBack.set_amount(-500);
  Push(wayBack);
  stage.Click("BTN_Chat");
  EndMatch(2);
  stage.Run(3_s);
  EXPECT_TRUE(stage.Find("BTN_HideChat"));
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_HideChat")) << "the back key means the chat first";
  EXPECT_TRUE(stage.Shows("¡Gana Marco_77!"));
  EXPECT_GT(stage.Find("FACE_2")->width(), stage.Find("FACE_0")->width()) << "another face than the winner's is below";
  EXPECT_TRUE(stage.Shows("− 1.500"));
  stage.Shot("defeat");
  Speak("de");
  stage.Shot("defeat-de");
  for (const int seat : {1, 2, 3}) {
    EXPECT_FALSE(stage.Shows("Auf andere warten"));
    Vote(seat, REMATCH_VOTE_REFUSE);
  }
  EXPECT_TRUE(stage.Shows("Auf andere warten")) << "nobody is left for another match";
  stage.Shot("alone-de");
}

TEST_F(TableMatch, ShowsPairsAsPairs) {
  Game.mutable_options()->set_express(true);
  SitDown();
  stage.Shot("pairs");
  EndRound();
  stage.Run(2_s);
  stage.Shot("scores");
  EndMatch(2);
  stage.Click("BTN_Ready");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("¡Por poco! 20 puntos de diferencia."));
  stage.Shot("close");
  Speak("de");
  stage.Shot("close-de");
}

TEST_F(TableMatch, TellsWinnersTheScore) {
  Game.mutable_options()->set_express(true);
  SitDown();
  EndMatch(0);
  stage.Run(3_s);
  EXPECT_TRUE(stage.Shows("501 : 481"));
  Speak("de");
  stage.Shot("won by score-de");
}

TEST_F(TableMatch, ShowsTheScoresAtOnceToWhoComesBack) {
  SitDown();
  EndRound(0);
  stage.Run(2_s);
  Repeats = [this] {
    Tell(RoundOver(0));
    for (int seat : {0, 1}) {  // nobody waits for who is out
      PlayerReadiedForNextRoundEvent ready;
      ready.set_player_id(Who(seat));
      Tell(ready);
    }
  };
  LoseTheLine();
  stage.Shot("back");
  EXPECT_TRUE(stage.Find("BTN_Return"));
  // Whoever has gone on already is not asked again.
  stage.Click("BTN_Watch");
  stage.Run(0.5_s);
  LoseTheLine();
  stage.Shot("still ready");
  EXPECT_TRUE(stage.Shows("Esperando…"));
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::ReadyForNextRound>().size(), 1u);
}

// They had chosen to watch on in the one before, and went home before its end.
TEST_F(TableMatch, OffersAWayBackInEachMatch) {
  stage.Get<core::PlayerPrefService>().SetString("LAST_SPECTATOR_GAME_ID", Id);
  Game.set_started(false);
  SitDown();
  Push(MatchStartedEvent());
  BalanceUpdatedEvent stake;
  stake.set_player_id(Who(0));
  stake.set_amount(-1000);
  Push(stake);
  EndRound(0);
  stage.Run(2_s);
  EXPECT_TRUE(stage.Find("BTN_Return"));
}

TEST_F(TableMatch, ShowsTheScoresBeforeTheResultToWhoComesBack) {
  SitDown();
  ComeBackToTheVote(20);
  stage.Run(1_s);
  stage.Shot("the scores first");
  const auto* match = stage.Scenes().FindComponent<Controller>();
  EXPECT_TRUE(match->property("isScoring").toBool());
  EXPECT_FALSE(match->property("isEnding").toBool());
  EXPECT_TRUE(stage.RunUntil([&] { return match->property("isEnding").toBool(); }, 20_s));
}

TEST_F(TableMatch, ShowsTheResultAlsoToWhoComesBackLateInTheVote) {
  SitDown();
  ComeBackToTheVote(5);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Scenes().FindComponent<Controller>()->property("isEnding").toBool());
}

// The match ends while nothing is heard: the balance that is read then holds the prize already.
TEST_F(TableMatch, CountsAPrizeOnceIfTheLineBreaksAtTheEnd) {
  SitDown();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  stage.Portal().CutStreams();
  accounts.Pay(accounts.WithId(Who(0))->Id, 4000);
  Game.set_started(false);
  Repeats = [this] { Tell(MatchOver(0)); };
  stage.RunUntil([&] { return stage.Shows("¡Has ganado!"); }, 20_s);
  stage.Run(3_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, accounts.WithId(Who(0))->Chips);
}

// Somebody else reads the balance around the end, before the prize is there or after.
TEST_F(TableMatch, CountsAPrizeOnceWhoeverReadsTheBalance) {
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto& chips = stage.Get<profile::UserSessionData>().Chips;
  SitDown();
  const auto end = [&] { Push(MatchOver(0)); };
  const auto pay = [&] { accounts.Pay(accounts.WithId(Who(0))->Id, 4000); };
  const auto read = [&] {
    stage.Get<portal::Purse>().Read();
    stage.Run(0.5_s);
  };
  using Steps = std::vector<std::function<void()>>;
  for (const auto& [order, steps] : {std::pair<const char*, Steps>{"ended, paid, read", {end, pay, read}},
                                     {"ended, read, paid", {end, read, pay}},
                                     {"paid, read, ended", {pay, read, end}}}) {
    Push(MatchStartedEvent());
    for (const auto& step : steps) step();
    stage.Run(4_s);
    EXPECT_TRUE(stage.Shows("¡Has ganado!"));
    EXPECT_EQ(chips, accounts.WithId(Who(0))->Chips) << order;
  }
  pay();
  read();
  BalanceUpdatedEvent won;
  won.set_player_id(Who(0));
  won.set_amount(4000);
  Push(won);
  stage.Run(1_s);
  EXPECT_EQ(chips, accounts.WithId(Who(0))->Chips) << "in the middle of a match";

  Push(MatchStartedEvent());
  read();
  pay();
  stage.Portal().Switches().Fail(rpc::Profile::Get::Path, engine::Status::Internal, 99);
  Push(MatchOver(0));
  stage.Run(4_s);
  EXPECT_EQ(chips, accounts.WithId(Who(0))->Chips) << "it cannot be read at the end";

  Push(MatchStartedEvent());
  pay();
  stage.Portal().Switches().Clear();
  read();
  stage.Portal().Switches().Fail(rpc::Profile::Get::Path, engine::Status::Internal, 99);
  Push(MatchOver(0));
  stage.Run(4_s);
  stage.Portal().Switches().Clear();
  stage.Run(10_s);
  EXPECT_EQ(chips, accounts.WithId(Who(0))->Chips) << "it can be read again";
}

// After a lost line, for example: the portal has taken the stake, and its word comes behind the balance.
TEST_F(TableMatch, CountsAStakeOnceIfTheBalanceWasReadJustBefore) {
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  SitDown();
  accounts.Pay(accounts.WithId(Who(0))->Id, -1000);
  stage.Get<portal::Purse>().Read();
  stage.Run(1_s);
  BalanceUpdatedEvent stake;
  stake.set_player_id(Who(0));
  stake.set_amount(-1000);
  Push(stake);
  stage.Run(1_s);
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, accounts.WithId(Who(0))->Chips);
}

// Who goes home before that is told has won all the same.
TEST_F(TableMatch, TheLastOneLeftTakesThePrizeHome) {
  stage.Portal().On<rpc::Grouping::Leave>([](const auto&, const auto&) { return group::LeaveResponse(); });
  SitDown();
  Push(group::BecameConcludableEvent());
  stage.Click("BTN_Home");
  stage.Run(2_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "there is nothing to lose";
  const auto concluded = stage.Portal().ArrivalsOf<rpc::Grouping::Conclude>();
  const auto left = stage.Portal().ArrivalsOf<rpc::Grouping::Leave>();
  ASSERT_EQ(concluded.size(), 1u);
  ASSERT_EQ(left.size(), 1u);
}

TEST_F(TableMatch, IsWonByTheLastOneLeft) {
  SitDown();
  Push(group::BecameConcludableEvent());
  EXPECT_TRUE(stage.Shows("Los rivales se han ido"));
  stage.Run(7_s);
  Push(TurnTimedOutEvent());
  Push(TurnChangedEvent());
  EXPECT_TRUE(stage.Shows("Los rivales se han ido")) << "the only word on why one wins";
  stage.Run(2_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Conclude>().size(), 1u);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  EXPECT_TRUE(stage.Shows("Los rivales se han ido"));
}

// The house has kept a part of the pot.
TEST_F(TableMatch, TellsWhatWasPaidToTheLastOneLeft) {
  SitDown();
  Push(group::BecameConcludableEvent());
  stage.RunUntil([this] { return !stage.Portal().ArrivalsOf<rpc::Grouping::Conclude>().empty(); }, 9_s);
  auto event = MatchOver(0);
  event.set_total(3800);
  Push(event);
  stage.Run(3_s);
  EXPECT_EQ(stage.Scenes().FindComponent<Controller>()->property("end").toMap()["prize"].toInt(), 3800);
}

// The score decides only what was played to its end.
TEST_F(TableMatch, TellsWhyOneWinsIfTheOthersHaveLeft) {
  Game.mutable_options()->set_express(true);
  SitDown();
  for (const bool isConcluded : {true, false}) {
    Push(MatchStartedEvent());
    Push(group::BecameConcludableEvent());
    Push(MatchOver(0));
    group::ConcludedEvent event;
    if (isConcluded) event.set_player_id(Who(0));
    Push(event);  // also takes back that it could be concluded
    stage.Run(3_s);
    EXPECT_EQ(stage.Shows("Los rivales se han ido"), isConcluded);
    EXPECT_EQ(stage.Shows("501 : 481"), !isConcluded);
    stage.Shot(isConcluded ? "the others have left" : "played to its end");
    if (isConcluded) Speak("de");
    if (isConcluded) stage.Shot("the others have left-de");
    Speak("es");
  }
}

TEST_F(TableMatch, IsWonThoughItClosesMeanwhile) {
  SitDown();
  Push(group::BecameConcludableEvent());
  Push(group::TerminatedEvent());
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  stage.Run(9_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
}

TEST_F(TableMatch, IsWonWithAQuickerPartner) {
  Game.mutable_options()->set_express(true);
  SitDown();
  Push(group::BecameConcludableEvent());
  group::ConcludedEvent event;
  event.set_player_id(Who(1));
  Push(event);
  Push(group::TerminatedEvent());
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
}

TEST_F(TableMatch, LetsWhoReturnsVoteForAnotherMatch) {
  Game.set_ended(true);
  Game.set_in_rematch_vote(true);  // and nothing repeats when it began
  Repeats = [this] { Tell(MatchOver(1)); };
  SitDown();
  stage.Run(1_s);
  stage.Click("BTN_Rematch");
  stage.Run(0.5_s);
  Push(NextMatchVoteFinishedEvent());
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::SubmitRematchVote>().size(), 1u);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().size(), 2u) << "for the next one";
}

TEST_F(TableMatch, LetsWhoReturnsVoteThoughNobodyTellsHowItEnded) {
  Game.set_ended(true);
  Game.set_in_rematch_vote(true);
  SitDown();
  stage.Run(1_s);
  stage.Shot("vote");
  stage.Click("BTN_Rematch");
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::SubmitRematchVote>().size(), 1u);
}

TEST_F(TableMatch, ShowsAWinnerWhoHasLeftBeforeTheLineCameBack) {
  SitDown();
  EndMatch(2);
  stage.Run(3_s);
  Record.mutable_members()->DeleteSubrange(2, 1);
  Record.mutable_players()->DeleteSubrange(2, 1);
  Game.mutable_positions()->erase(2);
  Game.set_ended(true);
  Game.set_in_rematch_vote(true);
  Repeats = [this] { Tell(MatchOver(2)); };
  LoseTheLine();
  stage.Shot("the winner has left");
  const auto end = stage.Scenes().FindComponent<Controller>()->property("end").toMap();
  ASSERT_EQ(end["large"].toList().size(), 1);
  EXPECT_EQ(end["large"].toList()[0].toMap()["name"], QStringLiteral("Marco_77"));
}

TEST_F(TableMatch, TellsWhatLeavingCostsAlsoIfAMatchBeginsMeanwhile) {
  Game.set_started(false);
  SitDown();
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("salir no cuesta nada"));
  Push(MatchStartedEvent());
  stage.RunUntil([&] { return stage.Shows("perderías tu apuesta") && stage.Find("BTN_Success"); });
  stage.Run(0.2_s);
  stage.Click("BTN_Success");  // was meant for the words before
  stage.Run(1_s);
  stage.Shot("now it costs");
  EXPECT_TRUE(stage.Shows("perderías tu apuesta"));
  EXPECT_FALSE(stage.Shows("salir no cuesta nada"));
  EndMatch(0);
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene")) << "there is nothing to lose any more";
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
}

TEST_F(TableMatch, TellsTheLobbyOfAVote) {
  SitDown();
  EndMatch(0);
  Push(NextMatchVoteFinishedEvent());
  std::vector<std::string> told;
  for (const auto& arrival : stage.Portal().ArrivalsOf<rpc::Grouping::ChangeMeta>())
    told.push_back(arrival.As<group::ChangeMetaRequest>().meta().at("votationStarted"));
  EXPECT_THAT(told, testing::ElementsAre("true", "false"));
}

// A tablet and a long phone.
TEST_F(TableMatch, FitsOtherScreens) {
  for (const auto& [width, height] : {std::pair(1600, 1200), std::pair(2400, 1080)}) {
    const std::string screen = " " + std::to_string(width);
    Begin();
    if (width == 1600) SitDown();
    stage.Scenes().Window().resize(width, height);
    Push(MatchStartedEvent());
    stage.Run(0.5_s);
    stage.Shot("table" + screen);
    EndRound();
    stage.Run(2_s);
    stage.Shot("scores" + screen);
    EndMatch(0);
    stage.Click("BTN_Ready");
    stage.Run(2_s);
    stage.Shot("win" + screen);
  }
}

}  // namespace
