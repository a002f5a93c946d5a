// Ten hands of poker on the real screen, against the portal's residents, with a pause and a way back.
#include <gmock/gmock.h>

#include "friends/presence_session.h"
#include "poker/poker_controller.h"
#include "quillongames/api/game/settings.rpc.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "rules/poker.h"
#include "tables/chat/chat_controller.h"
#include "tables/frame/game_on_stage.h"
#include "tables/lobby/cards/room_cards_controller.h"
#include "tables/lobby/shared_data.h"

using namespace stage::literals;

namespace {

class AtPoker : public tables::GameOnStage<poker::PokerController> {
 protected:
  void SitDown(const std::string& room = "POKER_MADRID", int64_t chips = 0, const char* language = "es") {
    SignIn(language, 11, chips);
    stage.Get<portal::GameHandover>().OpenedGameData.set_game_type(portal::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM);
    SitDownAt("poker", "PokerTable", {{"game_metakey_mode", room}});
    m_controller = m_table;
  }
  const poker::State& Now() { return m_controller->Now(); }
  const poker::State& Shown() { return m_controller->Shown(); }

  // Calls what is cheap, and raises now and then; or bets all there is.
  void Act() {
    if (Now().May(poker::PLAYER_ACTION_SHOW_HAND) && Shown().MayPlay()) return stage.Click("BTN_ShowHand");
    if (!Now().MayPlay() || !Shown().MayPlay()) return;
    stage.Run(0.5_s);  // until then the buttons take no touch
    if (m_isReckless) return GoAllIn();
    if (Now().MayRaise() && ++m_turns % 4 == 0) {
      stage.Click("BTN_Raise");
      stage.Run(0.5_s);
      if (m_turns == 4) stage.Shot("raise");
      stage.Click("BTN_Confirm");
    } else if (!Now().May(poker::PLAYER_ACTION_CHECK) && Now().Price() <= 5 * Now().BigBlind) {
      stage.Click("BTN_Call");
    } else {
      stage.Click("BTN_Fold");
    }
  }
  void GoAllIn() {
    if (!Now().MayRaise()) return stage.Click(Now().May(poker::PLAYER_ACTION_CALL) ? "BTN_Call" : "BTN_Fold");
    stage.Click("BTN_Raise");
    stage.Run(0.5_s);
    if (!m_controller->property("isRaising").toBool()) return;
    stage.Click("BTN_AllIn");
    stage.Run(0.5_s);
    stage.Click("BTN_Confirm");
  }
  void PlayUntil(const std::function<bool()>& isDone) {
    for (int steps = 0; steps < 1500 && !isDone(); ++steps) {
      Act();
      stage.Run(0.5_s);
    }
    EXPECT_TRUE(isDone());
  }

  void LoseLine() {
    Table().CutLineOf(m_controller->Me());
    stage.RunUntil([&] { return !m_controller->IsInStep(); });
    EXPECT_TRUE(stage.RunUntil([&] { return m_controller->IsInStep(); }));
  }
  bool IsReady() {  // as the portal sees it
    const auto table = Table().Record();
    const auto isMine = [&](const auto& one) { return one.player().id() == m_controller->Me(); };
    return std::ranges::find_if(table.members(), isMine)->ready();
  }

