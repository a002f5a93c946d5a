#include "localportal/social/presence.h"

#include <gmock/gmock.h>

#include "localportal/social/bans.h"
#include "localportal/social/friendships.h"
#include "localportal/social/visitor.h"
#include "quillongames/api/game/presence/presence.rpc.h"
#include "quillongames/api/game/presence/v2/presence.rpc.h"
#include "quillongames/api/social/invites/invites.rpc.h"

namespace v1 = quillongames::api::game::presence;
namespace v2 = quillongames::api::game::presence::v2;
using namespace stage::literals;
using localportal::Friendships;
using localportal::Residents;
using localportal::Visitor;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Speaks version 2.
class Player : public Visitor {
 public:
  Player(stage::Stage& stage, const std::string& name) : Visitor(stage, name) { Connect(); }

  void Connect() {
    v2::WatchRequest request;
    request.set_player_id(IdText());
    m_stream = Watch<rpc::PresenceV2::Watch>(request);
  }
  void Cut() { m_stream->Cut(); }
  bool Tell(const google::protobuf::Message& body, const std::string& to = {}) {
    v2::TellRequest request;
    request.mutable_envelope()->set_sender(IdText());
    request.mutable_envelope()->set_destination(to.empty() ? IdText() : to);
    request.mutable_envelope()->mutable_body()->PackFrom(body);
    return bool(Ask<rpc::PresenceV2::Tell>(request));
  }
  void Be(v2::Availability::Status status) {
    v2::UpdateAvailability body;
    body.mutable_availability()->set_status(status);
    Tell(body);
  }
  void Play(const std::string& game, const std::string& table = {}) {
    v2::UpdateActivity body;
    body.mutable_activity()->set_application_id(game);
    body.mutable_activity()->set_group_id(table);
    Tell(body);
  }
  template <class Event>
  std::vector<Event> Heard() const {
    std::vector<Event> events;
    for (const auto& response : m_stream->Heard)
      if (Event event; response.message().UnpackTo(&event)) events.push_back(std::move(event));
    return events;
  }
  // What the last news about a friend says.
  std::string LastSeen() const {
    const auto news = Heard<v2::FriendChangedEvent>();
    if (news.empty()) return "nothing";
    const auto& one = news.back().friend_();
    return v2::Availability::Status_Name(one.availability().status()) + " " + one.activity().application_id() + " " +
           one.activity().group_id();
  }

 private:
  std::shared_ptr<Stream<v2::WatchResponse>> m_stream;
};

void Befriend(stage::Stage& stage, int64_t one, int64_t other) {
  stage.Portal().Get<Friendships>().Ask(one, other);
  stage.Portal().Get<Friendships>().Accept(other, one);
}

}  // namespace

STORY(Presence, FriendsSeeOneAnotherComePlayAndGo) {
  Player ana(stage, "Ana"), leo(stage, "Leo"), stranger(stage, "Stranger");
  EXPECT_EQ(ana.Heard<v2::Beacon>().size(), 1u);
  Befriend(stage, ana.Id(), leo.Id());
  stage.Run(0.1_s);
  ASSERT_EQ(leo.Heard<v2::FriendshipMadeEvent>().size(), 1u);
  EXPECT_EQ(ana.Heard<v2::FriendshipMadeEvent>().at(0).friend_().player_id(), leo.IdText());

  ana.Play("rummy", "table-1");  // nobody sees it before she shows herself
  EXPECT_EQ(leo.LastSeen(), "nothing");
  ana.Be(v2::Availability::STATUS_ONLINE);
  EXPECT_EQ(leo.LastSeen(), "STATUS_ONLINE rummy table-1");
  ana.Tell(v2::ClearActivity());
  EXPECT_EQ(leo.LastSeen(), "STATUS_ONLINE  ");
  ana.Play("rummy");
  ana.Be(v2::Availability::STATUS_OFFLINE);  // invisible
  EXPECT_EQ(leo.LastSeen(), "STATUS_OFFLINE  ");
  ana.Be(v2::Availability::STATUS_ONLINE);

  // Short gaps are no good-bye.
  for (int gap = 0; gap < 3; ++gap) {
    ana.Cut();
    stage.Run(10_s);
    ana.Connect();
  }
  stage.Run(20_s);
  EXPECT_EQ(leo.LastSeen(), "STATUS_ONLINE rummy ");
  ana.Cut();
  stage.Run(16_s);
  EXPECT_EQ(leo.LastSeen(), "STATUS_OFFLINE  ");

  stage.Portal().Get<Friendships>().End(leo.Id(), ana.Id());
  stage.Run(0.1_s);
  EXPECT_EQ(leo.Heard<v2::FriendshipRemovedEvent>().at(0).friend_id(), ana.IdText());
  EXPECT_EQ(stranger.LastSeen(), "nothing");
}

STORY(Presence, ASnapshotFollowsEvenIfItIsAskedForBeforeTheStream) {
  Player leo(stage, "Leo");
  Visitor ana(stage, "Ana");
  Befriend(stage, ana.Id(), leo.Id());
  leo.Be(v2::Availability::STATUS_ONLINE);
  v1::SyncRequest sync;
  sync.set_player_id(ana.IdText());
  EXPECT_TRUE(ana.Ask<rpc::PresenceService::Sync>(sync));
  v1::WatchRequest watch;
  watch.set_player_id(ana.IdText());
  const auto stream = ana.Watch<rpc::PresenceService::Watch>(watch);
  // The first version speaks by its own names.
  v1::Snapshot snapshot;
  ASSERT_TRUE(stream->Heard.back().message().UnpackTo(&snapshot));
  ASSERT_EQ(snapshot.friends_size(), 1);
  EXPECT_EQ(snapshot.friends(0).availability().status(), v1::Availability::STATUS_ONLINE);
}

