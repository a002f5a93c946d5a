#include <gmock/gmock.h>

#include "core/storage/player_pref_service.h"
#include "core/table_lobby.h"
#include "engine/system.h"
#include "friends/on_stage.h"
#include "localportal/social/bans.h"
#include "localportal/social/presence.h"
#include "net/login_service.h"
#include "profile/user_session_data.h"

using namespace stage::literals;
using friends::presence::Availability;
using localportal::Presence;
using quillongames::api::liveops::Game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Each errand is played with both versions of the protocol.
struct PresenceStory : friends::FriendsStory, testing::WithParamInterface<bool> {
  bool IsV2() const { return GetParam(); }
  void Begin(const std::vector<std::string>& friends = {"marco"}) {
    for (const auto& one : friends) m_friends.push_back(one);
    stage::SignIn(stage);
    for (const auto& one : friends) Befriend(one);
    Enter(IsV2());
    stage.Run(1_s);
  }
  void EnterAs(const std::string& name) {
    auto& accounts = stage.Portal().Get<localportal::Accounts>();
    if (!accounts.Named(name)) accounts.SetPassword(accounts.Create(name, false).Id, "hunter22");
    Ask<net::OnLoginEvent>(
        [&](auto reply) { stage.Get<net::LoginService>().LoginVeltrajuegos(name, "hunter22", reply); });
    stage.Get<core::UiBus>().Send(core::OnLobbyInitialized());
    stage.RunUntil([&] { return Session().IsReady(); });
    stage.Run(1_s);
  }

  // "Marco_77 plays Rummy at table-1 in Lisboa": what the player sees of a friend.
  std::string Seen() {
    std::string seen;
    for (const auto& one : Session().GetFriends()) {
      if (!seen.empty()) seen += ", ";
      seen += one.Username;
      if (!one.IsOnline()) {
        seen += " is away";
      } else if (!one.IsInGame()) {
        seen += " is here";
      } else {
        const auto& activity = one.UserActivity;
        seen += " plays " + activity.application_name();
        if (!activity.group_id().empty()) seen += " at " + activity.group_id();
        if (activity.meta().contains("RoomName")) seen += " in " + activity.meta().at("RoomName");
      }
    }
    return seen;
  }
  // What friends see of the player.
  std::string Shown() {
    const auto me = stage.Portal().Get<Presence>().Of(Me());
    if (me.availability().status() != Availability::STATUS_ONLINE) return "away";
    return me.activity().application_id() + "/" + me.activity().group_id();
  }
  Game Rummy() {
    Game game;
    game.set_internal_id("rummy");
    game.set_game_type(quillongames::api::liveops::GAME_TYPE_RUMMY);
    return game;
  }
  void Play(const std::string& table, const std::string& room = {}) {
    stage.Get<core::F7nBus>().Send(friends::OnPresenceGameOpened{Rummy(), table, room});
  }
  void Invited(const std::string& by, const std::string& game, const std::string& table,
               const std::map<std::string, std::string>& meta = {}) {
    Presence::Invitation invitation;
    invitation.set_game_id(game);
    invitation.set_group_id(table);
    invitation.mutable_meta()->insert(meta.begin(), meta.end());
    stage.Portal().Get<Presence>().Invite(Id(by), Me(), invitation);
    stage.Run(0.5_s);
  }

  std::vector<std::string> m_friends;
};

INSTANTIATE_TEST_SUITE_P(, PresenceStory, testing::Bool(),
                         [](const auto& version) { return version.param ? "V2" : "V1"; });

}  // namespace

TEST_P(PresenceStory, TheListFollowsWhatFriendsDo) {
  Begin();
  EXPECT_EQ(Seen(), "Marco_77 is away");
  const int64_t marco = Id("marco");
  People().Go(marco, {});
  stage.Run(0.5_s);
  EXPECT_EQ(Seen(), "Marco_77 is here");
  People().Go(marco, {.Game = "rummy"});
  stage.Run(0.5_s);
  EXPECT_EQ(Seen(), "Marco_77 plays Rummy");
  People().Go(marco, {.Game = "rummy", .Table = "table-1", .Room = "Lisboa"});
  stage.Run(0.5_s);
  EXPECT_EQ(Seen(), "Marco_77 plays Rummy at table-1 in Lisboa");
  EXPECT_EQ(Session().GetOnlineFriends().size(), 1u);
  People().GoOffline(marco);
  stage.Run(0.5_s);
  EXPECT_EQ(Seen(), "Marco_77 is away");
  Befriend("pili");
  stage.Run(1_s);
  EXPECT_EQ(Seen(), "Abuela Pili is away, Marco_77 is away");
  Graph().End(Id("marco"), Me());
  stage.Run(1_s);
  EXPECT_EQ(Seen(), "Abuela Pili is away");
}

