#include "localportal/social/company.h"

#include <gmock/gmock.h>

#include <nlohmann/json.hpp>
#include <set>

#include "engine/packed.h"
#include "localportal/social/friendships.h"
#include "localportal/social/letters.h"
#include "localportal/social/presence.h"
#include "localportal/tables/tables.h"
#include "stage/stage.h"

using namespace quillongames::api::messaging;
using namespace stage::literals;
using localportal::Accounts;
using localportal::Channels;
using localportal::Friendships;
using localportal::Letters;
using localportal::Presence;
using localportal::Residents;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

localportal::Account NewPlayer(stage::Stage& stage) {
  auto& accounts = stage.Portal().Get<Accounts>();
  const auto ana = accounts.Create("Ana", false);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  accounts.FillSignIn(ana, Accounts::SignInData(data));
  return ana;
}

}  // namespace

STORY(Company, ANewcomerIsGreetedWithinFiveMinutesAndNobodyAsksTwice) {
  auto& friendships = stage.Portal().Get<Friendships>();
  const auto before = NewPlayer(stage);
  stage.Run(60_s);
  EXPECT_THAT(friendships.WhoAsked(before.Id), IsEmpty());  // they rest

  auto& residents = stage.Portal().Get<Residents>();
  residents.Wake();
  const auto ana = stage.Portal().Get<Accounts>().Create("Eva", false);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  stage.Portal().Get<Accounts>().FillSignIn(ana, Accounts::SignInData(data));
  stage.Run(300_s);
  const int64_t pili = residents.Named("pili").Id;
  EXPECT_THAT(friendships.WhoAsked(ana.Id), ElementsAre(pili));

  friendships.End(ana.Id, pili);
  Presence::Availability online;
  online.set_status(Presence::Availability::STATUS_ONLINE);
  stage.Portal().Get<Presence>().Update(ana.Id, online);
  stage.Run(3600_s);
  const size_t asked = friendships.WhoAsked(ana.Id).size();
  EXPECT_LE(asked, 3U);  // others may have asked meanwhile, but few
  EXPECT_THAT(friendships.WhoAsked(ana.Id), testing::Not(testing::Contains(pili)));
}

STORY(Company, GivesNobodyFriendsWhoHasEndedAllFriendships) {
  auto& friendships = stage.Portal().Get<Friendships>();
  stage.Portal().Get<Residents>().Wake();
  const auto ana = NewPlayer(stage);
  EXPECT_EQ(friendships.FriendsOf(ana.Id).size(), 4u);
  for (const int64_t one : friendships.FriendsOf(ana.Id)) friendships.End(ana.Id, one);
  google::protobuf::RepeatedPtrField<google::protobuf::Any> data;
  stage.Portal().Get<Accounts>().FillSignIn(ana, Accounts::SignInData(data));
  EXPECT_THAT(friendships.FriendsOf(ana.Id), IsEmpty());
}

STORY(Company, AnswersRequestsAndLetters) {
  auto& friendships = stage.Portal().Get<Friendships>();
  auto& letters = stage.Portal().Get<Letters>();
  auto& residents = stage.Portal().Get<Residents>();
  const auto ana = NewPlayer(stage);
  for (const auto& one : residents.All()) friendships.Ask(ana.Id, one.Id);
  letters.Send(ana.Id, residents.Named("lola").Id, "Hola, Lola");
  letters.Send(ana.Id, residents.Named("lola").Id, "¿Estás?");
  stage.Run(60_s);
  EXPECT_EQ(friendships.AskedBy(ana.Id).size(), residents.All().size());

  residents.Wake();  // and find what has waited for them
  stage.Run(10_s);
  const auto all = residents.All().size(), accepted = friendships.FriendsOf(ana.Id).size();
  EXPECT_EQ(friendships.AskedBy(ana.Id).size(), all - accepted) << "nobody is told no";
  const double friends = double(accepted) / double(all);
  EXPECT_GT(friends, 0.6);
  EXPECT_LT(friends, 0.95);
  stage.Run(50_s);
  const auto inbox = letters.Of(ana, MESSAGES_BOX_IN, MESSAGE_STATUS_ALL, 1);
  ASSERT_EQ(inbox.size(), 2u);  // one answer, and the welcome
  EXPECT_EQ(inbox[0].sender_username(), "Tía Lola");
}