  poker::PokerController* m_controller = nullptr;
  int m_turns = 0;
  bool m_isReckless = false;
};

TEST_F(AtPoker, TenHandsARefillAndAPauseArePlayedWithTheMouse) {
  SitDown("POKER_MADRID", 100'000);
  stage.Shot("waiting");
  PlayUntil([&] { return Shown().AmIn() && Shown().Mine()->Hand.size() == 2 && Shown().MayPlay(); });
  stage.Shot("my turn");
  PlayUntil([&] { return Shown().Board.size() >= 3; });
  stage.Run(1_s);
  stage.Shot("flop");
  for (int hand = 0; hand < 10; ++hand) {
    PlayUntil([&] { return Shown().Over.Is.has_value(); });
    stage.Run(0.7_s);
    if (hand < 3) stage.Shot("end of hand " + std::to_string(hand + 1));
    PlayUntil([&] { return Now().IsRunning; });
  }

  ASSERT_NE(Now().Mine()->Cash, 20'000);
  m_isReckless = true;
  PlayUntil([&] { return !Now().IsRunning && Now().Mine()->Cash == 20'000; });
  m_isReckless = false;
  stage.Run(0.5_s);
  stage.Shot("refilled");
  PlayUntil([&] { return Now().IsPlaying(); });

  stage.Click("TGL_SitOut");
  PlayUntil([&] { return Now().DoIRest(); });
  stage.Run(1_s);
  stage.Shot("sitting out");
  stage.Click("BTN_Success");
  stage.Run(0.7_s);
  stage.Shot("play again?");
  stage.Click("BTN_Success");
  PlayUntil([&] { return Now().IsPlaying(); });
}

// At once, while all look at the result.
TEST_F(AtPoker, ASharedPotNamesAllWhoHaveWon) {
  SitDown("POKER_MADRID", 0, "de");
  PlayUntil([&] { return Shown().IsPlaying(); });
  poker::MatchEndedEvent ended;
  auto& prize = *ended.add_prizes();
  prize.set_to_pay(12'350);
  prize.set_hand_rank(poker::HAND_RANK_STRAIGHT);
  for (const auto& [_, seat] : Shown().Places)
    if (!seat.Player.empty()) (*prize.mutable_players())[seat.Player];
  google::protobuf::Any event;
  event.PackFrom(ended);
  stage.Get<tables::GroupService>().Heard(event);
  stage.Run(2_s);
  stage.Shot("shared");
  EXPECT_TRUE(stage.Shows("Du gewinnst 12.350! · "));
}

TEST_F(AtPoker, WhoRestsIsNotWokenByALostLine) {
  SitDown("POKER_MADRID", 100'000);
  PlayUntil([&] { return Now().IsPlaying(); });
  stage.Click("TGL_SitOut");
  PlayUntil([&] { return Now().DoIRest(); });
  stage.Run(1_s);
  LoseLine();
  stage.Run(1_s);
  stage.Shot("still resting");
  EXPECT_TRUE(Now().DoIRest());
  EXPECT_FALSE(IsReady());
  EXPECT_TRUE(stage.IsOpen("QuestionScene")) << "the question stands";
  stage.Click("BTN_Success");
  stage.Run(0.7_s);
  stage.Click("BTN_Success");
  PlayUntil([&] { return Now().IsPlaying(); });
}

TEST_F(AtPoker, WhoWishesToRestDoesSoThoughTheLineBreaks) {
  SitDown("POKER_MADRID", 100'000);
  const auto wish = [&] {
    PlayUntil([&] { return Now().IsPlaying() && m_controller->property("view") == "ahead"; });
    stage.Click("TGL_SitOut");
  };
  wish();
  LoseLine();
  EXPECT_TRUE(Now().IsPlaying() && m_controller->property("sitsOut").toBool());
  PlayUntil([&] { return Now().DoIRest(); });
  EXPECT_FALSE(IsReady());
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(0.7_s);
  stage.Click("BTN_Success");

  wish();
  const auto tellsReady = [&] { return stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().size(); };
  const size_t before = tellsReady();
  for (const auto& [_, seat] : std::map(Now().Places))  // which ends the hand while I am away
    if (!seat.Player.empty() && seat.Player != m_controller->Me()) Table().Leave(seat.Player);
  LoseLine();
  stage.Run(0.5_s);
  EXPECT_FALSE(IsReady());
  EXPECT_TRUE(Now().DoIRest());
  EXPECT_EQ(tellsReady(), before);
}

TEST_F(AtPoker, WhoRestsStillDoesAfterANewStart) {
  SitDown("POKER_MADRID", 100'000);
  const auto table = m_controller->TableId();
  stage.Click("TGL_SitOut");
  stage.RunUntil([&] { return Now().DoIRest(); });
  stage.Run(2_s);  // until that is kept
  for (const bool isKept : {true, false}) {
    stage.Restart();
    SignIn();
    stage.Get<tables::SharedData>().KeepsSeat = isKept;  // else they sit down anew
    Enter(table, "PokerTable");
    m_controller = m_table;
    EXPECT_EQ(Now().DoIRest(), isKept);
    EXPECT_EQ(IsReady(), !isKept);
    EXPECT_TRUE(stage.Find("BTN_Chat"));
  }
}

// Where it comes, "Call any" stood.
TEST_F(AtPoker, ATouchFromBeforeTheShowdownShowsNoHand) {
  SitDown("POKER_MADRID", 100'000);
  const auto isAsked = [&] { return Now().May(poker::PLAYER_ACTION_SHOW_HAND) && stage.Find("BTN_ShowHand"); };
  for (int steps = 0; steps < 15'000 && !isAsked(); ++steps) {
    if (steps % 5 == 0 && !Now().May(poker::PLAYER_ACTION_SHOW_HAND)) Act();
    stage.Run(0.1_s);
  }
  stage.Click("BTN_ShowHand", 0.05_s);
  EXPECT_TRUE(isAsked());
  stage.Run(0.5_s);
  stage.Click("BTN_ShowHand");
  EXPECT_FALSE(isAsked());
}

TEST_F(AtPoker, VegasIsGrandAndOutlivesALostLine) {
  SitDown("POKER_VEGAS", 400'000'000, "de");
  EXPECT_EQ(m_controller->property("room").toInt(), 3);
  stage.Click("BTN_Rules");
  stage.Run(0.7_s);
  stage.Shot("rules");
  stage.Click("BTN_Close");
  stage.Run(0.7_s);
  PlayUntil([&] { return Now().IsPlaying() && !Now().MayPlay() && m_controller->property("view") == "ahead"; });
  stage.Shot("ahead");
  PlayUntil([&] { return Shown().MayPlay() && Shown().Board.size() >= 3; });
  // A refusal gives the buttons back.
  stage.Portal().Switches().Fail(rpc::PokerMatch::Check::Path, engine::Status::FailedPrecondition, 1);
  stage.Portal().Switches().Fail(rpc::PokerMatch::Fold::Path, engine::Status::FailedPrecondition, 1);
  stage.Click("BTN_Fold");
  EXPECT_TRUE(stage.Find("BTN_Fold"));
  stage.Portal().Switches().Clear();
  const auto board = Now().Board;
  Table().CutLineOf(m_controller->Me());
  stage.Run(1.5_s);
  stage.Shot("the line is lost");
  stage.RunUntil([&] { return m_controller->IsInStep(); });
  EXPECT_EQ(Now().Board, board);
  stage.Run(0.5_s);
  stage.Shot("the line is back");
  for (const auto& [name, width] : {std::pair("on a long phone", 2340), std::pair("on a tablet", 1440)}) {
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.3_s);
    stage.Shot(name);
  }
  stage.Scenes().Window().resize(1920, 1080);
  PlayUntil([&] { return Shown().Over.Is.has_value(); });
  stage.Run(2_s);
  stage.Shot("result");
  stage.Click("BTN_Help");
  stage.Run(0.7_s);
  stage.Shot("help");
}

TEST_F(AtPoker, WhatIsTickedIsDoneAtMyTurnAndWhoDozesIsPlayedFor) {
  SitDown();
  PlayUntil([&] { return stage.Find("BTN_AheadAny") != nullptr; });
  stage.Run(1_s);
  const auto haveCalled = [&] { return Now().Mine()->Last == poker::PLAYER_ACTION_CALL; };
  ASSERT_FALSE(haveCalled());
  stage.Click("BTN_AheadFold");
  stage.Click("BTN_AheadAny");  // one takes the other's place
  EXPECT_EQ(m_controller->property("ahead").toInt(), poker::PokerController::CallAny);
  stage.Shot("call any");
  EXPECT_TRUE(stage.RunUntil(
      [&] { return haveCalled() || (Shown().MayPlay() && Now().May(poker::PLAYER_ACTION_CHECK)); }, 30_s));

  PlayUntil([&] { return Now().MayPlay(); });
  int turns = 0;
  bool isMine = false;
  const auto countTurns = [&] {
    const bool wasMine = std::exchange(isMine, Now().MayPlay());
    turns += isMine && !wasMine;
  };
  EXPECT_TRUE(stage.RunUntil(
      [&] {
        countTurns();
        return stage.Shows("Se acabó el tiempo: jugamos por ti. Si faltas más turnos, descansas");
      },
      15_s));
  stage.Run(0.5_s);
  stage.Shot("played for me");
  EXPECT_TRUE(stage.RunUntil(
      [&] {
        countTurns();
        return Now().DoIRest();
      },
      600_s));
  EXPECT_EQ(turns, 4);
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("Estás descansando"));
}

// The second tap falls on what has come in the button's place.
TEST_F(AtPoker, ADoubleTapDoesNoMoreThanOne) {
  SitDown();
  PlayUntil([&] { return m_controller->property("view") == "turn" && Shown().MayRaise(); });
  stage.Run(0.5_s);
  stage.DoubleClick("BTN_Raise");
  EXPECT_TRUE(m_controller->property("isRaising").toBool());
  EXPECT_EQ(m_controller->property("amount").toLongLong(), Now().LeastBet());
  stage.Run(0.5_s);
  stage.Press(Qt::Key_Escape);
  EXPECT_FALSE(m_controller->property("isRaising").toBool());
  stage.Click("BTN_Raise");
  stage.Run(0.5_s);
  stage.DoubleClick("BTN_Confirm");
  stage.Run(0.5_s);
  EXPECT_EQ(m_controller->property("ahead").toInt(), 0);
  for (const char* button : {"BTN_Call", "BTN_Fold"}) {
    PlayUntil([&] { return m_controller->property("view") == "turn" && stage.Find(button); });
    stage.DoubleClick(button);
    stage.Run(0.5_s);
    EXPECT_EQ(m_controller->property("ahead").toInt(), 0) << button;
  }
}

// Whoever touches a box for the next turn just as it begins pays no price that they haven't read.
TEST_F(AtPoker, ATouchFromBeforeMyTurnCostsNothing) {
  SitDown();
  for (const char* button : {"BTN_Call", "BTN_Raise"}) {
    const auto isThere = [&] {
      if (stage.Find(button)) return true;
      Act();  // nothing to pay in this turn
      return false;
    };
    ASSERT_TRUE(stage.RunUntil(isThere, 120_s));
    stage.Click(button, 0.05_s);
    EXPECT_TRUE(Now().MayPlay() && !m_controller->property("isRaising").toBool()) << button;
    stage.Run(0.5_s);
    stage.Click("BTN_Fold");
    stage.Run(0.5_s);
  }
}

TEST_F(AtPoker, WhoeverChatsPlaysOn) {
  SitDown("POKER_MADRID", 0, "de");
  for (const auto& [name, width] : {std::pair{"wide", 2340}, {"narrow", 1440}, {"usual", 1920}}) {
    PlayUntil([&] { return m_controller->property("view") == "ahead" || Shown().Over.Is; });
    stage.Scenes().Window().resize(width, 1080);
    stage.Run(0.3_s);
    stage.Click("BTN_Chat");
    stage.Run(0.5_s);
    if (width == 2340) stage.Type("INP_Writer", "Hallo");
    ASSERT_TRUE(stage.RunUntil([&] { return m_controller->property("view") == "turn" && Shown().MayRaise(); }, 120_s));
    stage.Run(0.6_s);
    stage.Shot(std::string("beside the chat, ") + name);
    stage.Click("BTN_Raise");
    stage.Run(0.6_s);
    stage.Shot(std::string("raise beside the chat, ") + name);
    stage.Click("BTN_CloseRaise");
    stage.Run(0.6_s);
    stage.Click("BTN_Fold");
    stage.Run(0.5_s);
    EXPECT_FALSE(Now().MayPlay());
    auto* chat = stage.Scenes().FindComponent<tables::ChatController>();
    EXPECT_TRUE(chat->property("isOut").toBool());
    EXPECT_EQ(chat->property("draft").toString(), "Hallo");
    stage.Click("BTN_HideChat");
    stage.Run(0.5_s);
  }
}

TEST_F(AtPoker, FromTheLobbyOneFindsCompany) {
  SignIn("es", 7, 400'000'000);
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM, "poker");
  stage.Shot("lobby");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.1_s);
  stage.Shot("lobby in German");
  stage.Click("BTN_Autoplay");
  Arrive("PokerTable");
  m_controller = m_table;
  EXPECT_TRUE(stage.RunUntil([&] { return Now().IsRunning; }, 10_s));
  stage.Run(1_s);
  stage.Shot("at the table");
  stage.Click("BTN_Home");
  stage.Run(0.5_s);
  stage.Shot("leave?");
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("PokerTable"); }));
}

// Seats have a price there instead of a bet.
TEST_F(AtPoker, InTheRoomsOneSeesWhoSitsWhereAndChoosesATable) {
  SignIn("es", 7, 60'000);
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM, "poker");
  stage.Click("BTN_Rooms");
  stage.Run(2_s);
  stage.Shot("rooms");
  stage.Click("BTN_Room");  // the last is for the rich
  stage.Run(1_s);
  stage.Shot("high stakes");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("CONFIRM_ENTER_DEAR_ROOM")));
  stage.Click("BTN_Success");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_Join") != nullptr; }, 10_s));
  stage.Run(2_s);
  stage.Shot("dear tables");
  stage.Click("BTN_Join");
  stage.Run(1_s);
  EXPECT_TRUE(stage.IsOpen(core::SceneUtils::OutOfChipsPopupScene));
  stage.Press(Qt::Key_Escape);
  stage.Run(1_s);
  stage.Click("BTN_NewTable");
  stage.Run(0.5_s);
  stage.Shot("nothing cheap here");
  EXPECT_TRUE(stage.Shows("500.000"));
  stage.Click("BTN_NextOption");
  stage.Click("BTN_NextOption");  // of two
  stage.Run(0.2_s);
  EXPECT_TRUE(stage.Shows("500.000"));
  stage.Click("BTN_Back");
  stage.Run(1_s);

  stage.Click("BTN_Back");
  stage.Run(1_s);
  stage.Click("BTN_CreatePrivate");
  stage.Run(0.5_s);
  stage.Type("FLD_RoomName", "Hoy: 21:30");
  stage.Type("FLD_RoomPassword", "sesame");
  stage.Click("BTN_EnterPrivate");
  ASSERT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_NewTable") != nullptr; }, 10_s));
  stage.Run(0.5_s);
  stage.Click("BTN_NewTable");
  stage.Run(1_s);
  stage.Click("BTN_NextOption");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.5_s);
  stage.Shot("new table");
  EXPECT_TRUE(stage.Shows("20.000"));
  stage.Click("BTN_Make");
  Arrive("PokerTable");
  EXPECT_EQ(stage.Get<friends::PresenceSession>().OwnActivity().meta().at("RoomName"), "Hoy: 21:30");
  EXPECT_EQ(m_table->property("room").toInt(), 1);
  stage.Click("BTN_Home");
  stage.Run(1_s);
  if (stage.Find("BTN_Success")) stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return stage.Find("BTN_NewTable") != nullptr; }, 10_s)) << "not back in the room";
}

