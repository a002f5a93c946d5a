// A table's frame with a stand-in game: what every player sees at every table.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/storage/player_pref_service.h"
#include "engine/device.h"
#include "engine/doors/analytics.h"
#include "localportal/accounts/accounts.h"
#include "portal/events.h"
#include "profile/user_session_data.h"
#include "quillongames/api/profile/profile.rpc.h"
#include "rules/refusals.h"
#include "shell/popup/question_controller.h"
#include "tables/chat/chat_place.h"
#include "tables/frame/calls.h"
#include "tables/frame/invite_list_controller.h"
#include "tables/frame/table_friends.h"
#include "tables/frame/table_on_stage.h"
#include "tables/lobby/entrance.h"
#include "telemetry/start.h"

using namespace standin;

namespace {

struct Table : TableOnStage {};

TEST_F(Table, WaitsForCompany) {
  Seat(2);
  Record.mutable_options()->set_private_(true);
  SitDown();
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().size(), 1u);
  EXPECT_TRUE(stage.Shows("Esperando jugadores"));
  EXPECT_TRUE(stage.Shows("2 de 4 están aquí"));
  stage.Shot("waiting");
  Speak("de");
  stage.Shot("waiting-de");
}

// A notch at the left and rounded corners: the buttons stand beside them, also next to the chat, which does the same.
TEST_F(Table, KeepsItsButtonsClearOfANotch) {
  stage.Get<engine::Device>().Pretend([](auto& facts) { facts.Insets = {132, 0, 60, 0}; });
  stage.Scenes().Window().resize(2532, 1080);
  SitDown();
  const auto spanOf = [&](const char* button) {
    const auto* item = stage.Find(button);
    return std::pair(item->mapToScene({0, 0}).x(), item->mapToScene({item->width(), 0}).x());
  };
  EXPECT_EQ(spanOf("BTN_Home").first, 132 + 28);
  EXPECT_EQ(spanOf("BTN_Settings").second, 2532 - 60 - 28);
  stage.Shot("beside a notch");
  stage.Click("BTN_Chat");
  stage.Run(1_s);
  EXPECT_EQ(spanOf("BTN_Sound").second, 2532 - 60 - 460 - 28);
  stage.Shot("beside a notch and the chat");
}

TEST_F(Table, KeepsThePlayerOnTheBarsTabHoweverTheyCame) {
  struct : engine::Owner {
  } listener;
  std::vector<bool> told;
  stage.Get<core::UiBus>().On<portal::OnHUDProfileVisibility>(
      &listener, [&](const portal::OnHUDProfileVisibility& event) { told.push_back(event.alwaysVisible); });
  SitDown();
  ASSERT_FALSE(told.empty());
  EXPECT_TRUE(told.back());
}

TEST_F(Table, ShowsTurnsAndSpeech) {
  SitDown();
  Push(TurnOf(0, 10));
  Chat(Who(2), "InGameEmoji_laugh");
  Chat(Who(1), "¡Última carta!");
  stage.Run(1_s);
  stage.Shot("turn");
  EXPECT_TRUE(stage.Shows("¡Última carta!"));
  stage.Run(5_s);
  EXPECT_FALSE(stage.Shows("¡Última carta!"));
  stage.Shot("last-seconds");

  DiscardedEvent discard;
  discard.set_player_id(Who(3));
  Push(discard);
  stage.Run(0.2_s);
  stage.Shot("shines");

  stage.Click("BTN_Emoji");
  stage.Run(0.5_s);
  stage.Shot("emoji");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_Emoji_party"));
  stage.Click("BTN_Emoji");
  stage.Run(0.5_s);
  stage.Click("BTN_Emoji_party");
  stage.Run(0.6_s);
  stage.Shot("my-emoji");
}