TEST_P(PresenceStory, AFriendWhoComesBackUnderAnotherNameIsCalledByIt) {
  Begin();
  stage.Portal().Get<localportal::Accounts>().Rename(Id("marco"), "Marco_78");
  stage.Run(1_s);
  People().Go(Id("marco"), {});
  stage.Run(1_s);
  EXPECT_EQ(Seen(), "Marco_78 is here");
}

// Ana has a client of her own.
TEST_P(PresenceStory, TwoPlayersSeeOneAnotherComePlayAndGo) {
  namespace presence = friends::presence;
  localportal::Visitor ana(stage, "Ana");
  const auto tell = [&](const google::protobuf::Message& body) {
    presence::TellRequest request;
    request.mutable_envelope()->set_sender(ana.IdText());
    request.mutable_envelope()->mutable_body()->PackFrom(body);
    ana.Ask<rpc::PresenceV2::Tell>(request);
    stage.Run(0.5_s);
  };
  presence::WatchRequest watch;
  watch.set_player_id(ana.IdText());
  const auto stream = ana.Watch<rpc::PresenceV2::Watch>(watch);
  const auto anaSees = [&] {
    std::string seen = "nothing";
    for (const auto& pushed : stream->Heard)
      if (presence::FriendChangedEvent event; pushed.message().UnpackTo(&event))
        seen = event.friend_().availability().legend() + " " + event.friend_().activity().application_name();
    return seen;
  };

  stage::SignIn(stage);
  Graph().Ask(ana.Id(), Me());
  Graph().Accept(Me(), ana.Id());
  Enter(IsV2());
  stage.Run(1_s);
  EXPECT_EQ(anaSees(), "ONLINE VELTRAJUEGOS");
  EXPECT_EQ(Seen(), "Ana is away");
  presence::UpdateAvailability online;
  online.mutable_availability()->set_status(Availability::STATUS_ONLINE);
  tell(online);
  EXPECT_EQ(Seen(), "Ana is here");
  presence::UpdateActivity poker;
  poker.mutable_activity()->set_application_id("vj_poker_texas");
  poker.mutable_activity()->set_application_name("PokerTexasHoldem");
  tell(poker);
  EXPECT_EQ(Seen(), "Ana plays PokerTexasHoldem");
  stage.Run(11_s);
  Play("table-1");
  stage.Run(1_s);
  EXPECT_EQ(anaSees(), "ONLINE Rummy");
  stage.Get<core::UiBus>().Send(core::OnSessionFinished());
  stage.Run(1_s);
  EXPECT_EQ(anaSees(), "OFFLINE ");
}

TEST_P(PresenceStory, FriendsSeeAtMostOneMoveInElevenSecondsAndTheLast) {
  Begin();
  EXPECT_EQ(Shown(), "VELTRAJUEGOS/GroupId");
  stage.Run(11_s);
  Play({});
  stage.Run(0.5_s);
  EXPECT_EQ(Shown(), "rummy/");
  for (const char* table : {"table-1", "table-2", "table-3"}) {
    stage.Run(2_s);
    Play(table, "Lisboa");
  }
  stage.Run(4_s);
  EXPECT_EQ(Shown(), "rummy/");
  stage.Run(1_s);
  EXPECT_EQ(Shown(), "rummy/table-3");
  stage.Get<core::F7nBus>().Send(friends::OnPresenceGameClosed{Rummy(), "table-3"});
  stage.Run(11_s);
  EXPECT_EQ(Shown(), "rummy/");
  // Home from a table, whose answer comes later.
  Play("table-4");
  stage.Get<core::UiBus>().Send(core::OnGameExited{"rummy"});
  stage.Get<core::F7nBus>().Send(friends::OnPresenceGameClosed{Rummy(), "table-4"});
  stage.Run(11_s);
  EXPECT_EQ(Shown(), "VELTRAJUEGOS/VELTRAJUEGOS");
}

