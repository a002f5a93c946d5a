#include "friends/presence_friend_service.h"
#include "friends/presence_session.h"
#include "fuzz/reader.h"
#include "iam/api/banning/v1/events.pb.h"

namespace {

// What friends do, as the presence stream pushes it.
const Reader presence("presence", [](const std::string& bytes) {
  static const std::array known = {
      friends::presence::Snapshot::descriptor(),
      friends::presence::FriendChangedEvent::descriptor(),
      friends::presence::InvitedToPlayEvent::descriptor(),
      friends::presence::FriendshipMadeEvent::descriptor(),
      iam::api::banning::v1::BanCreatedEvent::descriptor(),
  };
  auto& session = Get<friends::PresenceSession>();
  Get<friends::PresenceFriendService>().ProcessEvent(RecordIn(bytes, known));
  session.GetFriends();
  session.GetInvitations();
});

}  // namespace