// On the table's stream, in its channel, or both ways.
TEST_F(Table, SaysEachLineOfTheChatOnce) {
  SitDown();
  const auto say = [&](const std::string& id, bool isInChannel) {
    if (isInChannel)
      return stage.Get<tables::ChatPlace>().OnSaid({.Id = id, .messageText = id + "!", .userId = Who(1)});
    group::chat::Message message;
    message.set_id(id);
    message.set_sender(Who(1));
    message.set_content(id + "!");
    Tell(message);
    stage.Run(0.1_s);
  };
  say("one", true);
  say("one", false);
  say("two", false);
  say("two", true);
  stage.Run(0.3_s);
  stage.Shot("said once");
  EXPECT_TRUE(stage.Shows("one!\ntwo!"));
}

TEST_F(Table, LetsEverybodyFinishAlsoAfterAReturn) {
  SitDown();
  Chat(Who(1), "¡Hola!");
  stage.Run(1.2_s);
  stage.Get<core::UiBus>().Send(core::OnWebAutoRefresh{});
  stage.Run(0.3_s);
  EXPECT_FALSE(stage.Shows("¡Hola!"));
  Chat(Who(1), "¿Seguimos?");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¿Seguimos?"));
}

TEST_F(Table, AsksBeforeItIsLeft) {
  SitDown();
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¿Salir del juego?"));
  stage.Shot("exit");
  // The portal closes the table meanwhile.
  group::TerminatedEvent event;
  Push(event);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("La mesa está cerrada"));
}

TEST_F(Table, TellsWhoLosesTheirSeat) {
  Seat(2);
  SitDown();
  group::LeftEvent event;
  event.set_player_id(Who(0));
  Push(event);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("juegas en otra mesa")) << "perhaps with another device";
}

// The bar doesn't know yet that the chips have gone.
TEST_F(Table, TellsWhoCanNoLongerPayForTheirSeat) {
  Game.set_started(false);
  SitDown();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto me = *accounts.WithId(Who(0));
  ASSERT_GE(stage.Get<profile::UserSessionData>().Chips, 1000);
  accounts.Pay(me.Id, -me.Chips);
  group::LeftEvent event;
  event.set_player_id(Who(0));
  Push(event);
  Push(group::TerminatedEvent());  // which is not why
  stage.Run(1_s);
  stage.Shot("too dear");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_TOO_DEAR")));
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("TABLE_CLOSED_TITLE"))) << "the others play on";
  EXPECT_EQ(stage.Get<profile::UserSessionData>().Chips, 0);
}

// They have sat down elsewhere with another device, and paid there, too.
TEST_F(Table, TellsNobodyWhoPlaysThatTheyCannotPay) {
  SitDown();
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  const auto me = *accounts.WithId(Who(0));
  accounts.Pay(me.Id, -me.Chips);
  group::LeftEvent event;
  event.set_player_id(Who(0));
  Push(event);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("juegas en otra mesa"));
}

// To come back would drive out the other device, and to leave would cost it the seat.
TEST_F(Table, GoesOnWhereItWasOpenedLast) {
  SitDown();
  EndLine(engine::Status::Aborted, rules::refusals::OpenedElsewhere);
  stage.Run(3_s);
  stage.Shot("elsewhere");
  EXPECT_TRUE(stage.Shows("Sigue allí"));
  stage.Click("BTN_Success");
  stage.Run(3_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Leave>().empty());
}

// The match was over before the line came back, and its table has gone.
TEST_F(Table, TellsWhoComesBackTooLateWhereTheirPrizeIs) {
  SitDown();
  EndLine(engine::Status::Unavailable, "the line was cut");
  stage.Portal().Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Aborted, 9, "no such table");
  stage.Run(5_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY")));
  Speak("de");
  stage.Shot("ended-de");
}

