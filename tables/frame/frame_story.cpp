// A table's frame with a stand-in game: what every player sees at every table.
#include <gmock/gmock.h>

#include "core/navigation.h"
#include "portal/events.h"
#include "shell/texts/mobile_localization.h"
#include "tables/frame/emoji_panel.h"
#include "tables/frame/table_on_stage.h"
#include "tables/service/group_service.h"

using namespace stage::literals;
using namespace standin;
namespace group = tables::group;

namespace {

class AtTable : public stage::Story {
 protected:
  void SetUp() override {
    m_me = stage::SignIn(stage).UserId;
    static const int type = qmlRegisterType<Controller>("standin", 1, 0, "StandInController");
    (void)type;
    const auto opening = stage.Scenes().Load("ProbeScene");
    stage.RunUntil([&] { return opening.IsDone(); });
    QQmlComponent component(&stage.Scenes().Qml());
    component.setData(R"(
import tables
import standin
import QtQuick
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
    stage.Run(0.1_s);
    Table = engine::Scenes::FindIn<Controller>(item);
  }
  group::Group Record(int seated) {
    group::Group table;
    table.set_id("7F3K0000");
    table.set_game_id("rummy");
    (*table.mutable_meta())["game_metakey_selected_bet"] = "1000";
    const std::vector<std::string> names = {"Lucy M.", "Grandma Pilar", "Marco_77", "João"};
    for (int i = 0; i < seated; ++i) {
      auto& member = *table.add_members();
      member.set_position(uint32_t(i));
      member.mutable_player()->set_id(Who(i));
      member.mutable_player()->set_name(names[size_t(i)]);
      member.mutable_player()->set_avatar_url(stage.Portal().Get<localportal::Http>().Address() + "/art/face" +
                                              std::to_string(i + 1) + ".png");
    }
    return table;
  }
  std::string Who(int seat) const { return seat == 0 ? m_me : "p" + std::to_string(seat); }
  Match Game(int seated, bool isStarted) {
    Match match;
    match.mutable_options()->set_max_members(4);
    match.mutable_options()->mutable_turn_time()->set_seconds(30);
    for (int i = 0; i < seated; ++i) (*match.mutable_positions())[uint32_t(i)] = Who(i);
    match.set_started(isStarted);
    match.set_reward(seated * 1000);
    return match;
  }
  void Answer(const group::Group& table, const Match& match) {
    google::protobuf::Any any;
    any.PackFrom(match);
    Service().Answer(table, any);
    stage.Run(1_s);
  }
  void SitDown() { Answer(Record(4), Game(4, true)); }
  template <class Event>
  void Push(Event event) {
    Service().Push(event);
    stage.Run(0.1_s);
  }
  void EndRound(int out = -1) {
    RoundEndedEvent event;
    event.set_winner(Who(0));
    for (int i = 0; i < 4; ++i) {
      (*event.mutable_round_points())[Who(i)] = uint32_t(i * 10);
      (*event.mutable_match_points())[Who(i)] = uint32_t(20 + i * 10);
    }
    if (out >= 0) event.add_ko_players(Who(out));
    Push(event);
  }
  void EndMatch(int winner) {
    MatchEndedEvent event;
    event.set_winner(Who(winner));
    event.set_total(4000);
    Push(event);
    NextMatchVoteStartedEvent vote;
    vote.mutable_duration()->set_seconds(20);
    Push(vote);
  }
  tables::GroupService& Service() { return stage.Get<tables::GroupService>(); }
  void Speak(const char* language) {
    stage.Get<shell::MobileLocalization>().SetLanguage(language);
    stage.Run(0.1_s);
  }

  std::string m_me;
  Controller* Table = nullptr;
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
  auto table = Record(2);
  table.mutable_options()->set_private_(true);
  Answer(table, Game(2, false));
  EXPECT_EQ(Service().Readies, 1);
  EXPECT_TRUE(stage.Shows("Esperando jugadores"));
  EXPECT_TRUE(stage.Shows("2 de 4 están aquí"));
  stage.Shot("waiting");
  Speak("de");
  stage.Shot("waiting-de");
}

AT_TABLE(ShowsTurnsAndSpeech) {
  SitDown();
  TurnChangedEvent turn;
  turn.set_player_id(Who(0));
  turn.set_seconds(10);
  Push(turn);
  tables::OnChatMessageReceived chat;
  chat.Data.set_sender(Who(2));
  chat.Data.set_content("InGameEmoji_laugh");
  stage.Get<core::F7nBus>().Send(chat);
  chat.Data.set_sender(Who(1));
  chat.Data.set_content("¡Última carta!");
  stage.Get<core::F7nBus>().Send(chat);
  stage.Run(1_s);
  stage.Shot("turn");
  EXPECT_TRUE(stage.Shows("¡Última carta!"));
  stage.Run(5_s);
  EXPECT_FALSE(stage.Shows("¡Última carta!"));
  EXPECT_TRUE(stage.Shows("4"));
  stage.Shot("last-seconds");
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
  PlayerVotedForRematchEvent vote;
  vote.set_player_id(Who(1));
  vote.set_vote(REMATCH_VOTE_ACCEPT);
  Push(vote);
  vote.set_player_id(Who(3));
  vote.set_vote(REMATCH_VOTE_REFUSE);
  Push(vote);
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("¡Has ganado!"));
  stage.Shot("win");
  Speak("de");
  stage.Shot("win-de");
}

AT_TABLE(EndsWithADefeat) {
  SitDown();
  EndMatch(2);
  stage.Run(3_s);
  stage.Shot("defeat");
}

AT_TABLE(AsksBeforeItIsLeft) {
  SitDown();
  stage.Click("BTN_Home");
  stage.Run(1_s);
  EXPECT_TRUE(stage.Shows("¿Salir de la mesa?"));
  stage.Shot("exit");
}

AT_TABLE(ComesBackAfterALostLine) {
  SitDown();
  stage.Get<core::F7nBus>().Send(tables::OnConnectionLostEvent());
  stage.Run(6_s);
  EXPECT_TRUE(stage.Shows("Enseguida vuelves a tu mesa…"));
  stage.Shot("reconnecting");
  stage.Get<core::F7nBus>().Send(tables::OnReconnectedEvent());
  stage.Run(0.2_s);
  Answer(Record(4), Game(4, true));
  EXPECT_FALSE(stage.Shows("Enseguida vuelves a tu mesa…"));
}

TEST(Emoji, ComeNoFasterThanIsFun) {
  // When each is sent, and when that starts the long pause.
  const std::vector<std::pair<std::vector<double>, double>> cases = {{{0, 2, 4}, 4}, {{0, 13, 15, 17, 19}, 19}};
  for (const auto& [times, blockedAt] : cases) {
    tables::EmojiPace pace;
    double now = 0;
    for (const double time : times) {
      for (; now < time - 1e-9; now += 0.1) pace.Pass(0.1);
      EXPECT_FALSE(pace.IsBlocked()) << time;
      pace.Sent();
      for (int i = 0; i < 25; ++i) pace.Pass(0.1);
      now += 2.5;
      EXPECT_EQ(pace.IsBlocked(), time == blockedAt) << time;
      now = std::max(now - 0.5, time + 2);
    }
  }
}
