// A table's frame with a stand-in game: what every player sees at every table.
#include <gmock/gmock.h>

#include "core/event_bus.h"
#include "core/table_lobby.h"
#include "localportal/accounts/accounts.h"
#include "portal/events.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "shell/popup/popup_controller.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/emoji_panel.h"
#include "tables/frame/table_friends.h"
#include "tables/frame/table_on_stage.h"
#include "tables/service/group_service.h"

using namespace stage::literals;
using namespace standin;
namespace group = tables::group;

namespace {

const std::string Id = "01J8QZ7F3K";

// The portal says here what a story wants to see, and the stand-in game shows it.
class AtTable : public stage::Story {
 protected:
  void SetUp() override {
    m_me = stage::SignIn(stage).UserId;
    auto& portal = stage.Portal();
    portal.OnWatch<rpc::Grouping::Watch>([this](const auto&, const auto&, auto line) { m_lines.assign(1, line); });
    portal.On<rpc::Grouping::Join>([this](const auto&, const auto&) {
      group::JoinResponse response;
      *response.mutable_group() = Table;
      return response;
    });
    portal.On<rpc::Grouping::Sync>([this](const auto&, const group::SyncRequest& request) {
      group::SyncEvent event;
      event.set_request_id(request.request_id());
      *event.mutable_group() = Table;
      event.mutable_match()->PackFrom(Game);
      Tell(event);
      if (Repeats) Repeats();
      return group::SyncResponse();
    });
    portal.On<rpc::Grouping::Ready>([](const auto&, const auto&) { return group::ReadyResponse(); });
    portal.On<rpc::Grouping::ChangeMeta>([](const auto&, const auto&) { return group::ChangeMetaResponse(); });
    portal.On<rpc::Grouping::Conclude>([](const auto&, const auto&) { return group::ConcludeResponse(); });
    portal.On<rpc::Rummy::ReadyForNextRound>([](const auto&, const auto&) { return ReadyForNextRoundResponse(); });
    portal.On<rpc::Rummy::SubmitRematchVote>([](const auto&, const auto&) { return SubmitRematchVoteResponse(); });
    portal.On<rpc::Grouping::ChangeOptions>([](const auto&, const auto&) { return group::ChangeOptionsResponse(); });
    portal.On<rpc::GroupChat::SendMessage>([this](const auto&, const group::chat::SendMessageRequest& request) {
      Chat(request.sender(), request.content());
      return group::chat::SendMessageResponse();
    });
    Seat(4);
    Begin();
  }

  // Who sits there, and whether they play.
  void Seat(int seated) {
    Table = {};
    Table.set_id(Id);
    Table.set_game_id("rummy");
    (*Table.mutable_meta())["game_metakey_selected_bet"] = "1000";
    MatchDescriptor descriptor;
    descriptor.mutable_options()->set_points(100);
    Table.mutable_match_descriptor()->PackFrom(descriptor);
    Game = {};
    Game.mutable_options()->set_max_members(4);
    Game.mutable_options()->mutable_turn_time()->set_seconds(30);
    Game.set_reward(seated * 1000);
    const std::vector<std::string> names = {"Lucy M.", "Grandma Pilar", "Marco_77", "João"};
    for (int i = 0; i < seated; ++i) {
      auto& member = *Table.add_members();
      member.set_position(uint32_t(i));
      member.mutable_player()->set_id(Who(i));
      member.mutable_player()->set_name(names[size_t(i)]);
      member.mutable_player()->set_avatar_url(stage.Portal().Get<localportal::Http>().Address() + "/art/face" +
                                              std::to_string(i + 1) + ".png");
      *Table.add_players() = member.player();
      (*Game.mutable_positions())[uint32_t(i)] = Who(i);
    }
  }
  void Begin() { Game.set_started(true); }
  std::string Who(int seat) const { return seat == 0 ? m_me : "p" + std::to_string(seat); }

