#include "friends/presence_friend_service.h"

#include <map>

#include "core/configuration/remote_config_service.h"
#include "core/table_lobby.h"
#include "friends/own_request.h"
#include "net/any.h"
#include "net/introduction.h"
#include "net/lower.h"
#include "net/send.h"
#include "profile/user_session_data.h"
#include "quillongames/api/social/friends/friends.rpc.h"
#include "quillongames/api/social/invites/invites.rpc.h"

namespace friends {

namespace v1 = quillongames::api::game::presence;
using engine::Reply, engine::Result;
using google::protobuf::Any;
using net::Metadata, net::Send;

namespace {

// Both versions of the protocol write the same records alike.
template <class To>
To SameAs(const google::protobuf::Message& record) {
  To same;
  same.ParseFromString(record.SerializeAsString());
  return same;
}

// The answers of version 1 that say no more than that all went well.
template <class Response>
Reply<Response> Acknowledging(engine::Owner* owner, Reply<presence::TellResponse> reply) {
  return {owner, [reply = std::move(reply)](const Result<Response>& answer) {
            answer ? reply.Succeed({}) : reply.Fail(answer);
          }};
}

template <class Event>
void Raise(const decltype(Event::Data)& data) {
  Event event;
  event.Data = data;
  engine::App::Current().Get<core::F7nBus>().Send(event);
}

template <class Method>
void ChangeFriendship(PresenceFriendService& service, const char* failure, const std::string& other,
                      Reply<typename Method::Response> reply) {
  Send<Method>(&service, failure, Own<typename Method::Request>(other), Metadata::Sharded(OwnId()),
               engine::App::Current().Get<FriendshipChanges>().Noting(std::move(reply)),
               net::ByHand("friend " + other));
}

}  // namespace

void PresenceFriendService::SendFriendRequest(const std::string& player,
                                              Reply<social::RequestFriendshipResponse> reply) {
  ChangeFriendship<rpc::SocialFriends::RequestFriendship>(
      *this, "[PresenceFriendServiceMobile] Error SendFriendRequest: ", player, std::move(reply));
}
void PresenceFriendService::AcceptFriendRequest(const std::string& playerId,
                                                Reply<social::AcceptFriendshipResponse> reply) {
  ChangeFriendship<rpc::SocialFriends::AcceptFriendship>(
      *this, "[PresenceFriendServiceMobile] Error AcceptFriendRequest: ", playerId, std::move(reply));
}
void PresenceFriendService::DeclineFriendRequest(const std::string& playerId,
                                                 Reply<social::RejectFriendshipResponse> reply) {
  ChangeFriendship<rpc::SocialFriends::RejectFriendship>(
      *this, "[PresenceFriendServiceMobile] Error DeclineFriendRequest: ", playerId, std::move(reply));
}

void PresenceFriendService::GetFriends(Reply<social::GetFriendsResponse> reply) {
  Send<rpc::SocialFriends::GetFriends>(
      this, "[PresenceFriendServiceMobile] Error GetFriends: ", Own<social::GetFriendsRequest>(),
      Metadata::Sharded(OwnId()), m_friends.Keeping(this, std::move(reply)));
}
void PresenceFriendService::GetPendingFriendsRequest(Reply<social::GetPendingRequestsResponse> reply) {
  Send<rpc::SocialFriends::GetPendingRequests>(
      this, "[PresenceFriendServiceMobile] Error GetPendingFriendsRequest: ", Own<social::GetPendingRequestsRequest>(),
      Metadata::Sharded(OwnId()), m_requests.Keeping(this, std::move(reply)));
}
void PresenceFriendService::GetSentFriendRequests(Reply<social::GetSentRequestsResponse> reply) {
  Send<rpc::SocialFriends::GetSentRequests>(
      this, "[PresenceFriendServiceMobile] Error GetSentFriendRequests: ", Own<social::GetSentRequestsRequest>(),
      Metadata::Sharded(OwnId()), m_sentRequests.Keeping(this, std::move(reply)));
}
void PresenceFriendService::GetFriendsCached(Reply<social::GetFriendsResponse> reply) {
  if (!m_friends.Answers(reply)) GetFriends(std::move(reply));
}
void PresenceFriendService::GetFriendsRequestCached(Reply<social::GetPendingRequestsResponse> reply) {
  if (!m_requests.Answers(reply)) GetPendingFriendsRequest(std::move(reply));
}
void PresenceFriendService::GetFriendsRequestSentCached(Reply<social::GetSentRequestsResponse> reply) {
  if (!m_sentRequests.Answers(reply)) GetSentFriendRequests(std::move(reply));
}

// ---- Presence

void PresenceFriendService::SetPresenceConfigVersion() {
  m_isV2 = Get<core::RemoteConfigService>().GetConfig(PRESENCE_VERSION_CONFIG_KEY, false);
}

void PresenceFriendService::Watch() {
  if (net::IsBrowser()) return;  // there the page listens
  const auto heard = [this](const auto& response) { ProcessEvent(response.message()); };
  const auto ask = [](auto& stream) {
    using Call = typename std::remove_reference_t<decltype(stream)>::Call;
    return [] { return Call{Own<decltype(Call::Request)>(), Metadata::Sharded(OwnId())}; };
  };
  m_isV2 ? m_streamV1.Stop() : m_streamV2.Stop();
  m_isV2 ? m_streamV2.Watch(ask(m_streamV2), heard) : m_streamV1.Watch(ask(m_streamV1), heard);
}

void PresenceFriendService::StopStreams() {
  m_streamV1.Stop();
  m_streamV2.Stop();
}

template <class Body>
void PresenceFriendService::Tell(const char* failure, const Body& body, const std::string& to,
                                 Reply<presence::TellResponse> reply, net::CallOptions options) {
  presence::TellRequest request;
  auto& envelope = *request.mutable_envelope();
  envelope.set_sender(OwnId());
  envelope.set_destination(to);
  envelope.mutable_body()->PackFrom(body);
  Send<rpc::PresenceV2::Tell>(this, failure, request, Metadata::Sharded(to), std::move(reply), options);
}

void PresenceFriendService::Sync(Reply<presence::TellResponse> reply) {
  if (m_isV2)
    return Tell("[PresenceFriendServiceMobile] Error DeliverSnapshot: ", presence::DeliverSnapshot(), OwnId(),
                std::move(reply));
  Send<rpc::PresenceService::Sync>(this, "[PresenceFriendServiceMobile] Error Sync: ", Own<v1::SyncRequest>(),
                                   Metadata::Sharded(OwnId()), Acknowledging<v1::SyncResponse>(this, std::move(reply)));
}

void PresenceFriendService::Snapshot(Reply<presence::TellResponse> reply) {
  if (m_isV2) return Sync(std::move(reply));
  auto request = Own<v1::SnapshotRequest>();
  request.set_full(true);
  Send<rpc::PresenceService::Snapshot>(this, "[PresenceFriendServiceMobile] Error Snapshot: ", request,
                                       Metadata::Sharded(OwnId()),
                                       {this, [reply](const Result<v1::SnapshotResponse>& answer) {
                                          if (answer)
                                            Raise<OnSnapshot>(SameAs<presence::Snapshot>(answer.Data.snapshot()));
                                          answer ? reply.Succeed({}) : reply.Fail(answer);
                                        }});
}

void PresenceFriendService::ChangeFriendList(const std::vector<std::string>& friendIds,
                                             Reply<presence::TellResponse> reply) {
  if (!m_isV2) return reply.Succeed({});  // that version's portal knows them
  presence::ChangeFriendList list;
  list.mutable_friend_ids()->Assign(friendIds.begin(), friendIds.end());
  Tell("[PresenceFriendServiceMobile] Error ChangeFriendList: ", list, OwnId(), std::move(reply));
}

void PresenceFriendService::UpdateAvailability(const presence::Availability& availability,
                                               Reply<presence::TellResponse> reply) {
  const char* failure = "[PresenceFriendServiceMobile] Error UpdateAvailability: ";
  if (m_isV2) {
    presence::UpdateAvailability update;
    *update.mutable_availability() = availability;
    return Tell(failure, update, OwnId(), std::move(reply));
  }
  auto request = Own<v1::UpdateAvailabilityRequest>();
  *request.mutable_availability() = SameAs<v1::Availability>(availability);
  Send<rpc::PresenceService::UpdateAvailability>(this, failure, request, Metadata::Sharded(OwnId()),
                                                 Acknowledging<v1::UpdateAvailabilityResponse>(this, std::move(reply)));
}

void PresenceFriendService::UpdateActivity(const presence::Activity& activity, Reply<presence::TellResponse> reply) {
  const char* failure = "[PresenceFriendServiceMobile] Error UpdateActivity: ";
  presence::UpdateActivity update;
  *update.mutable_activity() = activity;
  if (activity.application_id().empty()) update.mutable_activity()->set_application_id(activity.application_name());
  if (m_isV2) return Tell(failure, update, OwnId(), std::move(reply));
  auto request = Own<v1::UpdateActivityRequest>();
  *request.mutable_activity() = SameAs<v1::Activity>(update.activity());
  Send<rpc::PresenceService::UpdateActivity>(this, failure, request, Metadata::Sharded(OwnId()),
                                             Acknowledging<v1::UpdateActivityResponse>(this, std::move(reply)));
}

void PresenceFriendService::ClearActivity(Reply<presence::TellResponse> reply) {
  Tell("[PresenceFriendServiceMobile] Error ClearActivity: ", presence::ClearActivity(), OwnId(), std::move(reply));
}

void PresenceFriendService::InviteToPlay(const std::string& playerId, const presence::InviteToPlay& invitation,
                                         Reply<invites::InviteToPlayResponse> reply) {
  const char* failure = "[PresenceFriendServiceMobile] Error InviteToPlay: ";
  std::string where = invitation.game_id() + ' ' + invitation.group_id();
  if (const auto seat = invitation.meta().find("GroupPosition"); seat != invitation.meta().end())
    where += ' ' + seat->second;
  const auto options = net::ByHand("invitation " + playerId, where);
  if (m_isV2) {
    const auto told = [reply](const Result<presence::TellResponse>& answer) {
      answer ? reply.Succeed({}) : reply.Fail(answer);
    };
    return Tell(failure, invitation, playerId, {this, told}, options);
  }
  invites::InviteToPlayRequest request;
  request.set_sender_id(OwnId());
  request.set_receiver_id(playerId);
  request.set_game_id(invitation.game_id());
  request.set_group_id(invitation.group_id());
  *request.mutable_meta() = invitation.meta();
  Send<rpc::Invites::InviteToPlay>(this, failure, request, Metadata::Sharded(OwnId()), std::move(reply), options);
}

void PresenceFriendService::DeclineInviteToPlay(const std::string& invitationId, const std::string& senderId,
                                                Reply<presence::TellResponse> reply) {
  const char* failure = "[PresenceFriendServiceMobile] Error DeclineInvitationToPlay: ";
  if (m_isV2) {
    presence::DeclineInviteToPlay refusal;
    refusal.set_invitation_id(invitationId);
    return Tell(failure, refusal, senderId, std::move(reply));
  }
  invites::DeclineToPlayRequest request;
  request.set_invite_id(invitationId);
  request.set_source_sender_id(senderId);
  request.set_decliner_id(OwnId());
  Send<rpc::Invites::DeclineToPlay>(this, failure, request, Metadata::Sharded(OwnId()),
                                    Acknowledging<invites::DeclineToPlayResponse>(this, std::move(reply)));
}

// ---- What the portal pushes

namespace {

// A message that an event tells of; one that should name a friend and does not tells nothing.
template <class Event>
bool Raises(const Any& record) {
  using Message = decltype(Event::Data);
  if (!net::IsFieldOfType<Message>(record)) return false;
  const auto message = net::ConvertFromAny<Message>(record);
  if constexpr (requires { message->has_friend_(); })
    if (message && !message->has_friend_()) return true;
  if (message) Raise<Event>(*message);
  return true;
}

template <class... Events>
bool RaisesAnyOf(const Any& record) {
  return (Raises<Events>(record) || ...);
}

}  // namespace

void PresenceFriendService::ProcessEvent(const Any& message) {
  Any record = message;
  if (!m_isV2) {
    static constexpr std::string_view package = "quillongames.api.game.presence.";
    if (const size_t at = net::Lower(record.type_url()).find(package); at != std::string::npos)
      record.mutable_type_url()->insert(at + package.size(), "V2.");
  }
  if (RaisesAnyOf<OnFriendChangedEvent, OnActivityClearedEvent, OnAvailabilityUpdatedEvent, OnActivityUpdatedEvent,
                  OnSnapshot, OnDeclinedToPlayEvent, OnFriendRelationshipRequest, OnFriendRelationshipCreatedEvent,
                  OnFriendRequestRejected, OnFriendshipRemoved>(record))
    return;
  auto& user = Get<profile::UserSessionData>();
  if (const auto invitation = net::ConvertFromAny<presence::InvitedToPlayEvent>(record)) {
    if (!user.GetMbaaSKicked(invitation->game_id())) Raise<OnInviteToPlayReceivedEvent>(*invitation);
  } else if (const auto begun = net::ConvertFromAny<iam::api::banning::v1::BanCreatedEvent>(record)) {
    auto ban = begun->ban();
    ban.clear_create_time();  // that is now, also if the device's clock is fast
    user.AddMbaaSBan(ban);
    Raise<core::OnBanCreatedEvent>(*begun);
  } else if (const auto ended = net::ConvertFromAny<iam::api::banning::v1::BanExpiredEvent>(record)) {
    user.RemoveMbaaSBan(ended->ban());
    Raise<core::OnBanExpiredEvent>(*ended);
  } else if (!net::IsFieldOfType<presence::Beacon>(record) &&
             !net::IsFieldOfType<presence::FriendListChangedEvent>(record)) {
    qWarning("Case Not Implemented!!!!!!!!!");
  }
}

}  // namespace friends
