// Both friends protocols, the blocks among them: friends, requests, and who is kept away.
#include "engine/plain_name.h"
#include "localportal/people/residents.h"
#include "localportal/profile/avatars.h"
#include "localportal/social/friendships.h"
#include "quillongames/api/friends/friends.rpc.h"
#include "quillongames/api/social/blockade/blockade.rpc.h"
#include "quillongames/api/social/friends/friends.rpc.h"

namespace localportal {
namespace {

namespace older = quillongames::api::friends;
namespace newer = quillongames::api::social::friends;
using engine::Status;
using quillongames::api::social::blockade::ListBlockedRequest;
using quillongames::api::social::blockade::ListBlockedResponse;

const Refusal NoSuchPlayer{Status::NotFound, "no such player"};

older::Friend Describe(Portal& portal, const Account& player) {
  older::Friend record;
  record.set_id(player.IdText());
  record.set_username(player.Username);
  record.set_image_url(AvatarOf(portal, player));
  record.set_internal_id(uint64_t(player.Id));
  record.set_partner(older::PARTNER_VJ);
  return record;
}

// Whom a player means by a name. Only residents have accents in theirs, and hardly anybody types them.
std::optional<Account> Meant(Portal& portal, const std::string& name) {
  auto& accounts = portal.Get<Accounts>();
  if (auto exactly = accounts.Named(name)) return exactly;
  for (const auto& one : portal.Get<Residents>().All())
    if (engine::PlainName(one.Username) == engine::PlainName(name)) return accounts.Find(one.Id);
  return std::nullopt;
}

// Answers a call that does something with one other player, whom it names by `other`.
template <class Method, class Named, class Do>
void OnOther(Portal& portal, Named named, Do work) {
  OnOwn<Method>(portal,
                [&portal, named, work](const Account& who,
                                       const typename Method::Request& request) -> Answer<typename Method::Response> {
                  const auto other = portal.Get<Accounts>().WithId(std::invoke(named, request));
                  if (!other) return NoSuchPlayer;
                  if (other->Id == who.Id) return Refusal{Status::InvalidArgument, "that is you"};
                  auto& friendships = portal.Get<Friendships>();
                  if constexpr (std::is_void_v<std::invoke_result_t<Do, Friendships&, int64_t, int64_t>>)
                    std::invoke(work, friendships, who.Id, other->Id);
                  else if (const auto refusal = std::invoke(work, friendships, who.Id, other->Id))
                    return *refusal;
                  return typename Method::Response();
                });
}

// Answers a call that lists players, into the field that `add` makes entries of.
template <class Method, class Add>
void OnList(Portal& portal, std::vector<int64_t> (Friendships::*list)(int64_t), Add add) {
  OnOwn<Method>(portal, [&portal, list, add](const Account& who, const typename Method::Request&) {
    typename Method::Response response;
    for (const int64_t id : (portal.Get<Friendships>().*list)(who.Id))
      if (const auto player = portal.Get<Accounts>().Find(id)) add(response, *player);
    return response;
  });
}

Answer<older::GetFriendsFromFBIDsResponse> FromFacebook(Portal& portal,
                                                        const older::GetFriendsFromFBIDsRequest& request) {
  older::GetFriendsFromFBIDsResponse response;
  for (const auto& one : portal.Get<Residents>().All())
    if (!one.Facebook.empty() && std::ranges::find(request.fb_ids(), one.Facebook) != request.fb_ids().end()) {
      auto& found = *response.add_friends() = Describe(portal, *portal.Get<Accounts>().Find(one.Id));
      found.set_partner(older::PARTNER_FB);
      found.set_partner_user_id(one.Facebook);
    }
  return response;
}

void ServeOlder(Portal& portal) {
  namespace Friends = rpc::Friends;
  OnOther<Friends::RequestFriendship>(portal, &older::RequestFriendshipRequest::friend_user_id, &Friendships::Ask);
  OnOther<Friends::AcceptFriend>(portal, &older::AcceptFriendRequest::friend_user_id, &Friendships::Accept);
  OnOther<Friends::RejectFriendRequest>(portal, &older::RejectFriendRequestRequest::friend_id, &Friendships::End);
  OnOther<Friends::RemoveFriend>(portal, &older::RemoveFriendRequest::friend_id, &Friendships::End);
  OnOther<Friends::BlackListFriend>(portal, &older::BlacklistFriendRequest::friend_id, &Friendships::Blacklist);
  OnOther<Friends::UnBlackListFriend>(portal, &older::UnBlacklistFriendRequest::friend_id, &Friendships::Unblacklist);
  OnOwn<Friends::RequestFriendshipByUsername>(
      portal,
      [&portal](const Account& who, const older::RequestFriendshipByUsernameRequest& request)
          -> Answer<older::RequestFriendshipByUsernameResponse> {
        const auto other = Meant(portal, request.friend_username());
        if (!other) return NoSuchPlayer;
        if (const auto refusal = portal.Get<Friendships>().Ask(who.Id, other->Id)) return *refusal;
        return older::RequestFriendshipByUsernameResponse();
      });

  OnList<Friends::GetFriends>(portal, &Friendships::FriendsOf,
                              [&portal](older::GetFriendsResponse& response, const Account& player) {
                                *response.add_friends() = Describe(portal, player);
                              });
  OnList<Friends::GetBlackListedFriends>(
      portal, &Friendships::BlacklistOf,
      [&portal](older::GetBlackListedFriendsResponse& response, const Account& player) {
        *response.add_blacklisted_friends() = Describe(portal, player);
      });
  OnOwn<Friends::GetFriendRequests>(portal, [&portal](const Account& who, const older::GetFriendRequestsRequest&) {
    older::GetFriendRequestsResponse response;
    auto& accounts = portal.Get<Accounts>();
    for (const int64_t id : portal.Get<Friendships>().WhoAsked(who.Id))
      *response.add_received() = Describe(portal, *accounts.Find(id));
    for (const int64_t id : portal.Get<Friendships>().AskedBy(who.Id))
      *response.add_sent() = Describe(portal, *accounts.Find(id));
    return response;
  });
  OnSignedIn<Friends::GetFriendsFromFBIDs>(portal,
                                           [&portal](const Account&, const older::GetFriendsFromFBIDsRequest& request) {
                                             return FromFacebook(portal, request);
                                           });
}

void ServeNewer(Portal& portal) {
  namespace SocialFriends = rpc::SocialFriends;
  OnOwn<SocialFriends::RequestFriendship>(
      portal,
      [&portal](const Account& who,
                const newer::RequestFriendshipRequest& request) -> Answer<newer::RequestFriendshipResponse> {
        auto other = portal.Get<Accounts>().WithId(request.friend_id());
        if (!other) other = Meant(portal, request.friend_id());
        if (!other) return NoSuchPlayer;
        if (const auto refusal = portal.Get<Friendships>().Ask(who.Id, other->Id)) return *refusal;
        newer::RequestFriendshipResponse response;
        response.set_friend_id(other->IdText());
        return response;
      });
  OnOther<SocialFriends::AcceptFriendship>(portal, &newer::AcceptFriendshipRequest::friend_id, &Friendships::Accept);
  OnOther<SocialFriends::RejectFriendship>(portal, &newer::RejectFriendshipRequest::friend_id, &Friendships::End);

  OnList<SocialFriends::GetFriends>(portal, &Friendships::FriendsOf,
                                    [](newer::GetFriendsResponse& response, const Account& player) {
                                      response.add_friends()->set_id(player.IdText());
                                    });
  OnList<SocialFriends::GetPendingRequests>(portal, &Friendships::WhoAsked,
                                            [](newer::GetPendingRequestsResponse& response, const Account& player) {
                                              response.add_pending_requests()->set_id(player.IdText());
                                            });
  OnList<SocialFriends::GetSentRequests>(portal, &Friendships::AskedBy,
                                         [](newer::GetSentRequestsResponse& response, const Account& player) {
                                           response.add_requests()->set_id(player.IdText());
                                         });
}

const Serves friends([](Portal& portal) {
  ServeOlder(portal);
  ServeNewer(portal);

  using namespace quillongames::api::social::blockade;
  OnOther<rpc::SocialBlockade::Block>(portal, &BlockRequest::other, &Friendships::Block);
  OnOther<rpc::SocialBlockade::Unblock>(portal, &UnblockRequest::other, &Friendships::Unblock);
  OnList<rpc::SocialBlockade::ListBlocked>(
      portal, &Friendships::BlockedBy,
      [](ListBlockedResponse& response, const Account& player) { response.add_blocked(player.IdText()); });
});

}  // namespace
}  // namespace localportal
