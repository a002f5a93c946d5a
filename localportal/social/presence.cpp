#include "localportal/social/presence.h"

#include <algorithm>

#include "localportal/accounts/passwords.h"
#include "localportal/liveops/content.h"
#include "localportal/social/friendships.h"
#include "localportal/streams.h"
#include "quillongames/api/game/presence/presence.rpc.h"
#include "quillongames/api/game/presence/v2/presence.rpc.h"
#include "quillongames/api/social/invites/invites.rpc.h"

namespace localportal {

namespace v1 = quillongames::api::game::presence;
namespace v2 = quillongames::api::game::presence::v2;
using engine::Loop;
using engine::Status;
using google::protobuf::Any;

namespace {

constexpr const char* InLobby = "VELTRAJUEGOS";  // in the place of a game
constexpr double GraceSeconds = 15;              // so long a player without a stream still counts as here
constexpr double OvertakingSeconds = 5;          // a request may arrive before the stream that it is meant for
constexpr int64_t InvitationSeconds = 900, SeatSeconds = 60;  // a free seat waits for nobody

bool CountsAsOnline(const Presence::Availability& is) {
  return is.status() == Presence::Availability::STATUS_ONLINE ||
         is.status() == Presence::Availability::STATUS_AVAILABLE || is.status() == Presence::Availability::STATUS_BUSY;
}

int64_t SecondsOf(const Presence::Invitation& invitation) {
  return invitation.meta().contains("GroupPosition") ? SeatSeconds : InvitationSeconds;
}

// Whether somebody who does this is where the invitation leads.
bool LeadsTo(const Presence::Invitation& invitation, const Presence::Activity& activity) {
  if (!invitation.group_id().empty()) return invitation.group_id() == activity.group_id();
  const auto game = invitation.meta().find("InternalId");
  return game == invitation.meta().end() ? invitation.game_id() == activity.application_name()
                                         : game->second == activity.application_id();
}

template <class To>
To Converted(const google::protobuf::Message& from) {
  To to;
  to.ParseFromString(from.SerializeAsString());
  return to;
}

}  // namespace

Presence::Presence(Portal& portal)
    : m_portal(portal), m_database(portal.Get<Database>()), m_residents(portal.Get<Residents>()) {
  m_database.Run(
      "CREATE TABLE IF NOT EXISTS invitations ("
      "id TEXT PRIMARY KEY, sender INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "receiver INTEGER NOT NULL REFERENCES accounts ON DELETE CASCADE,"
      "table_id TEXT NOT NULL, event BLOB NOT NULL, until INTEGER NOT NULL)");
  m_residents.AtMove([this](const Resident& who) {
    Move(who.Id, Of(who.Id).activity());
    TellFriends(who.Id);
  });
  portal.Get<Friendships>().AtNews([this](const Friendships::News& news) {
    switch (news.What) {
      case Friendships::News::Kind::Asked: {
        v2::FriendshipRequestedEvent event;
        event.set_requester_id(std::to_string(news.By));
        return Push(news.Other, event);
      }
      case Friendships::News::Kind::Rejected: {
        v2::FriendshipRejectedEvent event;
        event.set_rejecter_id(std::to_string(news.By));
        Push(news.By, event);  // their other devices still show the request
        return Push(news.Other, event);
      }
      case Friendships::News::Kind::Made:
        for (const auto& [to, about] : {std::pair(news.By, news.Other), std::pair(news.Other, news.By)}) {
          v2::FriendshipMadeEvent event;
          *event.mutable_friend_() = Of(about);
          Push(to, event);
        }
        return;
      case Friendships::News::Kind::Ended:
        for (const auto& [to, about] : {std::pair(news.By, news.Other), std::pair(news.Other, news.By)}) {
          v2::FriendshipRemovedEvent event;
          event.set_friend_id(std::to_string(about));
          Push(to, event);
        }
        return;
    }
  });
}

// ---- Who is here

void Presence::PushOn(const Stream& stream, const google::protobuf::Message& message) {
  v2::WatchResponse response;  // the same bytes in both versions
  Any& any = *response.mutable_message();
  any.PackFrom(message);
  if (stream.Speaks == Version::One) {
    std::string name = any.type_url();
    if (const size_t at = name.find("presence.v2."); at != name.npos) name.erase(at + 9, 3);
    any.set_type_url(name);
  }
  stream.To.Push(response.SerializeAsString());
}

void Presence::Watch(int64_t player, Version version, Line stream) {
  auto& person = m_people[player];
  person.Streams.push_back({version, stream});
  m_portal.Get<Streams>().Attend(
      stream,
      [version, stream](double age) {
        v2::Beacon beacon;
        beacon.mutable_running_time()->set_seconds(int64_t(age));
        PushOn({version, stream}, beacon);
      },
      [this, player] { Miss(player); });
  if (std::exchange(person.IsWaiting, false) || Loop::Current().RealTime() < person.WasToldAt + OvertakingSeconds)
    PushState(player, {{version, stream}});
}

engine::Routine Presence::Miss(int64_t player) {
  auto& person = m_people[player];
  std::erase_if(person.Streams, [](const auto& one) { return !one.To.IsOpen(); });
  const int gap = ++person.Gaps;
  co_await engine::RealSeconds(GraceSeconds);
  if (!person.Streams.empty() || gap != person.Gaps) co_return;
  DropInvitations(player, person.Does, Activity());
  Update(player, Availability());
}

void Presence::Synchronise(int64_t player) {
  auto& person = m_people[player];
  person.WasToldAt = Loop::Current().RealTime();
  person.IsWaiting = std::ranges::none_of(person.Streams, [](const auto& one) { return one.To.IsOpen(); });
  PushState(player, person.Streams);
}

void Presence::PushState(int64_t player, const std::vector<Stream>& streams) {
  const Snapshot snapshot = SnapshotFor(player);
  m_database.Run("DELETE FROM invitations WHERE until < ?", {Database::Now()});
  const auto invitations = m_database.Ask("SELECT event FROM invitations WHERE receiver = ? ORDER BY rowid", {player});
  for (const auto& stream : streams) {
    PushOn(stream, snapshot);
    for (const auto& row : invitations) {
      Invitation invitation;
      invitation.ParseFromString(row.Text(0));
      PushOn(stream, invitation);
    }
  }
}

Presence::Snapshot Presence::SnapshotFor(int64_t player) {
  Snapshot snapshot;
  snapshot.set_player_id(std::to_string(player));
  const auto& self = m_people[player];
  *snapshot.mutable_availability() = self.Is;
  *snapshot.mutable_activity() = self.Does;
  for (const int64_t one : m_portal.Get<Friendships>().FriendsOf(player)) *snapshot.add_friends() = Of(one);
  return snapshot;
}

bool Presence::IsOnline(int64_t player) {
  return m_residents.IsResident(player) ? m_residents.WhereIs(player).has_value() : CountsAsOnline(m_people[player].Is);
}

std::vector<int64_t> Presence::WhoIsOnline() const {
  std::vector<int64_t> online;
  for (const auto& [player, person] : m_people)
    if (CountsAsOnline(person.Is)) online.push_back(player);
  return online;
}

Presence::Friend Presence::Of(int64_t player) {
  Friend seen;
  seen.set_player_id(std::to_string(player));
  seen.mutable_modified_at()->set_seconds(Database::Now());
  auto& is = *seen.mutable_availability();
  if (!IsOnline(player)) {
    is.set_status(Availability::STATUS_OFFLINE);
    is.set_legend("OFFLINE");
    return seen;
  }
  const auto place = m_residents.WhereIs(player);
  if (!place) {
    is = m_people[player].Is;
    *seen.mutable_activity() = m_people[player].Does;
    return seen;
  }
  is.set_status(Availability::STATUS_ONLINE);
  is.set_legend("ONLINE");
  auto& does = *seen.mutable_activity();
  const auto* game = m_portal.Get<LiveOpsContent>().GameNamed(place->Game);
  does.set_application_id(game ? game->internal_id() : InLobby);
  does.set_application_name(game ? LiveOpsContent::TypeName(game->game_type()) : InLobby);
  does.set_group_id(place->Table);
  does.set_details("Details");
  if (!place->Room.empty()) (*does.mutable_meta())["RoomName"] = place->Room;
  return seen;
}

void Presence::Update(int64_t player, const Availability& availability) {
  const bool wasOnline = IsOnline(player);
  auto& is = m_people[player].Is;
  if (is.status() == availability.status() && is.legend() == availability.legend()) return;
  is = availability;
  if (wasOnline || IsOnline(player)) TellFriends(player);
}

void Presence::Update(int64_t player, const Activity& activity) {
  Move(player, activity);
  if (IsOnline(player)) TellFriends(player);
}

void Presence::Move(int64_t player, const Activity& activity) {
  const Activity before = std::exchange(m_people[player].Does, activity);
  DropInvitations(player, before, activity);
}

// Whoever is there needs no invitation, and nobody is called to somebody who has gone.
void Presence::DropInvitations(int64_t player, const Activity& before, const Activity& now) {
  for (const auto& row :
       m_database.Ask("SELECT id, sender, event FROM invitations WHERE sender = ?1 OR receiver = ?1", {player})) {
    Invitation invitation;
    invitation.ParseFromString(row.Text(2));
    const bool isThere = LeadsTo(invitation, now);
    if (row.Int(1) == player ? !isThere && LeadsTo(invitation, before) : isThere)
      m_database.Run("DELETE FROM invitations WHERE id = ?", {row.Text(0)});
  }
}

void Presence::TellFriends(int64_t player) {
  v2::FriendChangedEvent event;
  *event.mutable_friend_() = Of(player);
  for (const int64_t one : m_portal.Get<Friendships>().FriendsOf(player)) Push(one, event);
}

void Presence::Push(int64_t player, const google::protobuf::Message& event) {
  if (const auto person = m_people.find(player); person != m_people.end())
    for (const auto& stream : person->second.Streams) PushOn(stream, event);
}

// ---- Invitations

Answer<std::string> Presence::Invite(int64_t sender, int64_t receiver, Invitation invitation) {
  auto& friendships = m_portal.Get<Friendships>();
  if (!friendships.AreFriends(sender, receiver))
    return Refusal{Status::PermissionDenied, "only friends can be invited"};
  const std::string id = Passwords::Random(8);
  if (friendships.HasBlocked(receiver, sender)) return id;
  invitation.set_invitation_id(id);
  invitation.set_sender_id(std::to_string(sender));
  m_database.Run("DELETE FROM invitations WHERE sender = ? AND receiver = ?",
                 {sender, receiver});  // the last one holds
  m_database.Run("INSERT INTO invitations VALUES (?, ?, ?, ?, ?, ?)",
                 {id, sender, receiver, invitation.group_id(), invitation.SerializeAsString(),
                  Database::Now() + SecondsOf(invitation)});
  for (const auto& told : m_atInvite) told(sender, receiver, invitation);
  Push(receiver, invitation);
  if (m_residents.IsResident(receiver) && m_residents.AreAwake()) Consider(receiver, invitation);
  return id;
}

std::vector<std::pair<int64_t, Presence::Invitation>> Presence::JustInvitedTo(const std::string& table) {
  std::vector<std::pair<int64_t, Invitation>> invited;
  for (const auto& row : m_database.Ask("SELECT receiver, event, until FROM invitations WHERE table_id = ?", {table})) {
    Invitation invitation;
    invitation.ParseFromString(row.Text(1));
    if (row.Int(2) - SecondsOf(invitation) + SeatSeconds > Database::Now())
      invited.emplace_back(row.Int(0), std::move(invitation));
  }
  return invited;
}

engine::Routine Presence::Consider(int64_t resident, Invitation invitation) {
  const auto& who = *m_residents.Find(resident);
  co_await engine::RealSeconds(m_residents.Thinks(who));
  for (const auto& take : m_atInvitation)
    if (take(who, invitation)) {
      m_database.Run("DELETE FROM invitations WHERE id = ?", {invitation.invitation_id()});
      co_return;
    }
  Decline(resident, invitation.invitation_id());
}

void Presence::Decline(int64_t receiver, const std::string& invitationId) {
  const auto declined = m_database.Ask("DELETE FROM invitations WHERE id = ? AND receiver = ? RETURNING sender",
                                       {invitationId, receiver});
  if (declined.empty()) return;
  v2::InviteToPlayDeclinedEvent event;
  event.set_invitation_id(invitationId);
  Push(declined.front().Int(0), event);
}

// ---- What clients call

namespace {

template <class Method>
void OnWatchOwn(Portal& portal, Presence::Version version) {
  OnWatchSignedIn<Method>(portal, [&portal, version](const Account& who, const typename Method::Request& request,
                                                     PushTo<typename Method::Response> stream) {
    if (request.player_id() != who.IdText()) return stream.End(Status::PermissionDenied, "not your account");
    portal.Get<Presence>().Watch(who.Id, version, stream);
  });
}

template <class Request>
Presence::Invitation InvitationIn(const Request& request) {
  Presence::Invitation invitation;
  invitation.set_game_id(request.game_id());
  invitation.set_group_id(request.group_id());
  *invitation.mutable_meta() = request.meta();
  return invitation;
}

Answer<v2::TellResponse> Told(Portal& portal, const Account& who, const v2::Envelope& envelope) {
  if (envelope.sender() != who.IdText()) return Refusal{Status::PermissionDenied, "not your account"};
  auto& presence = portal.Get<Presence>();
  const Any& body = envelope.body();
  v2::UpdateAvailability availability;
  v2::UpdateActivity activity;
  v2::InviteToPlay invite;
  v2::DeclineInviteToPlay decline;
  if (body.UnpackTo(&availability)) {
    presence.Update(who.Id, availability.availability());
  } else if (body.UnpackTo(&activity)) {
    presence.Update(who.Id, activity.activity());
  } else if (body.Is<v2::ClearActivity>()) {
    presence.Update(who.Id, Presence::Activity());
  } else if (body.Is<v2::DeliverSnapshot>()) {
    presence.Synchronise(who.Id);
  } else if (body.UnpackTo(&invite)) {
    const auto receiver = portal.Get<Accounts>().WithId(envelope.destination());
    if (!receiver) return Refusal{Status::NotFound, "no such player"};
    if (const auto id = presence.Invite(who.Id, receiver->Id, InvitationIn(invite)); id.Refused()) return *id.Refused();
  } else if (body.UnpackTo(&decline)) {
    presence.Decline(who.Id, decline.invitation_id());
  } else if (!body.Is<v2::ChangeFriendList>()) {  // the portal knows the friends by itself
    return Refusal{Status::InvalidArgument, "nothing that can be told: " + body.type_url()};
  }
  return v2::TellResponse();
}

const Serves presence([](Portal& portal) {
  OnWatchOwn<rpc::PresenceService::Watch>(portal, Presence::Version::One);
  OnWatchOwn<rpc::PresenceV2::Watch>(portal, Presence::Version::Two);
  OnSignedIn<rpc::PresenceV2::Tell>(portal, [&portal](const Account& who, const v2::TellRequest& request) {
    return Told(portal, who, request.envelope());
  });

  OnOwn<rpc::PresenceService::Sync>(portal, [&portal](const Account& who, const v1::SyncRequest&) {
    portal.Get<Presence>().Synchronise(who.Id);
    return v1::SyncResponse();
  });
  OnOwn<rpc::PresenceService::Snapshot>(portal, [&portal](const Account& who, const v1::SnapshotRequest&) {
    v1::SnapshotResponse response;
    *response.mutable_snapshot() = Converted<v1::Snapshot>(portal.Get<Presence>().SnapshotFor(who.Id));
    return response;
  });
  OnOwn<rpc::PresenceService::UpdateAvailability>(
      portal, [&portal](const Account& who, const v1::UpdateAvailabilityRequest& request) {
        portal.Get<Presence>().Update(who.Id, Converted<Presence::Availability>(request.availability()));
        return v1::UpdateAvailabilityResponse();
      });
  OnOwn<rpc::PresenceService::UpdateActivity>(
      portal, [&portal](const Account& who, const v1::UpdateActivityRequest& request) {
        portal.Get<Presence>().Update(who.Id, Converted<Presence::Activity>(request.activity()));
        return v1::UpdateActivityResponse();
      });

  using namespace quillongames::api::social::invites;
  OnOwn<rpc::Invites::InviteToPlay>(
      portal, [&portal](const Account& who, const InviteToPlayRequest& request) -> Answer<InviteToPlayResponse> {
        const auto receiver = portal.Get<Accounts>().WithId(request.receiver_id());
        if (!receiver) return Refusal{Status::NotFound, "no such player"};
        const auto id = portal.Get<Presence>().Invite(who.Id, receiver->Id, InvitationIn(request));
        if (id.Refused()) return *id.Refused();
        InviteToPlayResponse response;
        response.set_invite_id(id.Given());
        return response;
      });
  OnOwn<rpc::Invites::DeclineToPlay>(portal, [&portal](const Account& who, const DeclineToPlayRequest& request) {
    portal.Get<Presence>().Decline(who.Id, request.invite_id());
    return DeclineToPlayResponse();
  });
});

}  // namespace
}  // namespace localportal
