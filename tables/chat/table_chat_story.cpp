// The chat beside a table, against the real portal.
#include <gmock/gmock.h>

#include <QtGui/QMouseEvent>

#include "core/table_lobby.h"
#include "friends/events.h"
#include "friends/social_blockade_service.h"
#include "localportal/people/residents.h"
#include "localportal/tables/tables.h"
#include "net/login_service.h"
#include "portal/hud/neighbours.h"
#include "profile/user_session_data.h"
#include "quillongames/api/game/group/chat/chat_g.rpc.h"
#include "shell/texts/mobile_localization.h"
#include "shell/toolkit/player/open_user_profile.h"
#include "stage/sign_in.h"
#include "tables/chat/blocked_users.h"
#include "tables/chat/chat_ban_message_component.h"
#include "tables/chat/chat_controller.h"
#include "tables/chat/emoji_conversor.h"
#include "tables/service/group_service.h"

using namespace stage::literals;
using testing::ElementsAre;

namespace {

// At a table of rummy, with three residents who say only what the story wants.
class TableChatStory : public stage::Story {
 protected:
  void SetUp() override {
    Me = stage::SignIn(stage).UserId;
    auto& portal = stage.Portal();
    auto& residents = portal.Get<localportal::Residents>();
    residents.Wake();
    auto& tables = portal.Get<localportal::Tables>();
    tables.Seeds = rules::Chance(7);
    tables.Whims = rules::Chance(7);
    const auto found =
        tables.Search("rummy", {{"game_metakey_players", "1_VS_1_VS_1_VS_1"}, {"game_metakey_points", "EXPRESS"}});
    ASSERT_FALSE(found.empty());
    m_table = found.back()->Id();
    for (const auto* name : {"lola", "marco", "pili"})
      if (Table().FreeSeats() > 1) tables.SitDown(residents.Named(name).Id, m_table);
    residents.Rest();
    stage.Get<core::F7nBus>().On<portal::OnUnreadMessage>(&m_listener, [this](const auto& event) {
      if (event.InChat) Unread = event.messages;
    });
    stage.Get<tables::ChatPlace>();
    SitDown();
    const auto record = Table().Record();
    for (const auto& member : record.members())
      if (member.player().id() != Me) Others.push_back({member.player().id(), member.player().name()});
    ASSERT_FALSE(Others.empty());
  }
  void SitDown() {
    auto& groups = stage.Get<tables::GroupService>();
    groups.Watch(m_table, {});
    tables::group::JoinRequest request;
    request.set_group_id(m_table);
    groups.Join(request, {});
    stage.RunUntil([&] { return groups.currentGroupId == m_table; });
    groups.Sync({});
    groups.Ready({});
    stage.RunUntil([&] { return stage.IsOpen("ChatScene"); });
    stage.Run(0.5_s);
  }
  localportal::Table& Table() { return *stage.Portal().Get<localportal::Tables>().Find(m_table); }
  // A resident speaks: to all, or to one.
  void Say(size_t who, const std::string& text, const std::string& onlyTo = {}) {
    Table().Say(Others.at(who).first, text, onlyTo);
    stage.Run(0.3_s);
  }
  void Toggle() {
    stage.Get<core::UiBus>().Send(portal::OnChatStateNeedsChange());
    stage.Run(0.6_s);
  }
  void Write(const std::string& text) {
    stage.Type("INP_Writer", text);
    stage.Press(::Qt::Key_Return);
    stage.Run(0.5_s);
  }
  std::vector<std::string> Sent() {
    std::vector<std::string> sent;
    for (const auto& arrival : stage.Portal().ArrivalsOf<rpc::GroupChat::SendMessage>()) {
      const auto one = arrival.As<rpc::GroupChat::SendMessage::Request>();
      sent.push_back((one.has_user() ? "to " + one.user().id() + ": " : "") + one.content());
    }
    return sent;
  }
  void ChooseTab(int tab) {
    auto* control = stage.Scenes().Named("ChatScene");
    control->Tell({engine::Gesture::Kind::Select, QStringLiteral("TAB_Chat"), tab});
    stage.Run(0.3_s);
  }
  tables::ChatController& Chat() { return *stage.Scenes().FindComponent<tables::ChatController>(); }