STORY(Company, FillsARoomAndChats) {
  auto& portal = stage.Portal();
  auto& channels = portal.Get<Channels>();
  auto& residents = portal.Get<Residents>();
  const auto ana = NewPlayer(stage);
  portal.Get<Accounts>().SetLanguage(ana.Id, "de");
  residents.Wake();
  const std::string room = "rummy.ROOM_7";
  channels.Join(ana, "line", room);
  EXPECT_GT(channels.MembersOf(room).size(), 3u);
  for (int i = 0; i < 10; ++i) {
    Channels::Text line;
    line.set_body("Hallo?");
    channels.Post(ana, room, line, {});
    stage.Run(10_s);
  }
  const auto said = channels.HistoryFor(ana.Id, room);
  EXPECT_GT(said.size(), 13u);
  EXPECT_LT(said.size(), 30u);
  for (const auto& line : said) EXPECT_EQ(line.text().sender() == ana.IdText(), line.text().body() == "Hallo?");

  // What they say by themselves is said in the reader's language, too, and about no other game.
  const auto sayings = engine::Packed::ReadJson("people/sayings.json");
  std::set<std::string> german;
  for (const char* occasion : {"hello", "chat", "reply"})
    for (const auto& saying : sayings.Data.at(occasion).at("de")) german.insert(saying.get<std::string>());
  for (int minute = 0; minute < 20; ++minute) {
    channels.Join(ana, "line", room);
    stage.Run(60_s);
  }
  for (const auto& line : channels.HistoryFor(ana.Id, room))
    if (line.text().sender() != ana.IdText()) EXPECT_TRUE(german.contains(line.text().body())) << line.text().body();

  // A private word is answered in private.
  const auto& pili = residents.Named("pili");
  residents.Go(pili.Id, {.Game = "rummy", .Table = "t1", .Room = {}});
  Channels::Text secret;
  secret.set_body("psst");
  channels.Post(ana, "rummy:t1", secret, {{"targetPlayer", pili.IdText()}});
  stage.Run(7_s);
  const auto whispered = channels.HistoryFor(ana.Id, "rummy:t1");
  ASSERT_EQ(whispered.size(), 2u);
  EXPECT_EQ(whispered[1].meta().at("targetPlayer"), ana.IdText());
  EXPECT_EQ(channels.HistoryFor(residents.Named("marco").Id, "rummy:t1").size(), 0u);
}

STORY(Company, NobodyComesIntoARoomWithAPassword) {
  auto& portal = stage.Portal();
  auto& channels = portal.Get<Channels>();
  const auto ana = NewPlayer(stage);
  portal.Get<Residents>().Wake();
  for (const auto& one : portal.Get<Residents>().All())
    portal.Get<Residents>().Go(one.Id, {.Game = "rummy", .Table = {}, .Room = {}});
  ASSERT_FALSE(localportal::IsPrivateRoom(portal, "rummy:x:Casa"));  // and the rooms are there
  portal.Get<localportal::Database>().Run(
      "INSERT INTO private_rooms (id, game, creator, name, password) VALUES ('rummy:x:Casa', 'rummy', ?, 'Casa', '')",
      {ana.Id});
  const std::string room = "rummy.ROOM_rummy:x:Casa";
  for (int i = 0; i < 10; ++i) {
    channels.Join(ana, "line", room);
    stage.Run(60_s);
    channels.Leave(ana, "line", room);
  }
  channels.Join(ana, "line", room);
  EXPECT_EQ(channels.MembersOf(room).size(), 1u);
  EXPECT_THAT(channels.HistoryFor(ana.Id, room), IsEmpty());
}

STORY(Company, FriendsInviteNowAndThen) {
  auto& portal = stage.Portal();
  auto& presence = portal.Get<Presence>();
  const auto ana = NewPlayer(stage);
  for (const char* name : {"marco", "nerea", "thiago"}) {
    const int64_t id = portal.Get<Residents>().Named(name).Id;
    portal.Get<Friendships>().Ask(ana.Id, id);
    portal.Get<Friendships>().Accept(id, ana.Id);
  }
  portal.Get<Residents>().Wake();
  Presence::Availability online;
  online.set_status(Presence::Availability::STATUS_ONLINE);
  presence.Update(ana.Id, online);
  std::vector<std::string> tables;
  presence.AtInvite([&](int64_t, int64_t receiver, const Presence::Invitation& invitation) {
    if (receiver == ana.Id) tables.push_back(invitation.group_id());
  });
  stage.Run(7200_s);
  EXPECT_GT(tables.size(), 0u);
  EXPECT_EQ(std::set(tables.begin(), tables.end()).size(), tables.size()) << "the same seat again";
}

STORY(Company, ANewcomerFindsAFriendOfEachKind) {
  auto& portal = stage.Portal();
  auto& residents = portal.Get<Residents>();
  residents.Wake();
  const auto ana = NewPlayer(stage);
  int atTable = 0, playing = 0, inLobby = 0, away = 0;
  for (const int64_t id : portal.Get<Friendships>().FriendsOf(ana.Id)) {
    const auto place = residents.WhereIs(id);
    ++(!place ? away : !place->Table.empty() ? atTable : !place->Game.empty() ? playing : inLobby);
  }
  EXPECT_THAT((std::vector{atTable, playing, inLobby, away}), ElementsAre(1, 1, 1, 1));
}
