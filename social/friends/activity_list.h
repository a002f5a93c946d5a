#pragma once
#include <map>
#include <string>
#include <vector>

#include "friends/presence_session.h"

namespace social {

// The sections of the friends' activity.
enum class FriendsListType {
  NONE = 0,
  FRIEND_ONLINE = 1,
  REQUEST = 2,
  REQUEST_SENT = 3,
  INVITATION = 4,
  FRIEND_OFFLINE = 5
};
enum class FriendsComponentType { HEADER = 0, COMPONENT = 1 };

// A line of the list: a section's heading, or somebody in it.
struct FriendsActivityComponentModel {
  FriendsComponentType type = FriendsComponentType::COMPONENT;
  FriendsListType listType = FriendsListType::NONE;
  std::string UserId;
  int headerCount = 0;
  bool isEnabled = true;  // the section is unfolded
  bool operator==(const FriendsActivityComponentModel&) const = default;
  // The same for as long as it is about the same.
  std::string Name() const { return std::to_string(int(type)) + ":" + std::to_string(int(listType)) + ":" + UserId; }
};

// All that the list is made of.
struct FriendsActivityModel {
  std::vector<friends::FriendsActivityFriendModel> Friends;
  std::vector<friends::FriendsActivityInvitationModel> Invitations;
  std::vector<friends::Person> Requests, SentRequests;

  static FriendsActivityModel Now();
};

// How the player looks at it.
struct FriendsActivityView {
  std::map<FriendsListType, bool> HeadersDisplayState = {{FriendsListType::INVITATION, true},
                                                         {FriendsListType::REQUEST, true},
                                                         {FriendsListType::FRIEND_ONLINE, true},
                                                         {FriendsListType::REQUEST_SENT, false},
                                                         {FriendsListType::FRIEND_OFFLINE, false}};
  std::string filterName;  // whoever searches finds friends in folded sections, too
};

// The whole list: computed anew at each change, so that nothing in it can be out of date.
std::vector<FriendsActivityComponentModel> ShowList(const FriendsActivityModel& model, const FriendsActivityView& view);

}  // namespace social