TEST_P(PresenceStory, WhoWantsToBeInvisibleIs) {
  Begin();
  Session().SetInvisibleMode(true);
  stage.Run(1_s);
  EXPECT_EQ(Shown(), "away");
  Play("table-1");
  stage.Run(12_s);
  EXPECT_EQ(Shown(), "away");
  Session().SetInvisibleMode(false);
  stage.Run(1_s);
  EXPECT_EQ(Shown(), "rummy/table-1") << "where they are by now";
}

TEST_P(PresenceStory, AnInvisiblePlayerIsSoOnEachDevice) {
  EnterAs("Ana");
  Session().SetInvisibleMode(true);
  stage.Run(2_s);
  for (const bool isOther : {false, true}) {
    isOther ? stage.ChangeDevice() : stage.Restart();
    EnterAs("Ana");
    stage.Run(2_s);
    EXPECT_TRUE(Session().InvisibleMode());
    EXPECT_EQ(Shown(), "away");
  }
}

TEST_P(PresenceStory, TheSwitchsLastPositionWins) {
  Begin();
  stage.Portal().Switches().Delay({}, 2);
  for (const bool isInvisible : {true, false, true, false, true}) {
    Session().SetInvisibleMode(isInvisible);
    stage.Run(0.3_s);
  }
  stage.Run(6_s);
  EXPECT_EQ(Shown(), "away");
  stage.Portal().Switches().Clear();

  const char* call = IsV2() ? rpc::PresenceV2::Tell::Path : rpc::PresenceService::UpdateAvailability::Path;
  stage.Portal().Switches().Fail(call, engine::Status::Internal, 3);
  const auto tries = [&] {
    return std::ranges::count(stage.Portal().Arrivals(), call, [](const auto& arrival) { return arrival.Who.Path; });
  };
  const auto before = tries();
  Session().SetInvisibleMode(false);
  stage.Run(2.5_s);
  EXPECT_EQ(tries(), before + 2) << "with pauses";
  stage.Run(6_s);
  EXPECT_NE(Shown(), "away");
}

TEST_P(PresenceStory, InvitationsLeadToASeatUntilItsFriendLeaves) {
  Begin({"marco", "pili"});
  People().Go(Id("marco"), {.Game = "poker", .Table = "table-1"});
  stage.Run(0.5_s);
  Invited("marco", "Poker", "table-1",
          {{"InternalId", "poker"},
           {"PresetId", "p1"},
           {"GroupPosition", "2"},
           {"TeamAlly", "True"},
           {"RoomName", "Lisboa"},
           {"RoomPrivate", "false"}});
  ASSERT_EQ(Session().GetInvitations().size(), 1u);
  const auto& seat = Session().GetInvitations().front();
  EXPECT_EQ(seat.type, friends::InvitationType::INGAME);
  EXPECT_EQ(seat.GamePresetId + " " + std::to_string(seat.GroupPosition) + " " + seat.RoomName, "p1 2 Lisboa");
  EXPECT_TRUE(seat.TeamAlly);

  Invited("pili", "rummy", "table-2", {{"GroupPosition", "two"}});
  EXPECT_EQ(Session().GetInvitations().at(1).GroupPosition, -1);
  People().Go(Id("marco"), {.Game = "poker", .Table = "table-1", .Room = "Lisboa"});  // nothing to do with it
  stage.Run(0.5_s);
  EXPECT_EQ(Session().GetInvitations().size(), 2u);
  People().Leave(Id("marco"), "table-1");
  stage.Run(0.5_s);
  ASSERT_EQ(Session().GetInvitations().size(), 1u);
  Play("table-2");
  EXPECT_THAT(Session().GetInvitations(), IsEmpty());

  Invited("pili", "rummy", "table-3");
  Ask<engine::Nothing>([&](auto reply) { Session().DeclineInvitation(IdText("pili"), reply); });
  EXPECT_THAT(Session().GetInvitations(), IsEmpty());

  stage.Portal().Get<localportal::Bans>().Impose(Me(), "game:poker", 600);
  stage.Run(0.5_s);
  Invited("pili", "PokerTexasHoldem", "table-4");
  EXPECT_THAT(Session().GetInvitations(), IsEmpty());
}

