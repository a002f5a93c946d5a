#pragma once
#include <string>
#include <vector>

#include "friends/kept_answer.h"
#include "quillongames/api/friends/friends.pb.h"

namespace friends {

namespace api = quillongames::api::friends;

using OnGetFriends = engine::Result<api::GetFriendsResponse>;
using OnGetFriendRequests = engine::Result<api::GetFriendRequestsResponse>;
using OnRequestFriendship = engine::Result<api::RequestFriendshipResponse>;
using OnRequestFriendshipByUsername = engine::Result<api::RequestFriendshipByUsernameResponse>;
using OnAcceptFriend = engine::Result<api::AcceptFriendRequestResponse>;
using OnRemoveFriend = engine::Result<api::RemoveFriendResponse>;
using OnRejectedFriendRequest = engine::Result<api::RejectFriendRequestResponse>;
using OnBlacklistFriendResponse = engine::Result<api::BlacklistFriendResponse>;
using OnUnBlacklistFriendResponse = engine::Result<api::UnBlacklistFriendResponse>;
using OnGetBlackListedFriendsResponse = engine::Result<api::GetBlackListedFriendsResponse>;
using OnGetFacebookFriends = engine::Result<api::GetFriendsFromFBIDsResponse>;

// The signed-in player's friends, requests and blacklist, with names and pictures, for screens that show them as lists.
// Who is online, and all that changes by itself, is PresenceSession's. Players are named by their ids.
class FriendsService : public engine::Service {
 public:
  void GetFriends(engine::Reply<api::GetFriendsResponse> reply);
  void GetFriendRequests(engine::Reply<api::GetFriendRequestsResponse> reply);
  void GetBlackListedFriends(engine::Reply<api::GetBlackListedFriendsResponse> reply);
  // At most five minutes old, and never older than the last change.
  void GetFriendsCached(engine::Reply<api::GetFriendsResponse> reply);
  void GetFriendRequestsCached(engine::Reply<api::GetFriendRequestsResponse> reply);

  void RequestFriendship(const std::string& playerId, engine::Reply<api::RequestFriendshipResponse> reply = {});
  void RequestFriendshipByUsername(const std::string& username,
                                   engine::Reply<api::RequestFriendshipByUsernameResponse> reply = {});
  void AcceptFriend(const std::string& playerId, engine::Reply<api::AcceptFriendRequestResponse> reply = {});
  void RejectFriendRequest(const std::string& playerId, engine::Reply<api::RejectFriendRequestResponse> reply = {});
  void RemoveFriend(const std::string& playerId, engine::Reply<api::RemoveFriendResponse> reply = {});
  // Ends friendship and requests, and keeps new ones away.
  void BlacklistFriend(const std::string& playerId, engine::Reply<api::BlacklistFriendResponse> reply = {});
  void UnBlackListFriend(const std::string& playerId, engine::Reply<api::UnBlacklistFriendResponse> reply = {});

  // The friends at Facebook who play here, as Facebook names and shows them.
  void GetFacebookFriendsRequest(engine::Reply<api::GetFriendsFromFBIDsResponse> reply);

 private:
  KeptAnswer<api::GetFriendsResponse> m_friends;
  KeptAnswer<api::GetFriendRequestsResponse> m_requests;
};

}  // namespace friends