// … or still stands, since somebody has stayed for the next one.
TEST_F(Table, TellsTheSameWhereOthersGoOn) {
  SitDown();
  EndLine(engine::Status::Unavailable, "the line was cut");
  Record.mutable_members()->DeleteSubrange(0, 1);
  Record.mutable_players()->DeleteSubrange(0, 1);
  Game.clear_positions();
  Game.set_started(false);
  stage.Run(5_s);
  stage.Shot("ended");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_ENDED_AWAY")));
  EXPECT_FALSE(stage.Portal().ArrivalsOf<rpc::Profile::Get>().empty()) << "the bar holds the prize";
}

TEST_F(Table, SpeaksOfNoPrizeToWhoOnlyWaitedForCompany) {
  Seat(1);
  SitDown();
  EndLine(engine::Status::Unavailable, "the line was cut");
  stage.Portal().Switches().Fail(rpc::Grouping::Watch::Path, engine::Status::Aborted, 9, "no such table");
  stage.Run(5_s);
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("TABLE_CLOSED")));
}

// It goes on there, though nobody here can see it.
TEST_F(Table, KeepsTheSeatIfThereIsNoNewPicture) {
  SitDown();
  stage.Portal().Switches().Fail(rpc::Grouping::Sync::Path, engine::Status::Internal, 99);
  stage.Get<core::UiBus>().Send(core::OnWebAutoRefresh());
  stage.RunUntil([&] { return stage.IsOpen("QuestionScene"); });
  stage.Run(0.5_s);
  stage.Click("BTN_Success");
  stage.Run(3_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Leave>().empty());
}

TEST_F(Table, ComesBackAfterALostLine) {
  SitDown();
  stage.Portal().Stop();
  stage.Run(6_s);
  EXPECT_TRUE(stage.Shows("Enseguida vuelves a tu mesa…"));
  stage.Shot("reconnecting");
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¿Salir del juego?"));
  stage.Shot("leave meanwhile");
  Speak("de");
  stage.Shot("leave meanwhile-de");
  Speak("es");
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  stage.Portal().Start();
  stage.Run(10_s);
  EXPECT_FALSE(stage.Shows("Enseguida vuelves a tu mesa…"));
}

// For the statistics of each game.
TEST_F(Table, CountsEachLostLineOnceAndHowItEnded) {
  telemetry::Start();
  SitDown();
  const auto told = [this] {
    std::string outages;
    for (const auto& call : stage.Get<engine::PlayEngineAnalytics>().Calls())
      if (const auto at = call.find("connection_"); at != call.npos)
        outages += call.substr(at + 11, call.find(' ', at) - at - 10);
    return outages;
  };
  stage.Get<core::UiBus>().Send(core::OnWebAutoRefresh());
  stage.Run(1_s);
  EXPECT_EQ(told(), "") << "no line was lost";

  stage.Portal().Stop();
  stage.Run(6_s);
  stage.Portal().Start();
  stage.Portal().Switches().Fail(rpc::Grouping::Sync::Path, engine::Status::Internal, 1);  // read at the second try
  stage.Run(10_s);
  EXPECT_EQ(told(), "lost reconnecting recovered ");

  EndLine(engine::Status::Unavailable, "the line was cut");
  stage.Portal().Switches().Fail(rpc::Grouping::Sync::Path, engine::Status::Internal, 99);
  stage.Run(10_s);
  EXPECT_EQ(told(), "lost reconnecting recovered lost reconnecting recovered_failed ");
}

// A long match, or several in a row.
TEST_F(Table, KeepsTheWayBackOpenFromEachMatchOn) {
  auto& kept = stage.Get<core::PlayerPrefService>();
  kept.SetString(tables::Entrance::IN_GAME_FLAG_KEY, "rummy");
  kept.SetString(core::PlayerPrefUtils::ReconnectGroupIdKey, Id);
  Game.set_started(false);
  SitDown();
  const auto isOpen = [&] { return stage.Get<tables::Entrance>().TableToReturnTo("rummy") == Id; };
  EXPECT_FALSE(isOpen());
  Push(MatchStartedEvent());
  EXPECT_TRUE(isOpen());
  stage.Loop().SetUtc(stage.Loop().Utc() + std::chrono::hours(2));  // or its clock was slow
  EXPECT_TRUE(isOpen());
  Push(MatchEndedEvent());
  EXPECT_FALSE(isOpen());
  Push(MatchStartedEvent());
  EXPECT_TRUE(isOpen());
}