  void SitDown() {
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(Id, {});
    group::JoinRequest request;
    request.set_group_id(Id);
    groups.Join(request, {});
    const auto opening = stage.Scenes().Load("ProbeScene");
    stage.RunUntil([&] { return opening.IsDone() && groups.currentGroupId == Id && !m_lines.empty(); });
    static const int type = qmlRegisterType<Controller>("standin", 1, 0, "StandInController");
    ASSERT_GE(type, 0);
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData(R"(
import QtQuick
import tables
import standin
Item {
    anchors.fill: parent
    StandInController { id: controller }
    MatchFrame { controller: controller }
})",
                      QUrl(QStringLiteral("qrc:/rooms/tables/StandIn.qml")));
    auto* item = qobject_cast<QQuickItem*>(component.beginCreate(stage.Scenes().Qml().rootContext()));
    ASSERT_TRUE(item) << component.errorString().toStdString();
    item->setParent(opening.Loaded());
    item->setParentItem(opening.Loaded());
    component.completeCreate();
    stage.Run(1_s);
  }

  template <class Event>
  void Tell(const Event& event) {
    group::WatchResponse pushed;
    pushed.set_group_id(Id);
    pushed.mutable_event()->PackFrom(event);
    m_lines.back()(pushed);
  }
  template <class Event>
  void Push(const Event& event) {
    Tell(event);
    stage.Run(0.1_s);
  }
  void Chat(const std::string& sender, const std::string& text) {
    group::chat::Message message;
    message.set_sender(sender);
    message.set_content(text);
    Tell(message);
  }
  RoundEndedEvent RoundOver(int out = -1) const {
    RoundEndedEvent event;
    event.set_winner(Who(0));
    for (int i = 0; i < 4; ++i) {
      (*event.mutable_round_points())[Who(i)] = uint32_t(i * 10);
      (*event.mutable_match_points())[Who(i)] = uint32_t(20 + i * 10);
    }
    if (out >= 0) event.add_ko_players(Who(out));
    return event;
  }
  void EndRound(int out = -1) { Push(RoundOver(out)); }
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
  void Speak(const char* language) {
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    stage.Run(0.1_s);
  }

  group::Group Table;
  Match Game;
  std::function<void()> Repeats;  // what the snapshot does not tell

 private:
  std::string m_me;
  std::vector<localportal::PushTo<group::WatchResponse>> m_lines;
};

}  // namespace

#define AT_TABLE(name)                                                                                           \
  class Table_##name : public AtTable {                                                                          \
   protected:                                                                                                    \
    void TestBody() override;                                                                                    \
  };                                                                                                             \
  static const auto* const register_##name = ::testing::RegisterTest(                                            \
      "Table", #name, nullptr, nullptr, __FILE__, __LINE__, []() -> stage::Story* { return new Table_##name; }); \
  void Table_##name::TestBody()

AT_TABLE(WaitsForCompany) {
  Seat(2);
  Table.mutable_options()->set_private_(true);
  SitDown();
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Ready>().size(), 1u);
  EXPECT_TRUE(stage.Shows("Esperando jugadores"));
  EXPECT_TRUE(stage.Shows("2 de 4 están aquí"));
  stage.Shot("waiting");
  Speak("de");
  stage.Shot("waiting-de");
}

AT_TABLE(KeepsThePlayerOnTheBarsTabHoweverTheyCame) {
  struct : engine::Owner {
  } listener;
  std::vector<bool> told;
  stage.Get<core::UiBus>().On<portal::OnHUDProfileVisibility>(
      &listener, [&](const portal::OnHUDProfileVisibility& event) { told.push_back(event.alwaysVisible); });
  SitDown();
  ASSERT_FALSE(told.empty());
  EXPECT_TRUE(told.back());
}

