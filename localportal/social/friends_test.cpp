#include <gmock/gmock.h>

#include "chat/api/channel/v1/channel.rpc.h"
#include "iam/api/banning/v1/banning.rpc.h"
#include "localportal/people/residents.h"
#include "localportal/social/friendships.h"
#include "localportal/social/visitor.h"
#include "quillongames/api/friends/friends.rpc.h"
#include "quillongames/api/game/presence/presence.rpc.h"
#include "quillongames/api/game/presence/v2/presence.rpc.h"
#include "quillongames/api/messaging/messaging.rpc.h"
#include "quillongames/api/social/blockade/blockade.rpc.h"
#include "quillongames/api/social/friends/friends.rpc.h"
#include "quillongames/api/social/invites/invites.rpc.h"

namespace older = quillongames::api::friends;
namespace newer = quillongames::api::social::friends;
using engine::Status;
using localportal::Friendships;
using localportal::Visitor;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Fills the fields of these names.
template <class Request>
Request With(std::initializer_list<std::pair<const char*, std::string>> fields) {
  Request request;
  for (const auto& [name, value] : fields)
    request.GetReflection()->SetString(&request, Request::descriptor()->FindFieldByName(name), value);
  return request;
}

template <class Entries>
std::vector<std::string> Ids(const Entries& entries) {
  std::vector<std::string> ids;
  for (const auto& entry : entries) ids.push_back(entry.id());
  return ids;
}

std::vector<std::string> OlderFriends(Visitor& who) {
  return Ids(
      who.Ask<rpc::Friends::GetFriends>(With<older::GetFriendsRequest>({{"user_id", who.IdText()}})).Data.friends());
}
std::vector<std::string> NewerFriends(Visitor& who) {
  return Ids(who.Ask<rpc::SocialFriends::GetFriends>(With<newer::GetFriendsRequest>({{"user_id", who.IdText()}}))
                 .Data.friends());
}
std::vector<std::string> WhoAsked(Visitor& who) {
  return Ids(who.Ask<rpc::SocialFriends::GetPendingRequests>(
                    With<newer::GetPendingRequestsRequest>({{"user_id", who.IdText()}}))
                 .Data.pending_requests());
}

}  // namespace

STORY(Friendships, AreOneGraphForBothProtocols) {
  Visitor ana(stage, "Ana"), leo(stage, "Leo_77");
  const auto ask = [&](const std::string& whom) {
    return ana.Ask<rpc::SocialFriends::RequestFriendship>(
        With<newer::RequestFriendshipRequest>({{"user_id", ana.IdText()}, {"friend_id", whom}}));
  };
  EXPECT_EQ(ask("nobody").Code, Status::NotFound);
  EXPECT_EQ(ask("leo_77").Data.friend_id(), leo.IdText());
  const auto requests =
      leo.Ask<rpc::Friends::GetFriendRequests>(With<older::GetFriendRequestsRequest>({{"user_id", leo.IdText()}}));
  ASSERT_EQ(requests.Data.received_size(), 1);
  EXPECT_EQ(requests.Data.received(0).username(), "Ana");
  EXPECT_THAT(requests.Data.received(0).image_url(), HasSubstr("id=" + ana.IdText()));

  EXPECT_TRUE(leo.Ask<rpc::Friends::AcceptFriend>(
      With<older::AcceptFriendRequest>({{"user_id", leo.IdText()}, {"friend_user_id", ana.IdText()}})));
  EXPECT_THAT(NewerFriends(ana), ElementsAre(leo.IdText()));
  EXPECT_THAT(OlderFriends(leo), ElementsAre(ana.IdText()));
  EXPECT_THAT(WhoAsked(leo), IsEmpty());
  const auto again = ask(leo.IdText());
  EXPECT_EQ(again.Code, Status::AlreadyExists);
  EXPECT_THAT(again.Error, HasSubstr("already friends"));

  EXPECT_TRUE(leo.Ask<rpc::SocialFriends::RejectFriendship>(
      With<newer::RejectFriendshipRequest>({{"user_id", leo.IdText()}, {"friend_id", ana.IdText()}})));
  EXPECT_THAT(OlderFriends(ana), IsEmpty());
  EXPECT_THAT(NewerFriends(leo), IsEmpty());

  // Both ask at once.
  auto& friendships = stage.Portal().Get<Friendships>();
  friendships.Ask(leo.Id(), ana.Id());
  EXPECT_TRUE(ask(leo.IdText()));
  EXPECT_THAT(OlderFriends(ana), ElementsAre(leo.IdText()));
}