TEST_F(Table, AShortOutageCostsNobodyTheirMove) {
  SitDown();
  auto& line = stage.Portal().Switches();
  line.Fail(rpc::Rummy::DrawFromDeck::Path, engine::Status::Unavailable, 99);
  stage.Portal().On<rpc::Rummy::DrawFromDeck>([this](const auto&, const auto&) {
    Tell(TurnOf(1));
    return DrawFromDeckResponse();
  });
  auto* table = stage.Scenes().FindComponent<Controller>();
  table->Draw();
  stage.Run(1_s);
  line.Clear();
  stage.Run(1_s);
  EXPECT_EQ(table->Now().Playing, Who(1));
}

TEST_F(Table, IsLostIfTheMatchIsOver) {
  stage.Portal().On<rpc::Grouping::Ready>([](const auto&, const auto&) -> localportal::Answer<group::ReadyResponse> {
    return localportal::Refusal{engine::Status::FailedPrecondition, rules::refusals::TooLate};
  });
  SitDown();
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
}

TEST_F(Table, IsLostIfItsMatchDoesNotSeatMe) {
  Game.mutable_positions()->erase(0);
  SitDown();
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
}

TEST_F(Table, TellsWhatHasHappenedBeforeTheGameGivesAdvice) {
  SitDown();
  Push(TurnTimedOutEvent());
  Push(TurnOf(0, 10));
  stage.Run(2_s);
  const auto notice = [this] { return stage.Scenes().FindComponent<Controller>()->property("notice").toMap(); };
  EXPECT_EQ(notice()["key"].toString(), QStringLiteral("READY"));
  stage.Run(2_s);
  EXPECT_EQ(notice()["key"].toString(), QStringLiteral("GENERIC_WATCH"));
}

// A closed lid: all comes at once, and it is my turn already.
TEST_F(Table, PlaysOnlyTheLastSecondsToWhoComesBack) {
  SitDown();
  const auto& table = *stage.Scenes().FindComponent<Controller>();
  const auto miss = [&](int turns) {
    DiscardedEvent discard;
    discard.set_player_id(Who(1));
    for (int i = 0; i < turns; ++i) Tell(discard);
    Push(TurnOf(0));
  };
  miss(5);
  stage.Run(4_s);
  EXPECT_NE(table.Shown().Playing, Who(0));
  stage.Run(1.5_s);
  EXPECT_EQ(table.Shown().Playing, Who(0));
  miss(40);
  stage.Run(12_s);
  EXPECT_EQ(table.Shown().Playing, Who(0));

  stage.Scenes().Window().showMinimized();  // nobody has seen any of it
  stage.Run(0.1_s);
  miss(5);
  EXPECT_EQ(table.Shown().Playing, Who(0));
}

// The portal has told of the turn while the device slept.
TEST_F(Table, ShowsWhatIsLeftOfATurnToWhoComesBack) {
  SitDown();
  Repeats = [this] { Tell(TurnOf(0, 5)); };
  stage.Loop().Step(15);
  Tell(TurnOf(0, 20));
  stage.Run(2_s);
  const double left = stage.Scenes().FindComponent<Controller>()->property("turnLeft").toDouble();
  EXPECT_GT(left, 0);
  EXPECT_LE(left, 5);
}

// News and requests never cover cards or the clock.
TEST_F(Table, KeepsNewsUntilTheRoundIsOver) {
  SitDown();
  struct Sender : engine::Owner {
    ~Sender() { EndLife(); }
  } sender;
  stage.Get<shell::News>().Show<shell::QuestionController>(&sender, {.title = "gift"});
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("QuestionScene"));
  EndRound();
  stage.Run(3_s);
  EXPECT_TRUE(stage.IsOpen("QuestionScene"));
}

