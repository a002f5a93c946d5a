#pragma once
#include <string>
#include <vector>

#include "friends/events.h"
#include "friends/kept_answer.h"
#include "net/watched_stream.h"
#include "quillongames/api/game/presence/presence.rpc.h"
#include "quillongames/api/game/presence/v2/presence.rpc.h"
#include "quillongames/api/social/friends/friends.pb.h"
#include "quillongames/api/social/invites/invites.pb.h"

namespace friends {

namespace social = quillongames::api::social::friends;
namespace invites = quillongames::api::social::invites;

using OnGetFriendResponse = engine::Result<social::GetFriendsResponse>;
using OnGetFriendRequestResponse = engine::Result<social::GetPendingRequestsResponse>;
using OnGetSentFriendRequestsResponse = engine::Result<social::GetSentRequestsResponse>;
using OnSentFriendRequestResponse = engine::Result<social::RequestFriendshipResponse>;
using OnAcceptFriendRequestResponse = engine::Result<social::AcceptFriendshipResponse>;
using OnRejectFriendRequestResponse = engine::Result<social::RejectFriendshipResponse>;
using OnDeliverSnapshotResponse = engine::Result<presence::TellResponse>;
using OnChangeFriendListResponse = engine::Result<presence::TellResponse>;
using OnUpdateAvailabilityResponse = engine::Result<presence::TellResponse>;
using OnUpdateActivityResponse = engine::Result<presence::TellResponse>;
using OnClearActivityResponse = engine::Result<presence::TellResponse>;
using OnInviteToPlayResponse = engine::Result<invites::InviteToPlayResponse>;
using OnDeclineInvitationToPlayResponse = engine::Result<presence::TellResponse>;

// Friendships by the players' ids, and the presence protocol. Whoever wants to know how things stand asks
// PresenceSession, which speaks that protocol; screens change friendships and read the kept lists here.
class PresenceFriendService : public engine::Service {
 public:
  static constexpr const char* PRESENCE_VERSION_CONFIG_KEY = "presence_friends_v2";

  // To an id or a user name; the answer has the id. The refusal says "already friends" if they are.
  void SendFriendRequest(const std::string& player, engine::Reply<social::RequestFriendshipResponse> reply = {});
  void AcceptFriendRequest(const std::string& playerId, engine::Reply<social::AcceptFriendshipResponse> reply = {});
  // Ends a friendship as well.
  void DeclineFriendRequest(const std::string& playerId, engine::Reply<social::RejectFriendshipResponse> reply = {});

  void GetFriends(engine::Reply<social::GetFriendsResponse> reply);
  void GetPendingFriendsRequest(engine::Reply<social::GetPendingRequestsResponse> reply);
  void GetSentFriendRequests(engine::Reply<social::GetSentRequestsResponse> reply);
  // At most five minutes old, and never older than the last change.
  void GetFriendsCached(engine::Reply<social::GetFriendsResponse> reply);
  void GetFriendsRequestCached(engine::Reply<social::GetPendingRequestsResponse> reply);
  void GetFriendsRequestSentCached(engine::Reply<social::GetSentRequestsResponse> reply);

  // The operators choose the protocol's version; a change counts from the next start on. All below speaks either.
  void SetPresenceConfigVersion();
  bool PresenceV2() const { return m_isV2; }

  // Opens the stream and keeps it open. What it pushes goes to the "f7n" bus.
  void Watch();
  void StopStreams();

  // Each brings an OnSnapshot. After the stream has opened it takes Sync, which brings the open invitations as well.
  void Sync(engine::Reply<presence::TellResponse> reply = {});
  void Snapshot(engine::Reply<presence::TellResponse> reply = {});
  void ChangeFriendList(const std::vector<std::string>& friendIds, engine::Reply<presence::TellResponse> reply = {});
  void UpdateAvailability(const presence::Availability& availability, engine::Reply<presence::TellResponse> reply = {});
  void UpdateActivity(const presence::Activity& activity, engine::Reply<presence::TellResponse> reply = {});
  void ClearActivity(engine::Reply<presence::TellResponse> reply = {});

  // Only version 1 tells the invitation's id.
  void InviteToPlay(const std::string& playerId, const presence::InviteToPlay& invitation,
                    engine::Reply<invites::InviteToPlayResponse> reply = {});
  void DeclineInviteToPlay(const std::string& invitationId, const std::string& senderId,
                           engine::Reply<presence::TellResponse> reply = {});

  // Tells the bus what a pushed record says.
  void ProcessEvent(const google::protobuf::Any& message);

 private:
  template <class Body>
  void Tell(const char* failure, const Body& body, const std::string& to, engine::Reply<presence::TellResponse> reply,
            net::CallOptions options = {});

  KeptAnswer<social::GetFriendsResponse> m_friends;
  KeptAnswer<social::GetPendingRequestsResponse> m_requests;
  KeptAnswer<social::GetSentRequestsResponse> m_sentRequests;

  bool m_isV2 = false;
  const net::Recovery m_recovery{.LostAfter = 0,
                                 .Polls = 0,
                                 .Tell = {.Lost = net::Sends(OnConnectionLostEvent()),
                                          .Reconnected = net::Sends(OnReconnectListener()),
                                          .Terminated = net::Sends(OnPresenceTerminatedEvent()),
                                          .Stopped = net::Sends(OnPresenceTerminatedEvent())}};
  net::WatchedStream<rpc::PresenceService::Watch> m_streamV1{m_recovery};
  net::WatchedStream<rpc::PresenceV2::Watch> m_streamV2{m_recovery};
};

}  // namespace friends