STORY(Friendships, KeepAwayWhomAPlayerDoesNotWant) {
  Visitor ana(stage, "Ana"), leo(stage, "Leo");
  auto& friendships = stage.Portal().Get<Friendships>();
  friendships.Ask(leo.Id(), ana.Id());
  friendships.Accept(ana.Id(), leo.Id());
  EXPECT_TRUE(ana.Ask<rpc::Friends::BlackListFriend>(
      With<older::BlacklistFriendRequest>({{"user_id", ana.IdText()}, {"friend_id", leo.IdText()}})));
  EXPECT_THAT(OlderFriends(leo), IsEmpty());

  // He may ask again, and she does not hear of it until she has changed her mind.
  EXPECT_FALSE(friendships.Ask(leo.Id(), ana.Id()));
  EXPECT_THAT(WhoAsked(ana), IsEmpty());
  friendships.Unblacklist(ana.Id(), leo.Id());
  EXPECT_THAT(WhoAsked(ana), ElementsAre(leo.IdText()));
  friendships.Block(ana.Id(), leo.Id());
  EXPECT_THAT(WhoAsked(ana), IsEmpty());
  using quillongames::api::social::blockade::ListBlockedRequest;
  const auto blocked = ana.Ask<rpc::SocialBlockade::ListBlocked>(With<ListBlockedRequest>({{"me", ana.IdText()}}));
  EXPECT_THAT(blocked.Data.blocked(), ElementsAre(leo.IdText()));
}

STORY(Friendships, AreFoundThroughFacebook) {
  Visitor ana(stage, "Ana");
  older::GetFriendsFromFBIDsRequest request;
  request.add_fb_ids("10200000000000077");
  request.add_fb_ids("5");
  const auto found = ana.Ask<rpc::Friends::GetFriendsFromFBIDs>(request);
  ASSERT_EQ(found.Data.friends_size(), 1);
  EXPECT_EQ(found.Data.friends(0).id(), stage.Portal().Get<localportal::Residents>().Named("marco").IdText());
  EXPECT_EQ(found.Data.friends(0).partner_user_id(), "10200000000000077");
}

namespace {

// Whether the portal refuses a call in which Ana's name stands in the place of its sender's.
template <class... Methods>
void ExpectRefused(Visitor& thief, const Visitor& ana) {
  const auto refused = [&]<class Method>(std::type_identity<Method>) {
    typename Method::Request request;
    bool isNamed = false;
    for (const char* name : {"user_id", "player_id", "me", "from", "sender_id", "decliner_id"})
      if (const auto* field = Method::Request::descriptor()->FindFieldByName(name)) {
        request.GetReflection()->SetString(&request, field, ana.IdText());
        isNamed = true;
      }
    EXPECT_TRUE(isNamed) << Method::Path;
    EXPECT_EQ(thief.template Ask<Method>(request).Code, Status::PermissionDenied) << Method::Path;
  };
  (refused(std::type_identity<Methods>()), ...);
}

}  // namespace

STORY(Friendships, NobodySpeaksForSomebodyElse) {
  Visitor ana(stage, "Ana"), thief(stage, "Thief");
  ExpectRefused<
      rpc::Friends::RequestFriendship, rpc::Friends::RequestFriendshipByUsername, rpc::Friends::AcceptFriend,
      rpc::Friends::GetFriends, rpc::Friends::RemoveFriend, rpc::Friends::GetFriendRequests,
      rpc::Friends::RejectFriendRequest, rpc::Friends::BlackListFriend, rpc::Friends::UnBlackListFriend,
      rpc::Friends::GetBlackListedFriends, rpc::SocialFriends::RequestFriendship, rpc::SocialFriends::AcceptFriendship,
      rpc::SocialFriends::RejectFriendship, rpc::SocialFriends::GetFriends, rpc::SocialFriends::GetPendingRequests,
      rpc::SocialFriends::GetSentRequests, rpc::SocialBlockade::Block, rpc::SocialBlockade::Unblock,
      rpc::SocialBlockade::ListBlocked, rpc::Messaging::SendMessage, rpc::Messaging::GetMessages,
      rpc::Messaging::CountUnreadMessages, rpc::Messaging::ChangeMessageReadStatus, rpc::Messaging::DeleteMessage,
      rpc::PresenceService::Sync, rpc::PresenceService::Snapshot, rpc::PresenceService::UpdateAvailability,
      rpc::PresenceService::UpdateActivity, rpc::Invites::InviteToPlay, rpc::Invites::DeclineToPlay>(thief, ana);

  quillongames::api::game::presence::v2::TellRequest tell;
  tell.mutable_envelope()->set_sender(ana.IdText());
  EXPECT_EQ(thief.Ask<rpc::PresenceV2::Tell>(tell).Code, Status::PermissionDenied);
  iam::api::banning::v1::CheckBansRequest bans;
  bans.add_consumers()->set_id(ana.IdText());
  EXPECT_EQ(thief.Ask<rpc::Banning::CheckBans>(bans).Code, Status::PermissionDenied);
  const auto watch = thief.Watch<rpc::PresenceV2::Watch>(
      With<quillongames::api::game::presence::v2::WatchRequest>({{"player_id", ana.IdText()}}));
  EXPECT_EQ(watch->End, Status::PermissionDenied);
  const auto chat =
      thief.Watch<rpc::Channel::Connect>(With<chat::api::channel::v1::ConnectRequest>({{"owner_id", ana.IdText()}}));
  EXPECT_EQ(chat->End, Status::PermissionDenied);
}