TEST_F(Table, InvitesAFriendToASeat) {
  auto& friends = PutFriends();
  Seat(2);
  Record.mutable_options()->set_private_(true);
  SitDown();
  stage.Click("BTN_Invite_2");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Shows("Carl")) << "who sits here already";
  stage.Shot("friends");
  Speak("de");
  stage.Shot("friends-de");
  Speak("es");
  stage.Type("FLD_Friend", "Amelie ");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Shows("Carmen"));
  stage.Click("BTN_InviteFriend");
  stage.Run(0.4_s);
  stage.Shot("not invited");
  EXPECT_TRUE(stage.Shows("No se pudo invitar"));
  stage.Click("BTN_InviteFriend");
  stage.Run(0.6_s);
  stage.Shot("invited");
  EXPECT_TRUE(stage.Shows("¡Invitación enviada!"));
  EXPECT_FALSE(stage.Shows("Amélie"));
  EXPECT_THAT(friends.Asked, testing::ElementsAre("f2 to 2", "f2 to 2"));
}

TEST_F(Table, ClosesTheFriendsOnceTheirSeatIsTaken) {
  PutFriends();
  Seat(2);
  Record.mutable_options()->set_private_(true);
  SitDown();
  stage.Click("BTN_Invite_2");
  for (const int position : {3, 2}) {
    tables::OnGroupDataChangedEvent changed{Record};
    changed.group.add_members()->set_position(uint32_t(position));
    stage.Get<core::F7nBus>().Send(changed);
    stage.Run(0.5_s);
    EXPECT_EQ(stage.Find("BTN_InviteFriend") != nullptr, position == 3) << position;
  }
}

// Where nobody chooses a seat, none could say it.
TEST_F(Table, TellsOfAnInvitationToAnySeat) {
  PutFriends();
  SitDown();
  for (const char* told : {"FRIEND_INVITED_FAILED", "FRIEND_INVITED"}) {
    stage.Scenes().FindComponent<tables::InGameInviteListController>()->Show(tables::Entrance::AnySeat, false);
    stage.Run(0.5_s);
    stage.Click("BTN_InviteFriend");
    stage.Run(0.6_s);
    EXPECT_TRUE(stage.IsOpen("ToastsScene"));
    EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get(told)));
    stage.Run(4_s);
  }
}

TEST_F(Table, InvitesAFriendAsAPartnerFirst) {
  Game.mutable_options()->set_express(true);
  Record.mutable_options()->set_private_(true);
  Game.set_started(false);
  Game.clear_positions();
  (*Game.mutable_positions())[1] = Who(0);  // 0 beside me is free, and so is 2, which comes first
  (*Game.mutable_positions())[3] = Who(3);
  const auto& friends = PutFriends();
  SitDown();
  stage.Click("BTN_Invite");
  stage.Run(0.5_s);
  stage.Click("BTN_InviteFriend");
  EXPECT_THAT(friends.Asked, testing::ElementsAre(testing::EndsWith(" to 0")));
}

