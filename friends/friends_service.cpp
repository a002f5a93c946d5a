#include "friends/friends_service.h"

#include <algorithm>

#include "friends/facebook_friends.h"
#include "friends/own_request.h"
#include "net/send.h"
#include "quillongames/api/friends/friends.rpc.h"

namespace friends {

using engine::Reply, engine::Result;
using net::Metadata, net::Send;

namespace {

template <class Method>
void Change(FriendsService& service, const char* failure, const std::string& other,
            Reply<typename Method::Response> reply) {
  Send<Method>(&service, failure, Own<typename Method::Request>(other), Metadata::Session(),
               engine::App::Current().Get<FriendshipChanges>().Noting(std::move(reply)),
               net::ByHand("friend " + other));
}

}  // namespace

void FriendsService::GetFriends(Reply<api::GetFriendsResponse> reply) {
  Send<rpc::Friends::GetFriends>(this, "Error GetFriends: ", Own<api::GetFriendsRequest>(), Metadata::Session(),
                                 m_friends.Keeping(this, std::move(reply)));
}
void FriendsService::GetFriendRequests(Reply<api::GetFriendRequestsResponse> reply) {
  Send<rpc::Friends::GetFriendRequests>(this, "Error OnGetFriendsRequest: ", Own<api::GetFriendRequestsRequest>(),
                                        Metadata::Session(), m_requests.Keeping(this, std::move(reply)));
}
void FriendsService::GetBlackListedFriends(Reply<api::GetBlackListedFriendsResponse> reply) {
  Send<rpc::Friends::GetBlackListedFriends>(
      this, "Error GetBlackListedFriends Request: ", Own<api::GetBlackListedFriendsRequest>(), Metadata::Session(),
      std::move(reply));
}
void FriendsService::GetFriendsCached(Reply<api::GetFriendsResponse> reply) {
  if (!m_friends.Answers(reply)) GetFriends(std::move(reply));
}
void FriendsService::GetFriendRequestsCached(Reply<api::GetFriendRequestsResponse> reply) {
  if (!m_requests.Answers(reply)) GetFriendRequests(std::move(reply));
}

void FriendsService::RequestFriendship(const std::string& playerId, Reply<api::RequestFriendshipResponse> reply) {
  Change<rpc::Friends::RequestFriendship>(*this, "Error GetFriend Requests: ", playerId, std::move(reply));
}
void FriendsService::RequestFriendshipByUsername(const std::string& username,
                                                 Reply<api::RequestFriendshipByUsernameResponse> reply) {
  Change<rpc::Friends::RequestFriendshipByUsername>(*this, "Error GetFriend Requests: ", username, std::move(reply));
}
void FriendsService::AcceptFriend(const std::string& playerId, Reply<api::AcceptFriendRequestResponse> reply) {
  Change<rpc::Friends::AcceptFriend>(*this, "Error Accept friend Request: ", playerId, std::move(reply));
}
void FriendsService::RejectFriendRequest(const std::string& playerId, Reply<api::RejectFriendRequestResponse> reply) {
  Change<rpc::Friends::RejectFriendRequest>(*this, "Error Reject friend Request: ", playerId, std::move(reply));
}
void FriendsService::RemoveFriend(const std::string& playerId, Reply<api::RemoveFriendResponse> reply) {
  Change<rpc::Friends::RemoveFriend>(*this, "Error Remove friend Request: ", playerId, std::move(reply));
}
void FriendsService::BlacklistFriend(const std::string& playerId, Reply<api::BlacklistFriendResponse> reply) {
  Change<rpc::Friends::BlackListFriend>(*this, "Error BlacklistFriend Request: ", playerId, std::move(reply));
}
void FriendsService::UnBlackListFriend(const std::string& playerId, Reply<api::UnBlacklistFriendResponse> reply) {
  Change<rpc::Friends::UnBlackListFriend>(*this, "Error UnBlacklistFriend Request: ", playerId, std::move(reply));
}

void FriendsService::GetFacebookFriendsRequest(Reply<api::GetFriendsFromFBIDsResponse> reply) {
  api::GetFriendsFromFBIDsRequest request;
  const auto there = FacebookFriends::Read();
  for (const auto& one : there) request.add_fb_ids(one.id);
  Send<rpc::Friends::GetFriendsFromFBIDs>(this, "Error GetFriend Facebook ID Requests: ", request, Metadata::Session(),
                                          {this, [there, reply](const OnGetFacebookFriends& answer) {
                                             if (!answer) return reply(answer);
                                             api::GetFriendsFromFBIDsResponse known;
                                             for (const auto& player : answer.Data.friends()) {
                                               const auto one =
                                                   std::ranges::find(there, player.partner_user_id(), &FBFriend::id);
                                               if (player.partner() != api::PARTNER_FB || one == there.end()) continue;
                                               auto& named = *known.add_friends() = player;
                                               named.set_username(one->name);
                                               if (!one->pictureUrl.empty()) named.set_image_url(one->pictureUrl);
                                             }
                                             reply.Succeed(std::move(known));
                                           }});
}

}  // namespace friends