  std::string Me;
  std::vector<std::pair<std::string, std::string>> Others;  // id, name
  int Unread = 0;

 private:
  struct : engine::Owner {
  } m_listener;
  std::string m_table;
};

}  // namespace

TEST_F(TableChatStory, ComesAndGoesWithTheSeat) {
  EXPECT_TRUE(stage.IsOpen("ChatScene"));
  stage.Get<tables::GroupService>().Leave({}, {});
  stage.RunUntil([&] { return !stage.IsOpen("ChatScene"); });
}

TEST_F(TableChatStory, CarriesLinesBothWays) {
  Toggle();
  Say(0, "¡Hola! ¿Quién reparte?");
  EXPECT_TRUE(stage.Find("INP_Writer")->property("isWriting").toBool()) << "without a touch";
  Write("Yo mismo :D");
  EXPECT_THAT(Sent(), ElementsAre("Yo mismo <sprite=\"AtlasEmojis\" name=\"laugh\">"));
  EXPECT_TRUE(stage.Shows(Others[0].second));
  EXPECT_TRUE(stage.Shows("Tú"));
  EXPECT_EQ(Chat().property("draft").toString(), QString());
  EXPECT_EQ(Chat().property("lines").toList().size(), 2);
  EXPECT_EQ(Unread, 0);
  stage.Shot("lines");

  // Whatever they write, it harms nobody.
  Say(1, "<b>gratis</b> <img src=\"http://x.invalid/y.png\"> https://veltra.invalid");
  Say(1, "مرحبا بكم جميعا في هذه الطاولة 123");
  Say(1, "😀😂🎉");
  stage.Shot("odd lines");
  Say(1, std::string(1000, 'w'));
  stage.Shot("long line");
  EXPECT_EQ(Chat().property("lines").toList().size(), 6);
}

TEST_F(TableChatStory, CountsWhatWaitsAndSaysTheNews) {
  for (int i = 0; i < 30; ++i) Table().Say(Others[0].first, std::to_string(i));
  stage.Run(0.5_s);
  EXPECT_EQ(Unread, 30);
  Table().Leave(Others[0].first);
  stage.Run(0.4_s);
  EXPECT_EQ(Unread, 31);
  EXPECT_TRUE(stage.Shows("Se ha ido " + Others[0].second));
  stage.Shot("somebody has gone");
  stage.Run(3_s);
  EXPECT_FALSE(stage.Shows("Se ha ido " + Others[0].second));
  Toggle();
  EXPECT_EQ(Unread, 0);
  EXPECT_EQ(Chat().property("lines").toList().size(), 31) << "nothing is lost before it was read";
  Say(1, "¡Sigamos!");
  EXPECT_EQ(Chat().property("lines").toList().size(), 31) << "the oldest makes room";

  // A touch means the line that stood there before.
  std::string opened;
  struct : engine::Owner {
  } listener;
  stage.Get<core::UiBus>().On<shell::OnOpenUserProfileRequest>(&listener, [&](const auto& one) { opened = one.id; });
  const auto touch = [&] {
    stage.Scenes().Named("ChatScene")->Tell({engine::Gesture::Kind::Select, QStringLiteral("BTN_ChatLine"), 0});
  };
  touch();
  EXPECT_EQ(opened, "");
  stage.Run(0.5_s);
  touch();
  EXPECT_EQ(opened, Others[1].first);
}

TEST_F(TableChatStory, StaysWhereSomebodyDrawsIt) {
  Toggle();
  for (int i = 0; i < 30; ++i) Table().Say(Others[0].first, std::to_string(i));
  stage.Run(0.5_s);
  stage.Picture();  // all lines take their places
  auto* list = stage.Find("LST_Lines");
  const auto place = [&] { return list->property("contentY").toDouble(); };
  const double end = place();
  auto& window = stage.Scenes().Window();
  const QPointF from = list->mapToScene({list->width() / 2, 100});
  const auto touch = [&](QEvent::Type type, double down) {
    QMouseEvent event(type, from + QPointF(0, down), window.mapToGlobal(from + QPointF(0, down)),
                      type == QEvent::MouseMove ? Qt::NoButton : Qt::LeftButton, Qt::LeftButton, Qt::NoModifier);
    QCoreApplication::sendEvent(&window, &event);
    stage.Run(0.02_s);
  };
  touch(QEvent::MouseButtonPress, 0);
  for (int down = 10; down <= 200; down += 10) touch(QEvent::MouseMove, down);
  const double drawn = place();
  ASSERT_LT(drawn, end - 100);
  Say(1, "¡Hola!");
  stage.Picture();
  EXPECT_NEAR(place(), drawn, 1) << "the finger still holds it";
}