STORY(Presence, FriendsInviteOneAnother) {
  Player ana(stage, "Ana"), leo(stage, "Leo");
  v2::InviteToPlay invite;
  invite.set_game_id("Rummy");
  invite.set_group_id("table-1");
  (*invite.mutable_meta())["GroupPosition"] = "2";
  EXPECT_FALSE(ana.Tell(invite, leo.IdText()));  // they don't know each other
  Befriend(stage, ana.Id(), leo.Id());

  // He hears of it when he is back.
  leo.Cut();
  EXPECT_TRUE(ana.Tell(invite, leo.IdText()));
  leo.Connect();
  leo.Tell(v2::DeliverSnapshot());
  const auto invitations = leo.Heard<v2::InvitedToPlayEvent>();
  ASSERT_EQ(invitations.size(), 1u);
  EXPECT_EQ(invitations[0].sender_id(), ana.IdText());
  EXPECT_EQ(invitations[0].meta().at("GroupPosition"), "2");

  v2::DeclineInviteToPlay decline;
  decline.set_invitation_id(invitations[0].invitation_id());
  ana.Tell(decline, leo.IdText());  // only he can
  EXPECT_THAT(ana.Heard<v2::InviteToPlayDeclinedEvent>(), IsEmpty());
  leo.Tell(decline, ana.IdText());
  EXPECT_EQ(ana.Heard<v2::InviteToPlayDeclinedEvent>().at(0).invitation_id(), decline.invitation_id());
}

// In the app they are told again at each new line.
STORY(Presence, NobodyIsInvitedToWhereTheyAreOrToSomebodyWhoHasGone) {
  Player ana(stage, "Ana"), leo(stage, "Leo");
  Befriend(stage, ana.Id(), leo.Id());
  ana.Be(v2::Availability::STATUS_ONLINE);
  const auto invite = [&](const std::string& table) {
    ana.Play("rummy", table);
    v2::InviteToPlay invitation;
    invitation.set_game_id("Rummy");
    invitation.set_group_id(table);
    (*invitation.mutable_meta())["InternalId"] = "rummy";
    EXPECT_TRUE(ana.Tell(invitation, leo.IdText()));
  };
  const auto waiting = [&] {
    const size_t before = leo.Heard<v2::InvitedToPlayEvent>().size();
    leo.Tell(v2::DeliverSnapshot());
    return leo.Heard<v2::InvitedToPlayEvent>().size() - before;
  };
  for (const char* table : {"", "table-1"}) {
    invite(table);
    ana.Play("rummy", table);
    leo.Play("bingo");
    EXPECT_EQ(waiting(), 1u) << table;
    ana.Play("bingo");
    EXPECT_EQ(waiting(), 0u) << table;
    invite(table);
    leo.Play("rummy", table);
    EXPECT_EQ(waiting(), 0u) << table;
    leo.Play("bingo");
    invite(table);
    ana.Cut();
    stage.Run(16_s);
    EXPECT_EQ(waiting(), 0u) << table;
    ana.Connect();
  }
}

STORY(Presence, ResidentsAreSeenWhereTheyAre) {
  Player ana(stage, "Ana");
  auto& residents = stage.Portal().Get<Residents>();
  const auto& pili = residents.Named("pili");
  Befriend(stage, ana.Id(), pili.Id);
  residents.Go(pili.Id, {.Game = "poker", .Table = "table-1", .Room = "Vegas"});
  stage.Run(0.1_s);
  EXPECT_EQ(ana.LastSeen(), "STATUS_ONLINE vj_poker_texas table-1");
  const auto activity = ana.Heard<v2::FriendChangedEvent>().back().friend_().activity();
  EXPECT_EQ(activity.application_name(), "PokerTexasHoldem");
  EXPECT_EQ(activity.meta().at("RoomName"), "Vegas");
  residents.Leave(pili.Id, "table-1");
  stage.Run(0.1_s);
  EXPECT_EQ(ana.LastSeen(), "STATUS_ONLINE VELTRAJUEGOS ");
}

STORY(Presence, PlayersHearWhenABanBeginsAndEnds) {
  Player ana(stage, "Ana");
  auto& bans = stage.Portal().Get<localportal::Bans>();
  bans.Impose(ana.Id(), "game:parchis", 60, "cheating");
  bans.Impose(ana.Id(), "game:veltra", 3600);
  stage.Run(0.1_s);
  const auto begun = ana.Heard<iam::api::banning::v1::BanCreatedEvent>();
  ASSERT_EQ(begun.size(), 2u);
  EXPECT_EQ(begun[0].ban().duration().seconds(), 60);
  EXPECT_EQ(bans.Of(ana.Id(), "GAME:Parchis").size(), 1u);
  stage.Run(62_s);
  const auto ended = ana.Heard<iam::api::banning::v1::BanExpiredEvent>();
  ASSERT_EQ(ended.size(), 1u);
  EXPECT_EQ(ended[0].ban().id(), begun[0].ban().id());
  EXPECT_THAT(bans.Of(ana.Id(), "game:parchis"), IsEmpty());
}