TEST_P(PresenceStory, AFriendIsInvitedAndMayDecline) {
  Begin();
  std::vector<std::string> declined;
  struct : engine::Owner {
  } panel;
  stage.Get<core::UiBus>().On<friends::OnInvitationDeclined>(
      &panel, [&](const auto& event) { declined.push_back(event.FriendId); });
  const auto invite = [&] {
    return Ask<engine::Nothing>([&](auto reply) { Session().InviteFriendToPlay(IdText("marco"), reply); });
  };
  EXPECT_FALSE(invite()) << "into no game";
  Play("table-1", "Lisboa");
  std::vector<Presence::Invitation> received;
  stage.Portal().Get<Presence>().AtInvitation([&](const auto&, const auto& invitation) {
    received.push_back(invitation);
    return false;  // so they decline
  });
  People().Wake();
  EXPECT_TRUE(invite());
  stage.Run(5_s);
  ASSERT_EQ(received.size(), 1u);
  EXPECT_EQ(received[0].game_id() + " " + received[0].group_id() + " " + received[0].meta().at("RoomName"),
            "Rummy table-1 Lisboa");
  EXPECT_THAT(declined, ElementsAre(IsV2() ? "" : IdText("marco"))) << "version 2 doesn't say whom it was";

  EXPECT_TRUE(Ask<engine::Nothing>([&](auto reply) {
    Session().InvitePlayerToTable(IdText("marco"), {.GameId = "rummy", .GroupId = "table-1", .GroupPosition = 1},
                                  reply);
  }));
  stage.Run(5_s);
  ASSERT_EQ(received.size(), 2u);
  EXPECT_EQ(received[1].game_id() + " " + received[1].meta().at("GroupPosition") + received[1].meta().at("TeamAlly") +
                received[1].meta().at("RoomPrivate"),
            "Rummy 1Falsefalse");
}

TEST_P(PresenceStory, ABanIsKnownAtOnceAndSoIsItsEnd) {
  Begin();
  std::vector<std::string> heard;
  struct : engine::Owner {
  } game;
  auto& bus = stage.Get<core::F7nBus>();
  const auto kicked = [&] { return stage.Get<profile::UserSessionData>().GetMbaaSKicked("rummy").has_value(); };
  bus.On<core::OnBanCreatedEvent>(&game, [&](const auto&) { heard.push_back(kicked() ? "out" : "?"); });
  bus.On<core::OnBanExpiredEvent>(&game, [&](const auto&) { heard.push_back(kicked() ? "?" : "in"); });
  stage.Portal().Get<localportal::Bans>().Impose(Me(), "game:rummy", 60);
  const auto atThePortal = stage.Loop().Utc();
  stage.Loop().SetUtc(atThePortal + std::chrono::hours(2));  // the device's clock is fast
  stage.Settle();
  stage.Loop().SetUtc(atThePortal);
  stage.Run(1_s);
  EXPECT_THAT(heard, ElementsAre("out"));
  stage.Run(61_s);
  EXPECT_THAT(heard, ElementsAre("out", "in"));
}

TEST_P(PresenceStory, InTheBackgroundThePlayerIsAway) {
  Begin();
  Play("table-1");
  stage.Run(12_s);
  stage.Get<engine::System>().TellPause(true);
  stage.Run(1_s);
  EXPECT_EQ(Shown(), "away");
  People().Go(Id("marco"), {.Game = "rummy"});
  stage.Get<engine::System>().TellPause(false);
  stage.Run(1_s);
  EXPECT_EQ(Shown(), "rummy/table-1");
  EXPECT_EQ(Seen(), "Marco_77 plays Rummy");
}

TEST_P(PresenceStory, NothingIsLeftForTheNextPlayer) {
  Begin({"marco", "pili"});
  Graph().Ask(Id("lola"), Me());
  Invited("pili", "rummy", "table-1");
  const int64_t first = Me();
  stage.Get<core::UiBus>().Send(core::OnSessionFinished());
  stage.Run(1_s);
  EXPECT_FALSE(stage.Portal().Get<Presence>().IsOnline(first));
  EXPECT_THAT(Session().GetFriends(), IsEmpty());
  EXPECT_THAT(Session().GetFriendRequests(), IsEmpty());
  EXPECT_THAT(Session().GetInvitations(), IsEmpty());

  EnterAs("Ana");
  EXPECT_NE(Me(), first);
  EXPECT_EQ(Seen(), "");
  EXPECT_EQ(Ask<friends::social::GetFriendsResponse>([&](auto reply) {
              Friends().GetFriendsCached(reply);
            }).Data.friends_size(),
            0);
}