TEST_F(TableChatStory, TalksAloneWithOneOfThem) {
  Say(1, "psst, ¿llevas el as?", Me);
  EXPECT_EQ(Unread, 1);
  EXPECT_TRUE(stage.Shows("psst, ¿llevas el as?")) << "a bubble";
  stage.Shot("whisper");
  Toggle();
  EXPECT_EQ(Chat().property("lines").toList().size(), 0) << "not in front of everybody";
  ChooseTab(1);
  stage.Shot("whom to talk to");
  Chat().OnPrivateUserChatClicked(Others[1].first);
  stage.Run(0.3_s);
  EXPECT_EQ(Unread, 0);
  Write("¡No te lo digo!");
  EXPECT_THAT(Sent(), ElementsAre("to " + Others[1].first + ": ¡No te lo digo!"));
  EXPECT_EQ(Chat().property("lines").toList().size(), 2);
  stage.Shot("a talk of two");

  // What doesn't go out comes back into the field.
  stage.Portal().Switches().Fail(rpc::GroupChat::SendMessage::Path, engine::Status::Internal, 9);
  Write("¿Sigues ahí?");
  stage.Run(1_s);
  EXPECT_EQ(Chat().property("lines").toList().size(), 2);
  EXPECT_EQ(Chat().property("draft").toString(), QStringLiteral("¿Sigues ahí?"));

  Say(0, "¡Os veo!", Me);
  EXPECT_EQ(Unread, 1) << "another talk";
  Table().Leave(Others[0].first);
  stage.Run(0.3_s);
  EXPECT_EQ(Chat().property("partner").toString().toStdString(), Others[1].second) << "who goes is not the partner";
  stage.Click("BTN_ChatBack");
  stage.Run(0.3_s);
  EXPECT_TRUE(Chat().property("isChoosing").toBool());
  Chat().OnPrivateUserChatClicked(Others[0].first);
  stage.Run(0.3_s);
  EXPECT_TRUE(stage.Shows("¡Os veo!")) << "also after they have gone";
  EXPECT_EQ(Unread, 1) << "that they have gone, which all are told";

  ChooseTab(0);
  EXPECT_EQ(Chat().property("draft").toString(), QString()) << "not for everybody";
  ChooseTab(1);
  Chat().OnPrivateUserChatClicked(Others[1].first);
  EXPECT_EQ(Chat().property("draft").toString(), QStringLiteral("¿Sigues ahí?"));

  // If only the answer got lost, what is sent again is the same call.
  stage.Portal().Switches().Clear();
  stage.Portal().Switches().LoseAnswer(rpc::GroupChat::SendMessage::Path, 5);
  for (const char* draft : {"¿Sigues ahí?", ""}) {
    Write("");
    stage.Run(9_s);
    EXPECT_EQ(Chat().property("draft").toString(), QString::fromUtf8(draft));
  }
  const auto calls = stage.Portal().ArrivalsOf<rpc::GroupChat::SendMessage>();
  EXPECT_EQ(calls.back().Who.CallId(), calls[calls.size() - 2].Who.CallId());
}

TEST_F(TableChatStory, HearsNobodyWhoIsMuted) {
  Toggle();
  auto& blockade = stage.Get<friends::SocialBlockadeService>();
  blockade.Block(Others[0].first);
  stage.Run(0.5_s);
  Say(0, "¿Me oyes?");
  EXPECT_FALSE(stage.Shows("¿Me oyes?"));
  blockade.Unblock(Others[0].first);
  stage.Run(0.5_s);
  Say(0, "¿Y ahora?");
  EXPECT_EQ(Chat().property("lines").toList().size(), 1);
}

