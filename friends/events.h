#pragma once
#include <string>

#include "core/event_bus.h"
#include "quillongames/api/game/presence/v2/events.pb.h"
#include "quillongames/api/liveops/operation.pb.h"

// What rooms tell one another about the player and their friends.
namespace friends {

namespace presence = quillongames::api::game::presence::v2;

// On the UI bus: the friends, their requests or their invitations have changed. PresenceSession tells how they are now.
struct OnFriendsChanged {};
// On the UI bus: the player has muted somebody, or no longer does.
struct OnUserBlockade {
  std::string userId;
  bool blocked = false;
  FIELDS(userId, blocked)
};
// On the UI bus: a friend whom the player had invited does not want to come.
struct OnInvitationDeclined {
  std::string FriendId;  // empty if the portal doesn't tell whom it was
  FIELDS(FriendId)
};

// On the "f7n" bus, from whoever opens games and tables: what the player's friends see them play.
struct OnPresenceGameOpened {
  quillongames::api::liveops::Game Game;
  std::string GroupId;  // the table, or the bingo room; empty for the game alone
  std::string RoomName;
};
struct OnPresenceGameClosed {
  quillongames::api::liveops::Game Game;
  static constexpr const char* GROUP_TERMINATED = "GROUP_TERMINATED";  // a table that had ended by itself
  std::string GroupId;  // the table that was left while its game stays open; empty if the game was closed
};

// On the "f7n" bus: what the portal pushes, whichever version of its protocol is spoken.
struct OnFriendChangedEvent : core::GrpcEvent<presence::FriendChangedEvent> {};
struct OnActivityClearedEvent : core::GrpcEvent<presence::ActivityClearedEvent> {};
struct OnAvailabilityUpdatedEvent : core::GrpcEvent<presence::AvailabilityUpdatedEvent> {};
struct OnActivityUpdatedEvent : core::GrpcEvent<presence::ActivityUpdatedEvent> {};
struct OnSnapshot : core::GrpcEvent<presence::Snapshot> {};
struct OnInviteToPlayReceivedEvent : core::GrpcEvent<presence::InvitedToPlayEvent> {
  bool autoJoin = false;
};
struct OnDeclinedToPlayEvent : core::GrpcEvent<presence::InviteToPlayDeclinedEvent> {};
struct OnFriendRelationshipRequest : core::GrpcEvent<presence::FriendshipRequestedEvent> {};
struct OnFriendRelationshipCreatedEvent : core::GrpcEvent<presence::FriendshipMadeEvent> {};
struct OnFriendRequestRejected : core::GrpcEvent<presence::FriendshipRejectedEvent> {};
struct OnFriendshipRemoved : core::GrpcEvent<presence::FriendshipRemovedEvent> {};

// On the "f7n" bus: the presence stream itself.
struct OnConnectionLostEvent {};
struct OnReconnectListener {};
struct OnPresenceTerminatedEvent {};

}  // namespace friends