TEST_F(Table, OpensToEverybodyIfItsOwnerWantsSo) {
  Seat(1);
  Record.mutable_options()->set_private_(true);
  SitDown();
  stage.Click("BTN_PrivateHelp");
  stage.Run(0.3_s);
  stage.Shot("what private means");
  EXPECT_TRUE(stage.Shows(shell::MobileLocalization::Get("PRIVATE_TABLE_MEANS")));
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Shot("in German");
  stage.Get<shell::MobileLocalization>().SetLanguage("es");
  stage.Press(Qt::Key_Escape);
  stage.Run(0.3_s);
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("PRIVATE_TABLE_MEANS")));
  stage.Click("BTN_PrivateHelp");
  Push(MatchStartedEvent());
  Push(MatchEndedEvent());
  Game.set_started(false);
  stage.Get<core::UiBus>().Send(core::OnWebAutoRefresh{});
  stage.Run(1_s);
  EXPECT_TRUE(stage.Find("TGL_Public"));
  EXPECT_FALSE(stage.Shows(shell::MobileLocalization::Get("PRIVATE_TABLE_MEANS"))) << "a match has begun meanwhile";
  stage.Click("TGL_Public");
  stage.Run(0.5_s);
  stage.Click("BTN_Decline");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::ChangeOptions>().empty());
  stage.Shot("still-private");
  stage.Click("TGL_Public");
  stage.Run(1_s);
  stage.Click("BTN_Success");
  stage.Run(0.5_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::ChangeOptions>().size(), 1u);
  group::OptionsChangedEvent event;
  event.mutable_before()->set_private_(true);
  event.mutable_after();
  Push(event);
  EXPECT_TRUE(stage.Shows("Buscando"));
  EXPECT_FALSE(stage.Find("TGL_Public"));
}

TEST_F(Table, IsInheritedByWhoIsLeftAlone) {
  Seat(2);
  Record.mutable_options()->set_private_(true);
  SitDown();
  EXPECT_FALSE(stage.Find("TGL_Public"));
  group::LeftEvent event;
  event.set_player_id(Who(1));
  event.set_position(1);
  Push(event);
  EXPECT_TRUE(stage.Find("TGL_Public"));
  Seat(2);  // somebody else has come
  Record.mutable_options()->set_private_(true);
  Game.set_started(false);
  stage.Scenes().Unload("ProbeScene");
  stage.Run(1_s);
  SitDown();
  EXPECT_TRUE(stage.Find("TGL_Public")) << "also after a new start";
}

// The portal may have taken the stake, and nobody has told yet.
TEST_F(Table, AsksWhoTurnsBackBeforeItIsSeen) {
  const auto& lobby = PutLobby();
  stage.Portal().Switches().Delay(rpc::Grouping::Sync::Path, 2);
  SitDown();
  stage.Click("BTN_Home");
  stage.Run(0.5_s);
  EXPECT_EQ(lobby.Left, "");
  stage.Run(1.5_s);
  EXPECT_TRUE(stage.Shows("¿Salir del juego?"));
  EXPECT_EQ(lobby.Left, "");
}

TEST_F(Table, LetsGoWhoeverSeesNothingOfIt) {
  const auto& lobby = PutLobby();
  stage.Portal().Switches().Delay(rpc::Grouping::Sync::Path, 5);
  SitDown();
  stage.Click("BTN_Home");
  stage.Run(3.1_s);
  EXPECT_EQ(lobby.Left, "rummy");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().empty()) << "a match would begin without them";
}

TEST_F(Table, IsLeftWithoutAQuestionByWhoOnlyWatches) {
  auto& lobby = PutLobby();
  Record.mutable_members()->DeleteSubrange(0, 1);
  Record.mutable_players()->DeleteSubrange(0, 1);
  SitDown();
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().empty());
  stage.Click("BTN_Home");
  EXPECT_EQ(std::exchange(lobby.Left, {}), "rummy");
  EndRound();
  stage.Run(2_s);
  stage.Shot("scores");
  stage.Click("BTN_LeaveMatch");  // the table covers the way home
  EXPECT_EQ(lobby.Left, "rummy");
}

// A match may end before its last round is called.
STORY(Calls, WhatWasClearedIsNotSaidLater) {
  tables::Calls calls;
  calls.Say("domino-closed", 0.5);
  calls.Clear();
  calls.Say("domino-taking", 0.5);
  stage.Run(1_s);
  const auto& played = stage.Get<engine::Sound>().Played();
  const auto isCalled = [&](const char* call) {
    return std::ranges::any_of(played, [&](const std::string& clip) { return clip.find(call) != clip.npos; });
  };
  EXPECT_FALSE(isCalled("domino-closed"));
  EXPECT_TRUE(isCalled("domino-taking"));
}

}  // namespace