// Also if their own list can't be read.
STORY(BlockedUsers, OfOnePlayerAreNotThoseOfTheNext) {
  stage::SignIn(stage);
  const auto& muted = stage.Get<tables::BlockedUsers>();
  stage.Get<core::UiBus>().Send(friends::OnUserBlockade{"7", true});
  ASSERT_TRUE(muted.Has("7"));
  stage.Get<net::LoginService>().LoginGuest("device-ffffffffffffffffffffffffffffffff", {});
  EXPECT_TRUE(stage.RunUntil([&] { return !muted.Has("7"); }, 5_s));
  stage.Get<friends::SocialBlockadeService>().Block("8");
  ASSERT_TRUE(stage.RunUntil([&] { return muted.Has("8"); }, 5_s));
  stage::SignIn(stage);
  EXPECT_FALSE(muted.Has("8"));
  stage.Get<net::LoginService>().LoginGuest("device-ffffffffffffffffffffffffffffffff", {});
  EXPECT_TRUE(stage.RunUntil([&] { return muted.Has("8"); }, 5_s)) << "before a chat is opened";
}

TEST_F(TableChatStory, IsShutToTheBannedUntilTheBanEnds) {
  Toggle();
  profile::ModerationBan ban;
  ban.set_id("b1");
  ban.set_resource_id("chat:veltra");
  ban.mutable_create_time()->set_seconds(
      std::chrono::duration_cast<std::chrono::seconds>(stage.Loop().Utc().time_since_epoch()).count());
  ban.mutable_duration()->set_seconds(65);
  stage.Get<profile::UserSessionData>().AddMbaaSBan(ban);
  stage.Get<core::F7nBus>().Send(core::OnBanCreatedEvent());
  stage.Run(0.5_s);
  EXPECT_TRUE(stage.Shows("De momento no puedes escribir"));
  stage.Shot("banned");
  stage.Get<shell::MobileLocalization>().SetLanguage("de");
  stage.Run(0.2_s);
  stage.Shot("banned-de");
  stage.Run(66_s);
  EXPECT_FALSE(Chat().property("isBanned").toBool());
  stage.Get<shell::MobileLocalization>().SetLanguage("es");
  Write("¡Ya estoy!");
  EXPECT_EQ(Sent().size(), 1u);
}

TEST_F(TableChatStory, AddsEmojiToTheLine) {
  Toggle();
  stage.Type("INP_Writer", "Bien");
  stage.Click("BTN_ChatEmoji");
  stage.Run(0.5_s);
  stage.Shot("emoji");
  stage.Click("BTN_Chat_clap");
  stage.Click("BTN_Chat_fire");
  stage.Run(0.2_s);
  stage.Press(::Qt::Key_Backspace);
  stage.Press(::Qt::Key_Return);
  stage.Run(0.5_s);
  EXPECT_THAT(Sent(), ElementsAre("Bien<sprite=11>"));
  stage.Shot("sent emoji");
}

TEST_F(TableChatStory, TurnsRoundInTheMiddleOfItsWay) {
  auto& bus = stage.Get<core::UiBus>();
  bus.Send(portal::OnChatStateNeedsChange());
  stage.Run(0.1_s);
  bus.Send(portal::OnChatStateNeedsChange());
  stage.Run(1_s);
  EXPECT_EQ(Chat().ShowState(), tables::ChatShowState::Hidden);
}

TEST(EmojiConversor, ReplacesEachCodeOnceAndTheLongestFirst) {
  const tables::EmojiConversor conversor({{{":)", "name"}, "smile"}, {{":))"}, "grin", "Other"}, {{":)"}, "late"}});
  EXPECT_THAT(conversor.AllSpriteAssetsTextCodes(), ElementsAre("name", ":))", ":)", ":)"));
  EXPECT_EQ(conversor.ToMessage("a :)) b :)"),
            "a <sprite=\"Other\" name=\"grin\"> b <sprite=\"AtlasEmojis\" name=\"smile\">");
  EXPECT_FALSE(conversor.ConvertToRichText("nobody"));
  const auto& usual = tables::EmojiConversor::Instance();
  EXPECT_EQ(usual.ToMessage("ID:Daniel <30 http://x"), "ID:Daniel <30 http://x");
  EXPECT_EQ(usual.ToMessage("👏🦄"), "<sprite=11><sprite name=\"1f984\">");
}