AT_TABLE(ShowsTurnsAndSpeech) {
  SitDown();
  TurnChangedEvent turn;
  turn.set_player_id(Who(0));
  turn.set_seconds(10);
  Push(turn);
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

AT_TABLE(ScoresARoundAndOffersAWayBack) {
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

AT_TABLE(EndsWithAWinAndAVote) {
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

AT_TABLE(TellsTheResultAlsoIfItComesAfterTheScores) {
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

AT_TABLE(EndsWithADefeat) {
  SitDown();
  stage.Click("BTN_Chat");
  EndMatch(2);
  stage.Run(3_s);
  EXPECT_TRUE(stage.Find("BTN_HideChat"));
  stage.Press(Qt::Key_Escape);
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Find("BTN_HideChat")) << "the back key means the chat first";
  stage.Shot("defeat");
}

AT_TABLE(ShowsPairsAsPairs) {
  Game.mutable_options()->set_express(true);
  SitDown();
  stage.Shot("pairs");
  EndRound();
  stage.Run(2_s);
  stage.Shot("scores");
  EndMatch(2);
  stage.Click("BTN_Ready");
  stage.Run(2_s);
  EXPECT_TRUE(stage.Shows("¡Por poco!"));
  stage.Shot("close");
  Speak("de");
  stage.Shot("close-de");
}

AT_TABLE(AsksBeforeItIsLeft) {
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

AT_TABLE(TellsWhoLosesTheirSeat) {
  Seat(2);
  SitDown();
  group::LeftEvent event;
  event.set_player_id(Who(0));
  Push(event);
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("tu asiento está ocupado"));
}

AT_TABLE(ComesBackAfterALostLine) {
  SitDown();
  stage.Portal().Stop();
  stage.Run(6_s);
  EXPECT_TRUE(stage.Shows("Enseguida vuelves a tu mesa…"));
  stage.Shot("reconnecting");
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¿Salir del juego?"));
  stage.Shot("leave meanwhile");
  stage.Click("BTN_Decline");
  stage.Run(1_s);
  stage.Portal().Start();
  stage.Run(10_s);
  EXPECT_FALSE(stage.Shows("Enseguida vuelves a tu mesa…"));
}

AT_TABLE(ShowsTheScoresAtOnceToWhoComesBack) {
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
  const auto loseTheLine = [this] {
    const size_t before = stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size();
    stage.Portal().CutStreams();
    stage.RunUntil([&] { return stage.Portal().ArrivalsOf<rpc::Grouping::Sync>().size() > before; });
    stage.Run(1_s);
  };
  loseTheLine();
  stage.Shot("back");
  EXPECT_TRUE(stage.Find("BTN_Return"));
  // Whoever has gone on already is not asked again.
  stage.Click("BTN_Watch");
  stage.Run(0.5_s);
  loseTheLine();
  stage.Shot("still ready");
  EXPECT_TRUE(stage.Shows("Esperando…"));
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Rummy::ReadyForNextRound>().size(), 1u);
}

// The match ends while nothing is heard: the balance that is read then holds the prize already.
AT_TABLE(CountsAPrizeOnceIfTheLineBreaksAtTheEnd) {
  SitDown();
  struct : engine::Owner {
  } listener;
  auto& accounts = stage.Portal().Get<localportal::Accounts>();
  int64_t chips = accounts.WithId(Who(0))->Chips;
  stage.Get<core::UiBus>().On<portal::OnBalanceUpdated>(&listener, [&](const portal::OnBalanceUpdated& event) {
    chips = event.IsDelta ? chips - event.Balance : event.Balance;
  });
  stage.Portal().CutStreams();
  accounts.Pay(accounts.WithId(Who(0))->Id, 4000);
  Game.set_started(false);
  Repeats = [this] { Tell(MatchOver(0)); };
  stage.RunUntil([&] { return stage.Shows("¡Has ganado!"); }, 20_s);
  stage.Run(3_s);
  EXPECT_EQ(chips, accounts.WithId(Who(0))->Chips);
}

AT_TABLE(IsWonByTheLastOneLeft) {
  SitDown();
  Push(group::BecameConcludableEvent());
  EXPECT_TRUE(stage.Shows("Todos los demás se han ido"));
  stage.Run(7_s);
  Push(TurnTimedOutEvent());
  Push(TurnChangedEvent());
  EXPECT_TRUE(stage.Shows("Todos los demás se han ido")) << "the only word on why one wins";
  stage.Run(2_s);
  EXPECT_EQ(stage.Portal().ArrivalsOf<rpc::Grouping::Conclude>().size(), 1u);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
}

// The house has kept a part of the pot.
AT_TABLE(TellsWhatWasPaidToTheLastOneLeft) {
  SitDown();
  Push(group::BecameConcludableEvent());
  stage.RunUntil([this] { return !stage.Portal().ArrivalsOf<rpc::Grouping::Conclude>().empty(); }, 9_s);
  auto event = MatchOver(0);
  event.set_total(3800);
  Push(event);
  stage.Run(3_s);
  EXPECT_EQ(stage.Scenes().FindComponent<Controller>()->property("end").toMap()["prize"].toInt(), 3800);
}

AT_TABLE(IsWonThoughItClosesMeanwhile) {
  SitDown();
  Push(group::BecameConcludableEvent());
  Push(group::TerminatedEvent());
  stage.Run(1_s);
  EXPECT_FALSE(stage.IsOpen("InGamePopupScene"));
  stage.Run(9_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
}

AT_TABLE(IsWonWithAQuickerPartner) {
  Game.mutable_options()->set_express(true);
  SitDown();
  Push(group::BecameConcludableEvent());
  group::ConcludedEvent event;
  event.set_player_id(Who(1));
  Push(event);
  Push(group::TerminatedEvent());
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  EXPECT_FALSE(stage.IsOpen("InGamePopupScene"));
}

AT_TABLE(IsLostIfTheMatchIsOver) {
  stage.Portal().On<rpc::Grouping::Ready>([](const auto&, const auto&) -> localportal::Answer<group::ReadyResponse> {
    return localportal::Refusal{engine::Status::FailedPrecondition, "over, code(307)"};
  });
  SitDown();
  EXPECT_TRUE(stage.IsOpen("InGamePopupScene"));
}
AT_TABLE(IsLostIfItsMatchDoesNotSeatMe) {
  Game.mutable_positions()->erase(0);
  SitDown();
  EXPECT_TRUE(stage.IsOpen("InGamePopupScene"));
}

AT_TABLE(LetsWhoReturnsVoteForAnotherMatch) {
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

AT_TABLE(TellsTheLobbyOfAVote) {
  SitDown();
  EndMatch(0);
  Push(NextMatchVoteFinishedEvent());
  std::vector<std::string> told;
  for (const auto& arrival : stage.Portal().ArrivalsOf<rpc::Grouping::ChangeMeta>())
    told.push_back(arrival.As<group::ChangeMetaRequest>().meta().at("votationStarted"));
  EXPECT_THAT(told, testing::ElementsAre("true", "false"));
}

AT_TABLE(TellsWhatHasHappenedBeforeTheGameGivesAdvice) {
  SitDown();
  Push(TurnTimedOutEvent());
  TurnChangedEvent turn;
  turn.set_player_id(Who(0));
  turn.set_seconds(10);
  Push(turn);
  stage.Run(2_s);
  const auto notice = [this] { return stage.Scenes().FindComponent<Controller>()->property("notice").toMap(); };
  EXPECT_EQ(notice()["key"].toString(), QStringLiteral("READY"));
  stage.Run(2_s);
  EXPECT_EQ(notice()["key"].toString(), QStringLiteral("GENERIC_WATCH"));
}

// News and requests never cover cards or the clock.
AT_TABLE(KeepsNewsUntilTheRoundIsOver) {
  SitDown();
  struct Sender : engine::Owner {
    ~Sender() { EndLife(); }
  } sender;
  stage.Get<shell::News>().Show<shell::PopupController>(&sender, {.title = "gift"});
  stage.Run(3_s);
  EXPECT_FALSE(stage.IsOpen("PopupScene"));
  EndRound();
  stage.Run(3_s);
  EXPECT_TRUE(stage.IsOpen("PopupScene"));
}

AT_TABLE(InvitesAFriendToASeat) {
  struct Friends : tables::ITableFriends {
    std::vector<tables::OnlineFriend> Online() const override {
      return {{"f1", "Carmen", {}, {}, {}}, {"f2", "Amélie", {}, "Belote", "t2"}, {"f3", "Carl", {}, {}, Id}};
    }
    void InvitePlayerToTable(const std::string& who, int position, bool,
                             engine::Reply<engine::Nothing> reply) override {
      Asked.push_back(who + " to " + std::to_string(position));
      Asked.size() == 1 ? reply.Fail(engine::Status::Unavailable, "gone") : reply.Succeed({});
    }
    std::vector<std::string> Asked;
  };
  auto& friends = static_cast<Friends&>(stage.App().Put<tables::ITableFriends>(std::make_unique<Friends>()));
  Seat(2);
  Table.mutable_options()->set_private_(true);
  SitDown();
  stage.Click("BTN_Invite_2");
  stage.Run(0.5_s);
  EXPECT_FALSE(stage.Shows("Carl")) << "who sits here already";
  stage.Shot("friends");
  Speak("de");
  stage.Shot("friends-de");
  Speak("es");
  stage.Type("FLD_Friend", "am");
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

AT_TABLE(OpensToEverybodyIfItsOwnerWantsSo) {
  Seat(1);
  Table.mutable_options()->set_private_(true);
  SitDown();
  stage.Click("TGL_Public");
  stage.Run(0.5_s);
  stage.Click("BTN_Decline");
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Portal().ArrivalsOf<rpc::Grouping::ChangeOptions>().empty());
  stage.Shot("still-private");
  stage.Click("TGL_Public");
  stage.Run(0.5_s);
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

AT_TABLE(IsInheritedByWhoIsLeftAlone) {
  Seat(2);
  Table.mutable_options()->set_private_(true);
  SitDown();
  EXPECT_FALSE(stage.Find("TGL_Public"));
  group::LeftEvent event;
  event.set_player_id(Who(1));
  event.set_position(1);
  Push(event);
  EXPECT_TRUE(stage.Find("TGL_Public"));
}

AT_TABLE(IsLeftWithoutAQuestionByWhoOnlyWatches) {
  struct Lobby : core::ITableLobby {
    bool IsGameLoaded(const std::string&) const override { return true; }
    void UnloadGameJoinLobbies(const std::string& game, engine::Reply<engine::Nothing> reply) override {
      Left = game;
      reply.Succeed({});
    }
    std::string Left;
  };
  auto& lobby = static_cast<Lobby&>(stage.App().Put<core::ITableLobby>(std::make_unique<Lobby>()));
  Table.mutable_members()->DeleteSubrange(0, 1);
  Table.mutable_players()->DeleteSubrange(0, 1);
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

// A tablet and a long phone.
AT_TABLE(FitsOtherScreens) {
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

TEST(Emoji, ComeNoFasterThanIsFun) {
  // When each is sent, and which one starts the long pause.
  for (const auto& times : std::vector<std::vector<int>>{{0, 2, 4}, {0, 13, 15, 17, 19}}) {
    tables::EmojiPace pace;
    int now = 0;
    for (const int time : times) {
      pace.Pass(time - now);
      now = time;
      EXPECT_FALSE(pace.IsBlocked()) << time;
      pace.Sent();
      pace.Pass(0);
    }
    pace.Pass(2);
    EXPECT_TRUE(pace.IsBlocked());
    pace.Pass(3);
    EXPECT_FALSE(pace.IsBlocked());
  }
}