// Another portal may have more rooms than one sees at a glance.
TEST_F(AtPoker, ManyRoomsCanBeFiltered) {
  SignIn("de", 7, 60'000);
  stage.Portal().On<rpc::Settings::Settings>([](const auto&, const auto&) {
    quillongames::api::game::SettingsResponse response;
    for (int i = 5; i >= 0; --i) {
      auto& room = *response.add_settings();
      room.set_setting_id("poker:" + std::to_string(i));
      room.set_name(rules::poker::Rooms()[size_t(i) % 4].Name);
      poker::MatchSettings settings;
      settings.set_max_players(i % 2 ? 9 : 5);
      settings.set_big_blind_amount(uint64_t(i + 1) * 20);
      settings.set_access_amount(uint64_t(i + 1) * 1'000);
      settings.set_bet_limit(uint32_t(i + 1) * 20'000);
      room.mutable_configuration()->PackFrom(settings);
    }
    return response;
  });
  tables::OpenLobby(stage, portal::liveops_api::GAME_TYPE_POKER_TEXAS_HOLDEM, "poker");
  const auto shown = [&] {
    QStringList rooms;
    for (const auto& room : stage.Scenes().FindComponent<tables::RoomCardsController>()->property("rooms").toList())
      rooms.append(room.toMap()["access"].toString());
    return rooms.join(u' ').toStdString();
  };
  EXPECT_EQ(shown(), "1000 2000 3000 4000 5000 6000");
  stage.Click("BTN_Access");
  stage.Run(0.2_s);
  stage.Click("SLD_Access");  // in its middle
  stage.Run(0.5_s);
  stage.Shot("from 4.000");
  EXPECT_EQ(shown(), "4000 5000 6000");
  stage.Click("BTN_Filter");  // tables for five
  stage.Run(0.2_s);
  EXPECT_EQ(shown(), "5000");
  stage.Click("BTN_Access");
  stage.Run(0.2_s);
  EXPECT_EQ(shown(), "1000 3000 5000");
  stage.Click("BTN_Help");
  stage.Run(0.5_s);
  stage.Shot("what they mean");
}

TEST_F(AtPoker, ATouchedFaceCanBeLikedAndDisliked) {
  SitDown("POKER_MADRID", 0, "de");
  for (const auto& seat : m_controller->property("seats").toList()) {
    const auto one = seat.toMap();
    if (one["id"].toString().isEmpty() || one["isMe"].toBool()) continue;
    stage.Click("SEAT_" + one["position"].toString().toStdString());
    stage.Run(0.7_s);
    stage.Shot("menu at " + one["position"].toString().toStdString());
    stage.Click("BTN_Dislike");
    stage.Run(1_s);
    EXPECT_FALSE(stage.Find("BTN_Dislike"));
    const auto votes = stage.Portal().ArrivalsOf<rpc::Profile::VoteReputation>();
    ASSERT_FALSE(votes.empty());
    const auto vote = votes.back().As<quillongames::api::profile::VoteReputationRequest>();
    EXPECT_EQ(vote.target_user_id(), one["id"].toString().toStdString());
    EXPECT_EQ(vote.vote(), quillongames::api::profile::VOTE_NEGATIVE);
  }
}

// The table closes when the last one of the people has gone: that must not hide why.
TEST_F(AtPoker, WhoLosesAllIsToldSo) {
  SitDown("POKER_MONTECARLO", 10'000);
  EXPECT_EQ(m_controller->property("room").toInt(), 1);
  m_isReckless = true;
  PlayUntil([&] { return stage.Shows("No te quedan fichas para esta mesa."); });
  stage.Run(1_s);
  stage.Shot("out of chips");
  stage.Click("BTN_Success");
  EXPECT_TRUE(stage.RunUntil([&] { return !stage.IsOpen("PokerTable"); }));
}

STORY(PokerTutorial, TellsTheRules) { tables::ReadTutorial(stage, "PokerTutorialScene"); }

}  // namespace
